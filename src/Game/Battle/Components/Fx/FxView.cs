using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Components;

/// <summary>Ties an effect's entity to what is seen of it, for as long as that plays. Each ends with the other.</summary>
public readonly record struct FxView(IProjectileFxController FxController);

/// <summary>Asks an effect to play so many times as fast.</summary>
public readonly record struct ChangeFxSpeed(float Multiplier);
