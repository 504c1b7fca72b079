/*
 * Slides a sheet between its open place and one full height below it, while the content and an
 * optional background fade and an optional layout element changes its height. OpenPanel and
 * ClosePanel do nothing if the sheet is already in that state, and between them the sheet listens
 * for the back press. The Post routines of subclasses run once the slide has begun, not when it
 * has ended.
 */
using Vendral.GameCore;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI;

namespace Vendral.Clans.Kit;

/// <summary>A sheet that slides up from under the screen. Its own object stays active; what is seen is its root.</summary>
public class BottomPanelController : Component, IBackPressListener
{
    readonly Node panelRoot = null!;
    readonly Fade? background;
    readonly Fade panelContent = null!;
    readonly Button[] closeButtons = [];

    /// <summary>Grows with the sheet, so that what lies above makes room.</summary>
    readonly Sizing? layoutElement;
    readonly float closedHeight = 0;
    readonly float openedHeight = 0;
    readonly float transitionTime = .2f;
    Block? onClose;

    public bool PanelIsOpen { get; private set; }
    /// <summary>
    /// A sheet 300 high waits at (0, -300).
    /// </summary>
    public Vector2 PositionUnderScreen => new(0, -panelContent.Node.Size.Y);

    /// <summary>An open one keeps the handler that it has.</summary>
    public virtual void OpenPanel(Block? onClose = null)
    {
        if (PanelIsOpen)
            return;
        (this.onClose, PanelIsOpen, panelRoot.Active) = (onClose, true, true);
        VNGC.Features.BackPress()?.AddListener(this);
        // The root was inactive until now, so the layout is made first; PositionUnderScreen reads
        // the height that results from it.
        Layout.Now();
        panelContent.Node.Place = PositionUnderScreen;
        Slide(default, 1, openedHeight);
        PostOpenPanelRoutine();
    }

    public virtual void ClosePanel()
    {
        if (!PanelIsOpen)
            return;
        PanelIsOpen = false;
        VNGC.Features.BackPress()?.RemoveListener(this);
        // The root stays active until the slide ends, or the sheet would vanish at once. The
        // handler below does not wait for that: it runs while the sheet still moves, with
        // PanelIsOpen already false.
        Slide(PositionUnderScreen, 0, closedHeight).OnEnd(() => panelRoot.Active = false);
        PostClosePanelRoutine();
        onClose.SafeInvoke();
    }

    public bool OnBackPress()
    {
        if (!Node.IsInReach())
            return false;
        ClosePanel();
        return true;
    }

    protected virtual void PostOpenPanelRoutine() { }

    protected virtual void PostClosePanelRoutine() { }

    protected override void Created()
    {
        panelContent.Alpha = 0;
        background?.Alpha = 0;
        foreach (var button in closeButtons)
            button.Clicked += ClosePanel;
    }

    protected override void Destroyed() => VNGC.Features.BackPress()?.RemoveListener(this);

    Tween Slide(Vector2 place, float alpha, float height)
    {
        panelContent.FadeTo(alpha, transitionTime);
        background?.FadeTo(alpha, transitionTime);
        if (layoutElement != null)
        {
            Tween.Stop(layoutElement);
            layoutElement.PreferTo(layoutElement.Preferred with { Y = height }, transitionTime).On(Loop.Real);
        }
        // Ends a slide still under way, so that closing a half-open sheet does not leave two
        // tweens moving it.
        Tween.Stop(panelContent.Node);
        return panelContent.Node.Move(place, transitionTime).Ease(Ease.OutQuad).On(Loop.Real);
    }
}
