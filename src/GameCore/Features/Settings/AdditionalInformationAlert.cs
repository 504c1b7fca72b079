using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Settings;

/// <summary>About the game: what it is, and on what terms.</summary>
public sealed class AdditionalInformationAlert : Alert;

public sealed class AdditionalInformationAlertController : FadingAlertController<AdditionalInformationAlert>
{
    readonly AddressableSpriteView iconImage = null!;
    readonly Label descriptionObject = null!;
    readonly Label smallPrint = null!;
    readonly Node links = null!;
    readonly Button termsButton = null!;
    readonly Button privacyButton = null!;

    /// <summary>Stays out of sight: the store hands back what is owned by itself.</summary>
    readonly Button restorePurchasesButton = null!;
    readonly ButtonLoaderAnimator signUpLoader = null!;
    readonly string gameDescriptionKey = "VNGC_ADDITIONAL_INFORMATION_DESCRIPTION";

    /// <summary>A promo code for who reads to the end.</summary>
    readonly string code = "";

    protected override void Created()
    {
        base.Created();
        var parameters = VNGC.Features.Need<CoreDefaultsFeature>().Params;
        termsButton.LeadTo(parameters.TermsUrl);
        privacyButton.LeadTo(parameters.PrivacyUrl);
        links.Active = links.Children.Any(link => link.Active);
        restorePurchasesButton.Clicked += () => RestorePurchases().Forget();
        smallPrint.Localize("CODES_SMALL_PRINT", data: code);
    }

    protected override void UpdateView(AdditionalInformationAlert alert)
    {
        var (config, texts) = (Alerts.Needed().Config.AdditionalInformationAlertParams, VNGC.Localization);
        var name =
            config.ApplicationNameKey.Length > 0 ? texts.Get(config.ApplicationNameKey) : texts.GetApplicationName();
        descriptionObject.Localize(gameDescriptionKey, data: name ?? "");
        if (config.IconSprite is { } icon)
            iconImage.SetSprite(icon);
    }

    protected override void ProcessClose() => Hide();

    async Task RestorePurchases()
    {
        if (Alert == null || !await signUpLoader.StartLoadingAnimation())
            return;
        var restored = await VNGC.Features.Need<TRZAFeature>().RestorePurchases();
        if (!restored.Success)
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_PURCHASES_RESTORE_ERROR"));
        if (!Gone)
            await signUpLoader.StopLoadingAnimation(restored.Success);
    }
}
