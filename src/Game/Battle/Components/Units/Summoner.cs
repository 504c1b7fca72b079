namespace Vendral.Game.Battle.Components;

/// <summary>Who summoned the unit: it dies with him.</summary>
public readonly record struct Summoner(Entity Entity);

/// <summary>Whom the unit summoned last.</summary>
public readonly record struct HaveSummonTag(IReadOnlyList<Entity> EntityList);
