using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>Lies over a page that still loads, until nobody who asked for it waits any more.</summary>
public sealed class FragmentLoaderController : Component
{
    readonly Label titleText = null!;
    readonly Fade fadeGroup = null!;
    readonly Node dimmer = null!;
    readonly FlatColour background = null!;
    readonly HashSet<object> requesters = [];

    public void ShowRequest(
        object requester,
        string text,
        Colour? bgColor,
        Colour? textColor,
        bool force,
        Block? onAnimationEnded
    )
    {
        if (!requesters.Add(requester))
            return;
        (titleText.Text, titleText.Colour) = (text, textColor ?? Colour.White);
        (dimmer.Active, background.Node.Active) = (bgColor == null, bgColor != null);
        background.Colour = bgColor ?? Colour.White;
        Node.Index = int.MaxValue;
        if (requesters.Count > 1)
            return;
        if (force)
            fadeGroup.FadeIn(0);
        else
            fadeGroup.FadeIn().OnEnd(() => onAnimationEnded.SafeInvoke());
    }

    public void HideRequest(object requester)
    {
        if (requesters.Remove(requester) && requesters.Count == 0)
            fadeGroup.FadeOut();
    }
}

/// <summary>Lies over a page on which something failed, and lets the player try again.</summary>
public sealed class FragmentErrorController : Component
{
    readonly Label titleText = null!;
    readonly Label messageText = null!;
    readonly WindowFrame window = null!;
    readonly Button repeatButton = null!;
    readonly Fade fadeGroup = null!;
    Block? repeatBlock;
    bool isPageUsable;

    /// <summary>A question that is still open stays.</summary>
    public void Show(Block repeatBlock, string title, string message, bool isPageUsable)
    {
        if (this.repeatBlock != null)
            return;
        (this.repeatBlock, this.isPageUsable) = (repeatBlock, isPageUsable);
        titleText.Localize(title);
        messageText.Localize(message);
        Node.Index = int.MaxValue;
        fadeGroup.FadeIn();
    }

    /// <summary>Back to the page without another try. False where there is none to go back to, or no question.</summary>
    public bool Dismiss()
    {
        if (repeatBlock == null || !isPageUsable)
            return false;
        repeatBlock = null;
        fadeGroup.FadeOut();
        return true;
    }

    /// <summary>It covers the page's own cross, so its cross closes a page that could not load.</summary>
    protected override void Created()
    {
        repeatButton.Clicked += Repeat;
        window.CloseRequested += () =>
        {
            if (!Dismiss())
                Node.Above<Fragment>()?.CloseRequest();
        };
    }

    void Repeat()
    {
        if (repeatBlock is not { } repeat)
            return;
        repeatBlock = null;
        fadeGroup.FadeOut();
        repeat();
    }
}

sealed class FragmentOverlayScreens : ISubjectScreens
{
    public static ScreenRow Loader =>
        new("the loader of a page", "ui/fragments/Loader", typeof(FragmentLoaderController));
    public static ScreenRow Error => new("the error of a page", "ui/fragments/Error", typeof(FragmentErrorController));

    public void AddTo(ScreenTables tables)
    {
        tables.Add(Loader);
        tables.Add(Error);
    }
}
