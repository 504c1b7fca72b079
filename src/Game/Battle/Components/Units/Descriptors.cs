using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

// What a unit is and where it belongs.

/// <summary>The lane.</summary>
public readonly record struct AssignedLine(int Value);

public readonly record struct MainClass(ClassType Value);

public readonly record struct SubClass(ClassType Value);

public readonly record struct Faction(FactionType Value);

/// <summary>The description that the unit, or obstacle, was made from.</summary>
public readonly record struct UnitData(UnitInfo UnitInfo);

/// <summary>Marks an obstacle.</summary>
public readonly record struct ObstacleData(ObstacleInfo ObstacleInfo);
