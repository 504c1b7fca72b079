using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>Adds to what is earned in a currency while the bonus applies.</summary>
public sealed class AllCurrencyGBonusComponent : BonusUpgradeLevelRewardDataComponent
{
    public CurrencyType CurrencyType { get; init; }
    public int PercentApply { get; init; }

    public override AllCurrencyGBonusTask Create(OverridesContainer? overrides) =>
        new(Id, overrides.GetValue(this, CurrencyType), overrides.GetValue(this, PercentApply));
}

public sealed class AllCurrencyGBonusTask(string id, CurrencyType currencyApply, int percentApply)
    : BonusUpgradeLevelTask(id)
{
    Entity appliedTo;

    public CurrencyType CurrencyApply => currencyApply;
    public int PercentApply => percentApply;

    public override bool TryRun(Entity invoker, Entity skill, World world)
    {
        if (appliedTo != invoker)
            Add(invoker, percentApply);
        appliedTo = invoker;
        return true;
    }

    public override void Cancel(Entity invoker, Entity skill, World world)
    {
        if (appliedTo == invoker)
            Add(invoker, -percentApply);
        appliedTo = default;
    }

    void Add(Entity bonus, int percent)
    {
        var values = bonus.Get<GBonusUpgradeValues>().Currency ??= [];
        if ((values[CurrencyApply] = values.GetValueOrDefault(CurrencyApply) + percent) == 0)
            values.Remove(CurrencyApply);
    }
}

/// <summary>Writes down a percentage for a property of the castle, which stays when the bonus ends. No battle reads it.</summary>
public sealed class UnitUpgradeBonusUpgComponent : BonusUpgradeLevelRewardDataComponent
{
    public UnitPropertyKey Key { get; init; } = new();
    public int Percent { get; init; }

    public override UnitPropertyUpgradeBonusTask Create(OverridesContainer? overrides) =>
        new(Id, Key, overrides.GetValue(this, Percent));
}

public sealed class UnitPropertyUpgradeBonusTask(string id, UnitPropertyKey key, float upgradePercent)
    : BonusUpgradeLevelTask(id)
{
    readonly RaisedProperty property = new(key, upgradePercent);

    public override bool TryRun(Entity invoker, Entity skill, World world)
    {
        property.TryRecord(ref invoker.Get<GBonusUpgradeValues>().UnitPropertyValues);
        return true;
    }
}
