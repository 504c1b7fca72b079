namespace Vendral.Game.UI.Currency;

/// <summary>The layer of one screen in which pieces fly: over all of it, and hidden with it.</summary>
public sealed class DropContainer : Component
{
    public static DropContainer Of(Node screen) =>
        screen.Children.Select(child => child.Get<DropContainer>()).FirstOrDefault(layer => layer != null)
        ?? new Node("dropContainer", screen).Add<DropContainer>();

    public void Init() => Node.Active = true;

    public void Disable() => Node.Active = false;
}
