namespace Vendral.Clans.Kit;

/// <summary>Slides in over the upper or lower edge of something that clips it.</summary>
[SharesNames]
public sealed class EdgeAnchoredMark : Component
{
    const float SlideTime = .2f;

    readonly bool anchoredToTop;

    public event Block<bool>? OnObjectToggle;

    /// <summary>Rises to 1 during either slide. A forced showing tells 1, a forced hiding 0.</summary>
    public event Block<float>? OnAnimationUpdate;

    public bool Showed { get; private set; }

    /// <param name="force">At once.</param>
    public void Show(bool force = false) => Slide(true, force);

    /// <inheritdoc cref="Show"/>
    public void Hide(bool force = false) => Slide(false, force);

    protected override void Enabled() => OnObjectToggle.SafeInvoke(true);

    protected override void Disabled() => OnObjectToggle.SafeInvoke(false);

    void Slide(bool show, bool force)
    {
        if (Gone || (Showed == show && !force))
            return;
        Showed = show;
        Tween.Stop(Node);
        Node.Active |= show;
        var y = show ? 0 : Node.Size.Y * (anchoredToTop ? 1 : -1);
        if (force)
        {
            (Node.Place, Node.Active) = (Node.Place with { Y = y }, show);
            OnAnimationUpdate.SafeInvoke(show ? 1 : 0);
            return;
        }
        Node.MoveY(y, SlideTime)
            .Ease(Ease.OutQuad)
            .On(Loop.Real)
            .OnStep(share => OnAnimationUpdate.SafeInvoke(share))
            .OnEnd(() => Node.Active = show);
    }
}
