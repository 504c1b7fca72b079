/*
 * Shows a toggle while local notifications are unavailable, asks for authorization when it is
 * changed, and then looks again whether it is still needed.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.LocalNotifications;

namespace Vendral.GameCore.Features.DailyLogin.Views;

/// <summary>Asks for leave to remind the player. It is seen only while he has not given it.</summary>
public sealed class PushSwitch : Component
{
    const float RecheckDelay = 1;

    readonly Node pushContainer = null!;
    readonly Toggle pushToggle = null!;

    protected override void Started()
    {
        Show();
        pushToggle.Changed += _ => Ask().Forget();
    }

    void Show()
    {
        // Without the notifications feature the pattern does not match, so the switch stays
        // hidden.
        pushContainer.Active = VNGC.Features.LocalNotifications() is { Available: false };
        pushToggle.SetQuietly(pushContainer.Active);
        pushToggle.Interactable = true;
    }

    async Task Ask()
    {
        pushToggle.Interactable = false;
        var result = await VNGC.Features.Need<LocalNotificationsFeature>().RequestAuthorization(isShowSettings: true);
        if (!result.Success)
            Logger.Log(nameof(DailyLoginPanel), $"OnPushSwitchFailed: {result.ErrorCode}; {result.ErrorMessage}.");
        // Whatever the result, availability is read again only after this pause; Show then hides
        // the switch or makes it usable for another try.
        await Seconds(RecheckDelay, Loop.Real);
        Show();
    }
}
