namespace Vendral.Game.Scenery;

/// <summary>The colours of a stage, each list from above or far to below or near.</summary>
[Kind]
public sealed class Palette
{
    public string Id { get; init; } = "";
    public Colour[] Sky { get; init; } = [];

    /// <summary>Lit side, dark side, snow and the haze below.</summary>
    public Colour[] Peaks { get; init; } = [];
    public Colour[] Hills { get; init; } = [];
    public Colour[] Trees { get; init; } = [];
    public Colour[] Pines { get; init; } = [];
    public Colour[] Ground { get; init; } = [];
    public Colour[] Path { get; init; } = [];
    public Colour Edge { get; init; }
    public Colour[] Tufts { get; init; } = [];

    /// <summary>Those of the act's waves in turn, and then from the first again.</summary>
    public Hour[] Hours { get; init; } = [new()];
}
