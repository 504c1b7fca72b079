namespace Vendral.Game.Battle.Components;

/// <summary>Where it is on the battlefield.</summary>
public record struct Position(Vector2 Value)
{
    public static implicit operator Position(Vector2 value) => new(value);

    public static implicit operator Vector2(Position position) => position.Value;
}
