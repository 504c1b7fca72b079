namespace Vendral.Game.Battle.Views;

/// <summary>What shows the entity's animations. A castle has one of its own beside that of the person on it.</summary>
public readonly record struct AnimationSystemEntity(SkeletonViewController View);
