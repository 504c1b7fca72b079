namespace Vendral.Game.UI.Shared;

/// <summary>Turns its object slowly for as long as it is seen.</summary>
public sealed class Wheel : Component
{
    /// <summary>Degrees a second.</summary>
    readonly float pace = -6;

    protected override void Update() => Node.Angle = (Node.Angle + pace * Loop.Real.Delta) % 360;
}
