/*
 * Runs two sliding alerts about notifications: one that its button closes, and one that asks for
 * the permission by a button or a toggle. Both controls of the second lead to Ask, which shows the
 * permission as given, requests it and then shows what Available says.
 */
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.LocalNotifications;

namespace Vendral.Clans.Chat;

/// <summary>Tells what the clan's notifications are.</summary>
public sealed class ClanPushDescriptionAlert : Alert;

/// <summary>Asks for the permission to notify.</summary>
public sealed class ClanPushAlert : Alert;

public sealed class ClanPushDescriptionAlertController : SlidingAlertController<ClanPushDescriptionAlert>
{
    readonly Button okButton = null!;

    protected override void UpdateView(ClanPushDescriptionAlert alert) => okButton.Clicked += ProcessClose;
}

public sealed class ClanPushAlertController : SlidingAlertController<ClanPushAlert>
{
    const float RefusalDelay = .5f;

    readonly Button pushButton = null!;
    readonly Toggle pushToggle = null!;

    static LocalNotificationsFeature Notifications => VNGC.Features.Need<LocalNotificationsFeature>();

    protected override void Created()
    {
        base.Created();
        // Set quietly, because Changed starts a request.
        pushToggle.SetQuietly(Notifications.Available);
        pushToggle.Interactable = !Notifications.Available;
        pushButton.Clicked += () => Ask().Forget();
        pushToggle.Changed += _ => Ask().Forget();
    }

    async Task Ask()
    {
        // Locks both controls before the request, so that they start no second one meanwhile.
        // After the answer and another half second, a refusal turns the toggle off and unlocks
        // them.
        ShowAsked(true);
        await Notifications.RequestAuthorization(isShowSettings: true);
        await Seconds(RefusalDelay, Loop.Real);
        ShowAsked(Notifications.Available);
    }

    void ShowAsked(bool isOn)
    {
        pushToggle.SetQuietly(isOn);
        pushToggle.Interactable = pushButton.Interactable = !isOn;
    }
}
