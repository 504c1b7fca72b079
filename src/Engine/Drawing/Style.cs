using SkiaSharp;

namespace Vendral.Engine;

/// <summary>How a box of the interface looks in each state: layers of shapes, lines, shadows and patterns.</summary>
public sealed class Style
{
    public string Name { get; init; } = "";

    /// <summary>Draws on a canvas whose y axis points down, in interface units.</summary>
    internal void Draw(SKCanvas canvas, Rect rectYDown, State state) { }
}
