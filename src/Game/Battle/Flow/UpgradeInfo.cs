using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>The properties that a castle enters the battle with, as they are at that moment.</summary>
public sealed class UpgradeInfo(IReadOnlyDictionary<UnitPropertyKey, BattleUpgradeProperty> properties, bool isPlayer)
{
    readonly LazyInject<ILabsUpgradeManager> labsManager = new();

    public bool Has(UnitPropertyKey key) => properties.ContainsKey(key);

    public void Apply(Entity entity)
    {
        var values = new Dictionary<UnitPropertyKey, float>();
        foreach (var (key, property) in properties)
            if (!isPlayer && property.IsOwn)
                values[key] = property.FirstValue;
            else if (property.CurrentLevel is { Value: var value })
                values[key] = value + (labsManager.OrNull?.GetUnitPropertyUpgradePercent(key) ?? 0) * value;
        entity.Get<PendingUpgrade>().Init(values);
    }
}
