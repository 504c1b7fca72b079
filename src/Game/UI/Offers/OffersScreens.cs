/*
 * Enters two screens in the tables under their routes: the hero's stat alert as a window, the
 * offer as a page.
 */
using Vendral.Game.Data;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Offers;

sealed class OffersScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Window<HeroStatAlert>(RoutKeys.Alerts.heroStatAlert, "ui/offers/HeroStatAlert");
        tables.Page<OfferCanvas>(RoutKeys.Hub.offer, "ui/offers/Offer");
    }
}
