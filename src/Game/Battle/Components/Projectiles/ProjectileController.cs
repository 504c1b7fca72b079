using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Components;

/// <summary>Ties a projectile to its view, which flies it.</summary>
public readonly record struct ProjectileController(ProjectileView View);
