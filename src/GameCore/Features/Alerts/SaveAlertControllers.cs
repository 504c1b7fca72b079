/*
 * Runs two popups about saves: one picks between a local and a cloud save, the other offers to
 * restore one. In the first, Select keeps the chosen card in selected, the continue button hides
 * the popup, and Hidden calls the handler of the choice. In the second, Choose notes in
 * isRestoring what was asked and TurnPage switches to the confirming page, whose button answers
 * with the matching handler. SaveCard shows a play time, and its Parts serves both popups.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>Two saves side by side. The player picks one and confirms it; there is no way round the question.</summary>
public sealed class SaveSelectAlertController : FadingAlertController<SaveSelectAlert>
{
    readonly SaveCard inDeviceButton = null!;
    readonly SaveCard onCloudButton = null!;
    readonly Fade titleGroup = null!;
    readonly Fade buttonsGroup = null!;
    readonly Button continueButton = null!;
    readonly Button cancelButton = null!;
    SaveCard? selected;

    protected override void Created()
    {
        base.Created();
        // Once a card is chosen, a click on either one selects the same card again, which Select
        // ignores; to change over, the player has to cancel first.
        foreach (var card in new[] { inDeviceButton, onCloudButton })
            card.Node.Need<Button>().Clicked += () => Select(selected ?? card);
        cancelButton.Clicked += () => Select(null);
        continueButton.Clicked += () =>
        {
            if (selected != null)
                Hide();
        };
    }

    protected override void UpdateView(SaveSelectAlert alert)
    {
        inDeviceButton.ShowTime(alert.LocalSaveTime);
        onCloudButton.ShowTime(alert.CloudSaveTime);
    }

    protected override void ProcessClose() { }

    /// <summary>
    /// The handler waits for the popup to fade out and runs before the base returns the alert and
    /// destroys the node.
    /// </summary>
    protected override void Hidden()
    {
        (selected == onCloudButton ? Alert?.CloudSelectedHandler : Alert?.LocalSelectedHandler).SafeInvoke();
        base.Hidden();
    }

    void Select(SaveCard? card)
    {
        if (!Showed || card == selected)
            return;
        selected = card;
        inDeviceButton.ShowChoice(card);
        onCloudButton.ShowChoice(card);
        (card == null ? titleGroup : buttonsGroup).FadeIn();
        (card == null ? buttonsGroup : titleGroup).FadeOut();
    }
}

public sealed class SaveCard : Component
{
    const float PassedOverAlpha = .4f;

    readonly Label time = null!;
    readonly Node selectState = null!;

    public void ShowTime(long seconds) => time.Localize("VNGC_DHM_FORMAT", data: Parts(seconds));

    /// <summary>
    /// Whole days, hours and minutes, with the seconds dropped: 93784 gives 1, 2 and 3. A negative
    /// time counts as 0, and the upper bound keeps the days at 24855 or less.
    /// </summary>
    public static string[] Parts(long seconds)
    {
        var played = TimeSpan.FromSeconds(Math.Clamp(seconds, 0, int.MaxValue));
        return [$"{played.Days}", $"{played.Hours}", $"{played.Minutes}"];
    }

    public void ShowChoice(SaveCard? chosen)
    {
        selectState.Active = chosen == this;
        // Null means that nothing is chosen, and both cards are fully visible.
        Node.Need<Fade>().FadeTo(chosen == null || chosen == this ? 1 : PassedOverAlpha);
    }
}

/// <summary>
/// Who declines the save, or gives up another one for it, is asked once more, on a second page; the back button only turns
/// the page.
/// </summary>
public sealed class SaveRestoreAlertController : FadingAlertController<SaveRestoreAlert>
{
    readonly Fade startGroup = null!;
    readonly Button restoreButton = null!;
    readonly Button noThanksButton = null!;
    readonly Fade confirmGroup = null!;
    readonly Button startOverButton = null!;
    readonly Button cancelButton = null!;
    readonly Image picture = null!;
    readonly Label message = null!;
    readonly Label confirmation = null!;
    bool onConfirmState;

    /// <summary>What the second page asks about; else it is about declining.</summary>
    bool isRestoring;

    protected override void Created()
    {
        base.Created();
        restoreButton.Clicked += () => Choose(true);
        noThanksButton.Clicked += () => Choose(false);
        startOverButton.Clicked += () =>
            Answer(alert => (isRestoring ? alert.AcceptHandler : alert.CancelHandler).Invoke());
        cancelButton.Clicked += TurnPage;
    }

    protected override void UpdateView(SaveRestoreAlert alert)
    {
        if (alert.AsideTime is not { } played)
            return;
        picture.Sprite = Sprite.Parse("art/icons#scroll");
        message.Localize("SAVE_ASIDE_MESSAGE", data: [.. SaveCard.Parts(played), .. SaveCard.Parts(alert.PresentTime)]);
    }

    /// <summary>It comes during the start, when nobody passes the back button on yet.</summary>
    protected override void Update()
    {
        if (!Input.Pressed(Key.Escape))
            return;
        // On the first page Escape works like the no-thanks button: it opens the second page and
        // declines nothing yet.
        if (onConfirmState)
            TurnPage();
        else
            Choose(false);
    }

    protected override void ProcessClose() { }

    void Choose(bool restore)
    {
        if (!Showed || Alert is not { } alert)
            return;
        // A present save without play time has nothing to lose, so restoring needs no second page.
        // PresentTime is 0 unless the alert sets it.
        if (restore && alert.PresentTime == 0)
        {
            Answer(asked => asked.AcceptHandler());
            return;
        }
        // Has to be set before the page turns, as the confirming button picks its handler by it.
        isRestoring = restore;
        if (alert.AsideTime != null)
        {
            confirmation.Localize(
                restore ? "SAVE_ASIDE_TAKE_MESSAGE" : "SAVE_ASIDE_LEAVE_MESSAGE",
                data: SaveCard.Parts(alert.PresentTime)
            );
            startOverButton.Node.Below<Label>(true).First().Localize(restore ? "CLOUD_RESTORE" : "SAVE_ASIDE_LEAVE");
        }
        // a second click at the same place takes the choice back
        cancelButton.Node.Index = restore ? 1 : 0;
        TurnPage();
    }

    void TurnPage()
    {
        if (!Showed)
            return;
        onConfirmState = !onConfirmState;
        // The flag is already flipped here: true leads from startGroup to confirmGroup. The old
        // page vanishes at once, and the new one starts at alpha 0 to fade in.
        var (from, to) = onConfirmState ? (startGroup, confirmGroup) : (confirmGroup, startGroup);
        (from.Node.Active, to.Alpha) = (false, 0);
        to.FadeIn();
    }
}
