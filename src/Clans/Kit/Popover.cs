using Vendral.GameCore;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Clans.Kit;

/// <summary>
/// A small plate over all else of its panel, which a press beside it, Escape or another shape of the screen closes. Lay it
/// out switched off, with a fade and filling its parent, and its content hung from the lower left.
/// </summary>
[SharesNames]
public class Popover : Component, IBackPressListener
{
    readonly Blocker blocker = null!;
    readonly Node content = null!;
    Node? home;

    public event Block? Closed;

    /// <summary>False from the moment that it begins to fade away.</summary>
    public bool IsOpen { get; private set; }

    Fade FadeGroup => Node.Need<Fade>();

    /// <summary>Under the object that it stands in.</summary>
    public void Open()
    {
        var opener = (home ?? Node.Parent).Needed().WorldRect;
        OpenAt(new(opener.Centre.X < Screen.Size.X / 2 ? opener.Left : opener.Right, opener.Bottom));
    }

    /// <summary>It unfolds from this place of the screen towards the middle, and stays whole on the screen.</summary>
    public void OpenAt(Vector2 place)
    {
        home ??= Node.Parent;
        Node.MoveTo(Node.Above<CorePanel>()?.Node ?? home);
        (Node.Index, Node.Active) = (int.MaxValue, true);
        Layout.Now();
        var (pivot, at) = (Vector2.Zero, Node.ToLocal(place) - Node.Rect.Low);
        for (var axis = 0; axis < 2; axis++)
        {
            pivot[axis] = place[axis] < Screen.Size[axis] / 2 ? 0 : 1;
            var (before, after) = (content.Size[axis] * pivot[axis], content.Size[axis] * (1 - pivot[axis]));
            at[axis] = Math.Max(before, Math.Min(at[axis], Node.Size[axis] - after));
        }
        (content.Pivot, content.Place) = (pivot, at);
        SetOpen(true);
        FadeGroup.FadeIn();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        SetOpen(false);
        FadeGroup.FadeTo(0).OnEnd(GoHome);
        Closed.SafeInvoke();
    }

    public bool OnBackPress()
    {
        if (!Node.IsInReach())
            return false;
        Close();
        return true;
    }

    protected override void Created() => blocker.Pressed += Close;

    protected override void Enabled() => Screen.Reshaped += Close;

    protected override void Disabled() => Screen.Reshaped -= Close;

    protected override void Destroyed() => VNGC.Features.BackPress()?.RemoveListener(this);

    void SetOpen(bool isOpen)
    {
        IsOpen = FadeGroup.Touches = FadeGroup.Interactable = isOpen;
        if (isOpen)
            VNGC.Features.BackPress()?.AddListener(this);
        else
            VNGC.Features.BackPress()?.RemoveListener(this);
    }

    void GoHome()
    {
        Node.Active = false;
        if (home is { Gone: false })
            Node.MoveTo(home);
        else
            Node.Destroy();
    }
}

/// <summary>Unseen, it keeps the pointer from what lies below.</summary>
public sealed class Blocker : Graphic, IPress
{
    public event Block? Pressed;

    public void Down(PointerEvent e) => Pressed.SafeInvoke();

    public void Up(PointerEvent e) { }

    public override void Draw(Pen pen) { }
}
