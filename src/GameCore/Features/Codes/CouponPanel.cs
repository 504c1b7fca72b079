/*
 * Lets the player type or paste a code, checks its shape locally and then has CodesModule redeem
 * it. Both the apply button and submitting the field lead to OnApplyButtonPressed, which shows the
 * loader while it waits, closes the panel on success and otherwise names the reason in the field.
 * The validator used here is the module's own, so both work with the same patterns.
 */
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;
using static Vendral.GameCore.Features.Codes.BonusCodeValidator;

namespace Vendral.GameCore.Features.Codes;

/// <summary>Takes a promo code, or a link with one. What it gives is shown by the module that redeems it.</summary>
public sealed class CouponPanel : CorePanel
{
    readonly ErrorInputView errorInputView = null!;
    readonly Button applyButton = null!;
    readonly Button bufferButton = null!;
    readonly Fade textFade = null!;
    readonly Fade loaderFade = null!;
    readonly float fadeTime = .2f;
    readonly float loadingTextAlpha = .5f;

    static CodesModule Codes => VNGC.Features.Codes().Needed();
    Field InputField => errorInputView.Field;

    protected override void Started()
    {
        applyButton.Clicked += () => OnApplyButtonPressed().Forget();
        InputField.Submitted += _ => OnApplyButtonPressed().Forget();
        // An error speaks of the text as it was, so any edit takes it back.
        InputField.Changed += _ => errorInputView.IsError = false;
        bufferButton.Clicked += () => InsertCode(onStart: false);
        Input.Focus = InputField.Node;
        InsertCode(onStart: true);
    }

    static bool CodeIsValid(string text) => Codes.Validator.ValidateCodeOrLink(text) != DataValidationType.None;

    /// <summary>Unasked, the clipboard is shown only if it looks like a code.</summary>
    void InsertCode(bool onStart)
    {
        var text = Input.Clipboard?.Trim() ?? "";
        if (onStart && !CodeIsValid(text))
            return;
        // The text goes in before the verdict, so that a Changed raised by it cannot wipe out the
        // error set below.
        InputField.Text = text;
        if (CodeIsValid(text))
            errorInputView.IsError = false;
        else
            OnCouponFail();
    }

    async Task OnApplyButtonPressed()
    {
        var text = InputField.Text.Trim();
        if (!CodeIsValid(text))
        {
            OnCouponFail();
            return;
        }
        ShowLoading(true);
        // ParseCodeFromLink returns null for a text that is no link, and then the text itself is
        // sent.
        var result = await Codes.TryRequestCode(Codes.Validator.ParseCodeFromLink(text) ?? text);
        // The panel may have gone during the wait, and its widgets must not be touched then.
        if (Gone)
            return;
        if (result.Success)
        {
            Close();
            return;
        }
        ShowLoading(false);
        // No answer is told apart from a refusal, since the same code may still work on another
        // try.
        OnCouponFail(
            result.IsUnanswered ? "CODES_NO_ANSWER"
            : result.ErrorCode == CodesModule.Refused ? "CODES_REFUSED"
            : "CODES_WRONG"
        );
        // the next one can be typed at once
        Input.Focus = InputField.Node;
    }

    void OnCouponFail(string reason = "CODES_REFUSED") => errorInputView.ShowError(reason);

    void ShowLoading(bool isLoading)
    {
        // Read-only stops typing, but pasting sets the text from code, so its button is switched
        // off as well.
        InputField.ReadOnly = isLoading;
        InputField.Label.Colour = InputField.Label.Colour with { A = isLoading ? loadingTextAlpha : 1 };
        bufferButton.Interactable = !isLoading;
        // A fade still running from the last switch would pull against the new one.
        Tween.Stop(textFade);
        Tween.Stop(loaderFade);
        textFade.FadeTo(isLoading ? 0 : 1, fadeTime).On(Loop.Real);
        loaderFade.FadeTo(isLoading ? 1 : 0, fadeTime).On(Loop.Real);
    }
}
