/*
 * Registers the playbill alert that LocalAdsSdk shows, together with its controller and path.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Ads;

sealed class AdsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Alert<PlaybillAlert, PlaybillAlertController>("ui/alerts/PlaybillAlert");
}
