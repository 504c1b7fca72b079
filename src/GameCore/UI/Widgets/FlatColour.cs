namespace Vendral.GameCore.UI.Widgets;

/// <summary>Fills its rectangle with a colour that code chooses; a panel's colours are those of its style.</summary>
public sealed class FlatColour : Graphic
{
    public override void Draw(Pen pen) => pen.Fill(Node.Rect, Colour);
}
