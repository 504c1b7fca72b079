using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Once the player has opened a property with which the invoker entered the battle.</summary>
[Kind("UnitProperty")]
public sealed class UnitPropertyTriggerTaskComponent : TriggerComponent<UnitPropertyTriggerTask>
{
    public UnitPropertyKey PropertyKey { get; init; } = new();

    protected override UnitPropertyTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, PropertyKey));
}

public sealed class UnitPropertyTriggerTask(UnitPropertyKey checkKey) : TriggerTask
{
    readonly LazyInject<MetaUpgradeManager> upgradeManager = new();

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        invoker.Try<UnitData>(out var data)
        && data.UnitInfo.Upgrade?.Has(checkKey) == true
        && upgradeManager.Value.IsAvailableUnitPropertyInCategory(checkKey)
            ? TriggerTaskResult.Success
            : TriggerTaskResult.Skip;
}
