namespace Vendral.Engine;

/// <summary>How a box of the interface looks in each state: layers of shapes, lines, shadows and patterns.</summary>
public sealed class Style
{
    public string Name { get; init; } = "";
}
