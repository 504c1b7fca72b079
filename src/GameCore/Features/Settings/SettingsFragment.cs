using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Who the player is, what he hears and reads, and how he reaches us.</summary>
public sealed class SettingsFragment : Fragment
{
    const int TapsToActivateDevMode = 3;
    const double MaxDelayBetweenTaps = 1;

    readonly Label playerNameText = null!;
    readonly Label playerIDText = null!;
    readonly Toggle sfxSwitch = null!;
    readonly Toggle musicSwitch = null!;
    readonly Toggle vibrationSwitch = null!;
    readonly Button openLanguagesPanel = null!;
    readonly Label languageText = null!;
    readonly Button mailButton = null!;
    readonly Label mailSupportText = null!;
    readonly Button discordButton = null!;
    readonly Button vkontakteButton = null!;
    readonly Button vnButton = null!;
    readonly Button actionButton = null!;
    readonly Label actionButtonText = null!;
    readonly Image actionButtonImage = null!;
    readonly Button devModeButton = null!;
    readonly Label versionText = null!;
    int tapCount;
    double lastTapTime;

    static IFeatureStorage Features => VNGC.Features!;
    static CoreParams Params => Features.CoreDefaults()?.Params ?? new();
    static IGameAdapter? Game => Features.CoreDefaults()?.GameAdapter;

    /// <summary>The player may have changed his name or the language meanwhile.</summary>
    public override void OnFocus() => UpdateTexts();

    protected override void Created()
    {
        if (Features.Settings() is { } settings)
        {
            Bind(sfxSwitch, settings.SfxEnabled, on => settings.SfxEnabled = on);
            Bind(musicSwitch, settings.MusicEnabled, on => settings.MusicEnabled = on);
            Bind(vibrationSwitch, settings.VibrationEnabled, on => settings.VibrationEnabled = on);
        }
        openLanguagesPanel.Node.Active = VNGC.Localization.EnableLanguageSelection;
        openLanguagesPanel.Clicked += () => FragmentsSystem.ShowFragment(CoreFragmentKind.Languages);
        Bind(mailButton, Params.SupportMail, SendMail);
        Bind(discordButton, Params.DiscordLink, () => NativeUtils.OpenUrl(Params.DiscordLink));
        Bind(vkontakteButton, Params.VkSupportLink, () => NativeUtils.OpenUrl(Params.VkSupportLink));
        Bind(vnButton, Params.DevStoreId, () => NativeUtils.OpenUrl(Params.DevStoreId));
        mailSupportText.Text = Params.SupportMail;
        mailSupportText.Node.Active = Params.SupportMail.Length > 0;
        devModeButton.Clicked += TryActivateDevMode;
        ShowAction(Options as SettingsFragmentOptions ?? new());
        UpdateTexts();
    }

    static void Bind(Toggle toggle, bool value, Action<bool> set)
    {
        toggle.SetQuietly(value);
        toggle.Changed += set;
    }

    /// <summary>Without an address there is no button.</summary>
    static void Bind(Button button, string address, Action open)
    {
        button.Node.Active = address.Length > 0;
        button.Clicked += open;
    }

    static void SendMail() =>
        EmailUtils.SendMailByUrl(
            Game?.PlayerId ?? "",
            Game?.ConfigVersion ?? "",
            Params.SupportMail,
            Params.SupportMailSubject
        );

    void ShowAction(SettingsFragmentOptions options)
    {
        actionButton.Node.Active = options.HasAny;
        actionButton.Clicked += () => options.ActionInvocationHandler.SafeInvoke();
        actionButtonImage.Sprite = options.ActionButtonIcon;
        if (options is { HasIcon: false, HasText: true })
            actionButtonText.Localize(options.ActionButtonLocalisationKey, Modificator.ToUpper);
    }

    void UpdateTexts()
    {
        var texts = VNGC.Localization;
        var playerId = Game?.PlayerId ?? "";
        var name = Game?.Nickname is { Length: > 0 } own ? own : $"{texts.Get("CLANS_DEFAULT_NICK")}#{playerId}";
        playerNameText.Text = name.ToUpperInvariant();
        playerIDText.Localize("VNGC_SETTINGS_PLAYER_ID", data: playerId);
        versionText.Localize("VNGC_SETTINGS_GAME_VERSION", data: [Device.Version, Device.Build]);
        languageText.Text = texts.GetLanguageName(texts.CurrentLanguageCode);
    }

    /// <summary>Some quick taps open the developers' page.</summary>
    void TryActivateDevMode()
    {
        var now = Loop.Real.Now;
        tapCount = now - lastTapTime > MaxDelayBetweenTaps ? 1 : tapCount + 1;
        lastTapTime = now;
        if (tapCount < TapsToActivateDevMode)
            return;
        tapCount = 0;
        if (Features.DebugMode() is { CanOpenDebugScreen: true })
            FragmentsSystem.ShowFragment(CoreFragmentKind.DebugMode);
    }
}

/// <summary>Adds a button of the opener's own, with a caption or an icon.</summary>
public sealed class SettingsFragmentOptions : FragmentOptions
{
    public string ActionButtonLocalisationKey { get; init; } = "";
    public Sprite? ActionButtonIcon { get; init; }
    public Block? ActionInvocationHandler { get; init; }

    public bool HasText => ActionButtonLocalisationKey.Length > 0;
    public bool HasIcon => ActionButtonIcon != null;
    public bool HasAny => HasText || HasIcon;
}
