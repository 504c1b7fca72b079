namespace Vendral.Engine;

/// <summary>A picture that is ready to draw, usually a part of a larger page.</summary>
public sealed class Sprite
{
    public string Name { get; init; } = "";

    /// <summary>The size that it was drawn for, in pixels of the art.</summary>
    public Vector2 Size { get; init; }

    /// <summary>Pixels of the art to an interface unit: size / this is the natural size.</summary>
    public float PerUnit { get; init; } = 1;
}
