namespace Vendral.Game.UI.Shared;

/// <summary>
/// Makes the panel that it lies in as high as the rows of that panel's list need. The panel hangs from the top of its
/// parent, and the list scrolls where that is too low.
/// </summary>
public sealed class FittedPanel : Component
{
    Node Panel => Node.Parent.Needed();
    Scroll List => field ??= Panel.Below<Scroll>().First();

    protected override void LateUpdate()
    {
        var frame = Panel.Size.Y - List.Node.Size.Y;
        var height = Math.Min(frame + List.Content.Size.Y, Panel.Parent.Needed().Size.Y + Panel.Place.Y);
        if (Math.Abs(height - Panel.Size.Y) > .01f)
            Panel.SetSize(1, height);
    }
}
