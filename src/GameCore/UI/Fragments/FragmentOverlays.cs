using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>Lies over a page that still loads.</summary>
public sealed class FragmentLoaderController : Component
{
    readonly Label titleText = null!;
    readonly Fade fadeGroup = null!;
    bool shown;

    public void Show(string title, bool force)
    {
        if (shown)
            return;
        shown = true;
        titleText.Text = title;
        Node.Index = int.MaxValue;
        fadeGroup.FadeIn(force ? 0 : FadeExtensions.FadeTime);
    }

    public void Hide()
    {
        if (!shown)
            return;
        shown = false;
        fadeGroup.FadeOut();
    }
}

/// <summary>Lies over a page that could not load, and lets the player try again.</summary>
public sealed class FragmentErrorController : Component
{
    readonly Label titleText = null!;
    readonly Label messageText = null!;
    readonly Button repeatButton = null!;
    readonly Fade fadeGroup = null!;
    Block? repeatBlock;

    /// <summary>A question that is still open stays.</summary>
    public void Show(Block repeatBlock, string title, string message)
    {
        if (this.repeatBlock != null)
            return;
        this.repeatBlock = repeatBlock;
        titleText.Localize(title);
        messageText.Localize(message);
        Node.Index = int.MaxValue;
        fadeGroup.FadeIn();
    }

    protected override void Created() => repeatButton.Clicked += Repeat;

    void Repeat()
    {
        if (repeatBlock is not { } repeat)
            return;
        repeatBlock = null;
        fadeGroup.FadeOut();
        repeat();
    }
}
