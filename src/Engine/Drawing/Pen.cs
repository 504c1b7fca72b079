using System.Numerics;

namespace Vendral.Engine;

public enum Blend
{
    Normal,
    Add,
}

/// <summary>What a control shows of itself.</summary>
public enum State
{
    Normal,
    Hover,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>A rounded rectangle outside of which nothing is drawn.</summary>
public readonly record struct ClipShape(Rect Rect, float Radius = 0);

/// <summary>
/// Draws one picture, back to front. Everything is given in the units of <see cref="To"/>, y upwards; neighbouring
/// quads of one page and blend go out together.
/// </summary>
public sealed class Pen
{
    /// <summary>From the units of what is drawn to virtual pixels; the walker sets it to each object's place.</summary>
    public Matrix3x2 To { get; set; } = Matrix3x2.Identity;

    /// <summary>Draws a sprite; the matrix brings the unit square (0,0 lower left) to where it belongs.</summary>
    public void Quad(Sprite sprite, in Matrix3x2 square, Colour colour, Blend blend = Blend.Normal) { }

    /// <summary>Draws a box of the interface: panel, button, bar and so on.</summary>
    public void Box(Style style, Rect rect, State state = State.Normal) { }

    /// <summary>Draws text whose upper left corner is at the point.</summary>
    public void Text(TextBlock text, Vector2 upperLeft, float alpha = 1) { }

    /// <summary>All until <see cref="Pop"/> is faded as one and cut to the shape.</summary>
    public void Push(float alpha, ClipShape? clip = null) { }

    public void Pop() { }
}
