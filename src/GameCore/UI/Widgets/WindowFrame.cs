namespace Vendral.GameCore.UI.Widgets;

/// <summary>
/// What all windows have: a dimmer over the screen, a panel with a title and a cross, and a way in and out. Its owner
/// decides what closing means.
/// </summary>
[SharesNames]
public sealed class WindowFrame : Component
{
    const float SpringScale = .9f;

    readonly Button dimmer = null!;
    readonly Panel windowPanel = null!;
    readonly Button closeButton = null!;

    /// <summary>Off: the player has to answer, and a tap beside the window does nothing either.</summary>
    readonly bool hasCross = true;

    /// <summary>Off where a stray tap would cost the player something.</summary>
    readonly bool closesBeside = true;

    /// <summary>Off where the screen is dimmed already.</summary>
    readonly bool dims = true;
    Vector2? home;

    /// <summary>The player tapped the cross, or beside the window.</summary>
    public event Action? CloseRequested;

    /// <summary>It comes from below the screen instead of springing up in its place.</summary>
    public bool Slides { get; set; }

    public float MoveTime { get; set; } = .2f;

    /// <summary>The style of its panel.</summary>
    public Style? Look { get; set; }

    Fade Group => Node.Need<Fade>();
    Vector2 Home => home ??= Node.Place;
    Vector2 Away => Slides ? Home - new Vector2(0, Node.Parent.Needed().Size.Y) : Home;

    /// <summary>Out of sight at once, until it is opened.</summary>
    public void Conceal() => Group.Alpha = 0;

    /// <summary>Ends when the window stands still.</summary>
    public Tween Open()
    {
        Tween.Stop(Node);
        Conceal();
        Group.FadeTo(1, MoveTime / 2);
        (Node.Place, Node.Scale) = (Away, new(Slides ? 1 : SpringScale));
        var move = Slides ? Node.Move(Home, MoveTime) : Node.Grow(1, MoveTime).Ease(Ease.OutBack);
        return move.On(Loop.Real);
    }

    /// <summary>Ends when it is out of sight.</summary>
    public Tween Close()
    {
        Tween.Stop(Node);
        Node.Move(Away, MoveTime).Ease(Ease.InQuad).On(Loop.Real);
        return Group.FadeTo(0, MoveTime);
    }

    /// <summary>It stays as it is, and whoever waits for the end of its move is not told.</summary>
    public void StopMoving()
    {
        Tween.Stop(Node);
        Tween.Stop(Group);
    }

    protected override void Created()
    {
        closeButton.Node.Active = hasCross;
        closeButton.Clicked += () => CloseRequested?.Invoke();
        if (hasCross && closesBeside)
            dimmer.Clicked += () =>
            {
                // a slow double click on what opens the window must not close it again
                if (!Input.IsSecondClick)
                    CloseRequested?.Invoke();
            };
        if (!dims)
            dimmer.Node.Need<Panel>().Style = null;
    }

    /// <summary>The cross lies over all that the window's user has added.</summary>
    protected override void Started() => closeButton.Node.Index = int.MaxValue;

    protected override void LateUpdate()
    {
        windowPanel.Style = Look;
        // the dimmer keeps to the screen wherever the window hangs, and however it moves
        var (screen, cover) = (Node.Parent.Needed().Rect, dimmer.Node);
        if (cover.Size != screen.Size)
            cover.Size = screen.Size;
        (cover.Scale, cover.Place) = (
            Vector2.One / Node.Scale,
            (screen.Centre - Node.Position) / Node.Scale - Node.Rect.Centre
        );
    }
}
