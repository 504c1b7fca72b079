namespace Vendral.Game.Battle.Components;

/// <summary>On a beam: whom it strikes.</summary>
public readonly record struct BeamComponent(Entity Target);
