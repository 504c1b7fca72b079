namespace Vendral.Game.Battle.Components;

/// <summary>Attackers get this share of their blows back, as a fraction.</summary>
public readonly record struct ReturnDamageBuff(float PercentReturn);
