using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Labs;

/// <summary>Raises a property of the castle for good.</summary>
public sealed class UnitUpgradeLabUpgComponent : LabUpgradeLevelRewardDataComponent
{
    public UnitPropertyKey Key { get; init; } = new();

    /// <summary>In all, not on top of the level before.</summary>
    public int Percent { get; init; }

    public override UnitPropertyUpgradeLabTask Create(OverridesContainer? overrides) =>
        new(Id, Key, overrides.GetValue(this, Percent));
}

public sealed class UnitPropertyUpgradeLabTask(string id, UnitPropertyKey key, float upgradePercent)
    : LabUpgradeLevelTask(id)
{
    readonly RaisedProperty property = new(key, upgradePercent);

    public UnitPropertyKey Key => key;
    public float UpgradePercent => upgradePercent;

    public override bool TryRun(Entity invoker, Entity skill, World world)
    {
        if (property.TryRecord(ref invoker.Get<LabUpgradeValues>().UnitPropertyValues))
            invoker.Tag<LabUpgradeEventTag>();
        return true;
    }
}
