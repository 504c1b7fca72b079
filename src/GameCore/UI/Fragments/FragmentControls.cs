namespace Vendral.GameCore.UI.Fragments;

/// <summary>What all pages of a stack share: the buttons round them, and the pull to the right that closes one.</summary>
public sealed class FragmentControls : Component, IDrag
{
    readonly Button backButton = null!;
    readonly Button closeButton = null!;
    readonly Button scrollButton = null!;

    /// <summary>Hides the game behind the pages.</summary>
    readonly Node background = null!;
    Fragment? pulled;

    FragmentsController Stack => Node.Need<FragmentsController>();
    Fade FadeGroup => Node.Need<Fade>();

    /// <summary>Null once another page lies on top than the one on which the pull began.</summary>
    Fragment? Pulled => pulled == Stack.CurrentFragment ? pulled : null;

    public void Show() => FadeGroup.FadeTo(1);

    public void Hide() => FadeGroup.FadeTo(0);

    /// <summary>For as long as the stack lives.</summary>
    public void SetOpaqueBackground() => background.Active = true;

    public bool Takes(Vector2 direction) => Math.Abs(direction.X) > Math.Abs(direction.Y);

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e) => pulled = Stack.CurrentFragment;

    public void Drag(PointerEvent e) => Pulled?.OnDrag(CalculateDragDelta(e));

    /// <summary>Below another one it goes back to its place, however far it was pulled.</summary>
    public void End(PointerEvent e) => pulled?.OnEndDrag(Pulled == null ? 0 : CalculateDragDelta(e));

    protected override void Created()
    {
        backButton.Clicked += Stack.BackRequest;
        closeButton.Clicked += Stack.CloseAll;
        scrollButton.Clicked += () => Stack.CurrentFragment?.ScrollToTopRequest();
    }

    protected override void LateUpdate()
    {
        var page = Stack.CurrentFragment;
        backButton.Node.Active = page is { IsWindow: false };
        closeButton.Node.Active = backButton.Node.Active && Stack.FragmentsCount > 1;
        scrollButton.Node.Active = page is { CanScrollToTop: true };
    }

    static float CalculateDragDelta(PointerEvent e) => (e.Place.X - e.Start.X) / Canvas.Scale;
}
