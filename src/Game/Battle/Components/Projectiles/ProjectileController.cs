using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Components;

/// <summary>Ties a projectile to the object that flies and shows it.</summary>
public readonly record struct ProjectileController(ProjectileMoveController Move, ProjectileViewController View);
