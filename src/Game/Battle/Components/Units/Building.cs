using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

// What a building on the battlefield knows of itself.

/// <param name="MetaData">The levels of its card.</param>
public readonly record struct BuildingData(UpgradeData MetaData, BuildingConfigData BattleData);

public record struct BuildingLevel(int Value);

/// <summary>The building point.</summary>
public record struct BuildingPosition(int Value);

/// <summary>Seconds until it reaches its next level, and the entity that counts them.</summary>
public record struct BuildingTime(float Value)
{
    public Entity Timer { get; set; }
}

public sealed class BuildingTimeComponent : EcsComponent<BuildingTime>
{
    public float Value { get; init; }

    protected override BuildingTime GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value));
}

public readonly record struct BuildingCooldown(float Value);

public sealed class BuildingCooldownComponent : EcsComponent<BuildingCooldown>
{
    public float Value { get; init; }

    protected override BuildingCooldown GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value));
}
