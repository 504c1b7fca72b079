using SkiaSharp;

namespace Vendral.Engine;

/// <summary>A text that is shaped, wrapped and measured once and then drawn in many frames.</summary>
public sealed class TextBlock
{
    /// <summary>In interface units, after <see cref="Set"/>.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>
    /// Lays the text out again where anything differs. A width of 0 or less never wraps. Markup counts only when rich:
    /// what players write is drawn letter by letter.
    /// </summary>
    public void Set(string text, TextStyle style, float width, bool rich = false) { }

    /// <summary>The box of a character, from the upper left corner of the text, y upwards (so mostly negative).</summary>
    public Rect Glyph(int index) => default;

    /// <summary>The character before which a caret at this point would stand.</summary>
    public int IndexAt(Vector2 point) => 0;

    /// <summary>Draws on a canvas whose y axis points down, in interface units.</summary>
    internal void Draw(SKCanvas canvas, Vector2 upperLeft, float alpha) { }
}

/// <summary>How text looks.</summary>
public sealed record TextStyle
{
    public string Name { get; init; } = "";
    public float Size { get; init; } = 12;
    public Colour Colour { get; init; } = Colour.White;
}
