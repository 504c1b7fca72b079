using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Codes;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Vibration;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Who the player is, what he hears and reads, and how he reaches us.</summary>
public sealed class SettingsFragment : CoreFragment
{
    /// <summary>How much wider than its caption the opener's button is.</summary>
    const float LayoutCoefficient = 1.33f;

    readonly FaceView face = null!;
    readonly Button profileEdit = null!;
    readonly Label playerNameText = null!;
    readonly Label playerIDText = null!;
    readonly ToggledItem sfxSwitch = null!;
    readonly ToggledItem musicSwitch = null!;
    readonly ToggledItem vibrationSwitch = null!;
    readonly ToggledItem fullScreenSwitch = null!;
    readonly Button openLanguagesPanel = null!;
    readonly Label languageText = null!;
    readonly Button couponButton = null!;
    readonly Button storeModuleButton = null!;
    readonly Button aboutButton = null!;

    /// <summary>Holds the ways to reach us, of which there may be none.</summary>
    readonly Node linksContainer = null!;
    readonly Button mailButton = null!;
    readonly Label mailSupportText = null!;
    readonly Button discordButton = null!;
    readonly Button vkontakteButton = null!;
    readonly Button vnButton = null!;
    readonly Button actionButton = null!;
    readonly Label actionButtonText = null!;
    readonly Image actionButtonImage = null!;
    readonly SettingsDevModeController devModeController = null!;
    readonly Label versionText = null!;

    public override CoreFragmentKind Kind => CoreFragmentKind.Settings;

    static IFeatureStorage Features => VNGC.Features;
    static CoreParams Params => Features.CoreDefaults()?.Params ?? new();
    static IGameAdapter? Game => Features.CoreDefaults()?.GameAdapter;

    /// <summary>The player may have changed his name meanwhile.</summary>
    public override void OnFocus() => UpdateLocalization();

    protected override void Created()
    {
        if (Features.Settings() is { } settings)
        {
            sfxSwitch.Bind(settings.SfxEnabled, on => settings.SfxEnabled = on);
            musicSwitch.Bind(settings.MusicEnabled, on => settings.MusicEnabled = on);
            vibrationSwitch.Bind(settings.VibrationEnabled, on => settings.VibrationEnabled = on);
        }
        vibrationSwitch.Node.Active = Features.Vibration() is { IsPossible: true };
        ShowFullScreen();
        Device.FullScreenChanged += ShowFullScreen;
        profileEdit.Node.Active = Features.GameServer()?.PlayerCore.Registered == true;
        profileEdit.Clicked += () => FragmentsSystem.ShowPlayerEdit();
        openLanguagesPanel.Node.Active = VNGC.Localization.EnableLanguageSelection;
        openLanguagesPanel.Clicked += () => FragmentsSystem.ShowLanguages();
        couponButton.Node.Active = Features.TRZA() is { RatingEnabled: true } && Features.Codes() != null;
        couponButton.Clicked += () => Features.Need<ScreensFeature>().CoreScreensSystem.OpenCouponPanel();
        storeModuleButton.Node.Active = Features.TRZA() is { LoadedPurchaseModules: > 1 };
        storeModuleButton.Clicked += () => Features.Need<TRZAFeature>().ShowSelectPurchaseModule();
        aboutButton.Clicked += () => Features.Alerts().AddAlert(new AdditionalInformationAlert());
        mailButton.Node.Active = Params.SupportMail.Length > 0;
        mailButton.Clicked += () => Features.Need<CoreDefaultsFeature>().WriteToSupport();
        discordButton.LeadTo(Params.DiscordLink);
        vkontakteButton.LeadTo(Params.VkSupportLink);
        vnButton.Node.Active = NativeUtils.HasStorePage(Params.DevStoreId);
        vnButton.Clicked += () => NativeUtils.OpenStore(Params.DevStoreId);
        linksContainer.Active = linksContainer.Children.Any(link => link.Active);
        mailSupportText.Text = Params.SupportMail;
        mailSupportText.Node.Active = Params.SupportMail.Length > 0;
        devModeController.Inject(FragmentsSystem);
        UpdateActionButton(Options as SettingsFragmentOptions ?? new());
        UpdateLocalization();
        LocalizationFeature.OnLocalizeEvent += UpdateLocalization;
    }

    protected override void Destroyed()
    {
        LocalizationFeature.OnLocalizeEvent -= UpdateLocalization;
        Device.FullScreenChanged -= ShowFullScreen;
        base.Destroyed();
    }

    void ShowFullScreen() => fullScreenSwitch.Bind(Device.FullScreen, on => Device.FullScreen = on);

    void UpdateActionButton(SettingsFragmentOptions options)
    {
        actionButton.Node.Active = options.HasAny;
        actionButton.Clicked += () => options.ActionInvocationHandler.SafeInvoke();
        actionButtonImage.Sprite = options.ActionButtonIcon;
        if (options is { HasIcon: false, HasText: true })
            actionButtonText.Localize(options.ActionButtonLocalisationKey);
    }

    void UpdateLocalization()
    {
        var texts = VNGC.Localization;
        var playerId = Game?.PlayerId ?? "";
        if (Features.GameServer() != null)
            face.Show(Icon.Build(Game?.Icon));
        playerNameText.Text = PlayerValidationHelper.ValidatedNickname(Game?.Nickname, playerId);
        playerIDText.Node.Active = playerId.Length > 0;
        playerIDText.Localize("VNGC_SETTINGS_PLAYER_ID", data: playerId);
        versionText.Localize("VNGC_SETTINGS_GAME_VERSION", data: [Device.Version, Device.Build]);
        languageText.Text = texts.GetLanguageName(texts.CurrentLanguageCode);
        if (actionButtonText.Text.Length > 0)
            actionButton.Node.SetSize(0, LayoutCoefficient * actionButtonText.Wanted().X);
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
