namespace Vendral.Engine;

/// <summary>How text looks. Lengths that are shares are measured by the size of the letters.</summary>
public sealed record TextStyle
{
    /// <summary>Reads a style's name, so that fields can hold styles.</summary>
    public static TextStyle Parse(string name) => Styles.Text(name);

    public string Name { get; init; } = "";

    /// <summary>A font file's name without its ending.</summary>
    public string Font { get; init; } = "Roboto-Black";

    /// <summary>In interface units.</summary>
    public float Size { get; init; } = 12;

    public Colour Colour { get; init; } = Colour.White;

    /// <summary>The width of the stroke around the letters, as a share.</summary>
    public float Outline { get; init; }

    /// <summary>How far a second stroke lies below the first one, as a share.</summary>
    public float Drop { get; init; }

    public Colour Ink { get; init; } = Colour.Black;

    /// <summary>Lets the letters shine: pale above, warm below, whatever their colour.</summary>
    public bool Shine { get; init; }

    /// <summary>Shows all letters as capitals. The text itself stays as it is written.</summary>
    public bool Caps { get; init; }

    /// <summary>Where shorter lines stand: 0 left, 0.5 in the middle, 1 right.</summary>
    public float Align { get; init; }

    /// <summary>Puts as much as fits into each line, in place of lines that are as even as can be.</summary>
    public bool Fills { get; init; }

    /// <summary>From line to line, as a share.</summary>
    public float Leading { get; init; } = 1.17f;
}
