namespace Vendral.GameCore.Features.Players;

/// <summary>Brings a button up into its place while it can be used, and lets it sink again.</summary>
public sealed class SubmitControl : Component
{
    const float SlideTime = .2f;

    readonly Button button = null!;
    bool isShown;

    public Button Button => button;

    public void Show()
    {
        if (isShown)
            return;
        isShown = Node.Active = true;
        Tween.Stop(button.Node);
        button.Node.MoveY(0, SlideTime).On(Loop.Real);
    }

    /// <param name="force">At once, and also when it was never shown.</param>
    public void Hide(bool force = false)
    {
        if (!isShown && !force)
            return;
        isShown = false;
        Tween.Stop(button.Node);
        if (force)
            (button.Node.Place, Node.Active) = (new(button.Node.Place.X, -Node.Size.Y), false);
        else
            button.Node.MoveY(-Node.Size.Y, SlideTime).Ease(Ease.InQuad).On(Loop.Real).OnEnd(() => Node.Active = false);
    }
}
