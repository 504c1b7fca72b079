/*
 * Links the bell of the chat to the player's choice of notifications. Inject builds the dropdown
 * around PushesCheckHandler, which reads the choice from the clan state and sends a new one to the
 * server. While notifications are forbidden, the dropdown check answers false, and the bell opens
 * a popover that leads to ClanPushAlert.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.LocalNotifications;

namespace Vendral.Clans.Chat;

/// <summary>The bell over the clan's chat. While the system forbids notifications, it leads to allowing them.</summary>
public sealed class PushSettingsController : Component, ICustomDropdownCheck
{
    readonly UniversalCustomDropdownSettings pushSettings = null!;
    readonly Node disabledPushesIcon = null!;
    readonly Popover container = null!;
    readonly Button disabledPushesButton = null!;

    /// <summary>
    /// Null until Inject has run, which Destroyed allows for.
    /// </summary>
    UniversalCustomDropdown<PushType>? choice;

    /// <summary>
    /// Without the notifications feature the left side is null, which differs from false, so the
    /// choice counts as allowed.
    /// </summary>
    static bool IsAllowed => VNGC.Features.LocalNotifications()?.Available != false;

    public void Inject(ClanCore core)
    {
        Node.Active = core.Params.EnablePushToggle;
        choice = new(
            this,
            pushSettings,
            new PushesCheckHandler(core),
            core.Configuration.PushConfiguration.OptionsList
        );
        pushSettings.DropdownButton.Clicked += () =>
        {
            if (!IsAllowed)
                container.Open();
        };
        disabledPushesButton.Clicked += () =>
        {
            container.Close();
            VNGC.Features.Alerts().AddAlert(new ClanPushAlert());
        };
    }

    public bool CheckDropDownButton() => IsAllowed;

    /// <summary>
    /// Looked up at each update, so the icon follows a permission that changes while the chat is
    /// open.
    /// </summary>
    protected override void Update() => disabledPushesIcon.Active = !IsAllowed;

    protected override void Destroyed() => choice?.OnDestroy();
}

public sealed class PushConfig
{
    public UniversalCustomDropdownOption<PushType>[] OptionsList { get; init; } = [];
}

/// <summary>The choice is the server's to keep, so a request that fails leaves the old one marked.</summary>
sealed class PushesCheckHandler(ClanCore core) : BaseCheckHandler
{
    public override int Status
    {
        // The user's own status goes first; without a user the general one of the state is taken.
        get => (int)(core.State.User?.PushesStatus ?? core.State.PushesStatus);
        // Returns before the server has answered, so reading Status right afterwards may still
        // give the old choice.
        set => Switch((PushType)value).Forget();
    }

    async Task Switch(PushType type)
    {
        if (!(await core.SwitchPushes(type)).Success)
            ClanTexts.Warn("CLANS_NOTIF_ERROR_NETWORK_CONNECTION");
        // Reached after success and after a refused switch alike, so the shown mark is taken from
        // Status again.
        ReportStatus();
    }
}
