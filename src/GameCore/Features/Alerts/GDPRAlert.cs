/*
 * Holds the player at a consent popup until the sign-up has gone through. Created wires the links
 * and the button; a press runs SignUp, which locks the button, starts the loader and then awaits
 * the alert's postback. Success hides the popup, and the base class destroys it once it is out of
 * sight; failure shows a warning and unlocks the button.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>Asks for the player's consent. There is no way round it.</summary>
/// <param name="signInPostback">Tells the server of it; the question stays until that worked.</param>
public sealed class GDPRAlert(Func<Task<AsyncResult>> signInPostback) : Alert
{
    public Func<Task<AsyncResult>> SignInPostback => signInPostback;
}

public sealed class GDPRAlertController : FadingAlertController<GDPRAlert>
{
    readonly Node links = null!;
    readonly Button termsButton = null!;
    readonly Button privacyButton = null!;
    readonly Button signUpButton = null!;
    readonly ButtonLoaderAnimator signUpLoader = null!;

    protected override void Created()
    {
        base.Created();
        var parameters = VNGC.Features.CoreDefaults()?.Params ?? new();
        termsButton.LeadTo(parameters.TermsUrl);
        privacyButton.LeadTo(parameters.PrivacyUrl);
        // With no active link left, their whole group disappears.
        links.Active = links.Children.Any(link => link.Active);
        signUpButton.Clicked += () => SignUp().Forget();
    }

    /// <summary>
    /// A request to close does nothing; only a successful SignUp hides the popup.
    /// </summary>
    protected override void ProcessClose() { }

    async Task SignUp()
    {
        if (Alert is not { } alert)
            return;
        // Locked before the first await, so that a second press cannot send a second postback.
        signUpButton.Interactable = false;
        if (!await signUpLoader.StartLoadingAnimation())
        {
            signUpButton.Interactable = true;
            return;
        }
        if (await alert.SignInPostback() is { Success: true })
        {
            Hide();
            return;
        }
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_GDPR_SIGN_UP_ERROR"));
        await signUpLoader.StopLoadingAnimation(0, success: false, hideButtonOnSuccess: true);
        signUpButton.Interactable = true;
    }
}
