using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

// A unit's values do not stand in it: they come as a list of properties, from its card, the wave or an upgrade, and are
// put where each property belongs.

/// <summary>Hands upgrades that the player makes during the battle to his castles.</summary>
sealed class PlayerUnitsUpgradeSystem : ISystem
{
    [With(typeof(UpgradeEvent), typeof(PlayerTag))]
    readonly Filter events = null!;

    [With(typeof(MainPlayerCastleTag), typeof(UnitController))]
    readonly Filter castles = null!;

    public void Run()
    {
        if (events.Count == 0)
            return;
        var upgrades = new Dictionary<UnitPropertyKey, float>();
        foreach (var entity in events)
        {
            var upgrade = entity.Get<UpgradeEvent>();
            if (upgrade.TargetClass != ClassType.Castle)
                continue;
            upgrades[upgrade.Key] = upgrade.Value;
            entity.Destroy();
        }
        if (upgrades.Count > 0)
            foreach (var castle in castles)
                castle.Get<PendingUpgrade>().Init(upgrades);
    }
}

/// <summary>Gives new units the strength of their cards, which goes before what the wave says.</summary>
sealed class EnemyWavePropertySystem : ISystem
{
    [With(typeof(PendingUpgrade), typeof(UnitData), typeof(UnitWaveInfo))]
    readonly Filter units = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<HeroesManager> heroes = new();

    public void Run()
    {
        foreach (var unit in units)
        {
            var (info, pending) = (unit.Get<UnitData>().UnitInfo, unit.Get<PendingUpgrade>());
            var upgrades = new Dictionary<UnitPropertyKey, float>(pending.Upgrades);
            if (unit.Has<PlayerTag>())
                foreach (var (key, value) in heroes.Value.GetStats(info.Id, pending.Level))
                    upgrades[key] = value;
            else
                SetFactors(info, upgrades, pending.Level);
            unit.Get<PendingUpgrade>().Init(upgrades);
        }
    }

    void SetFactors(UnitInfo info, Dictionary<UnitPropertyKey, float> upgrades, int level)
    {
        Set(UnitPropertyKeys.health, level);
        Set(UnitPropertyKeys.damage, level);
        if (info.MainClass == ClassType.Fiend)
            Set(UnitPropertyKeys.fiendSkillDamage, 0);
        else if (info.MainClass == ClassType.Vampire)
            Set(UnitPropertyKeys.regeneration, 0);

        void Set(UnitPropertyKey key, int level)
        {
            if (level == 0)
                level = state.Value.EnemyDeck.Cards.Find(c => c.CardId == info.Id)?.Level ?? 1;
            upgrades[key] = heroes.Value.GetStatValue(info.Id, key!, level, false);
        }
    }
}

/// <summary>Puts values that wait into the stats for which they are.</summary>
sealed class UnitsUpgradeSystem : ISystem
{
    [With(typeof(PendingUpgrade)), Without(typeof(UnitSpawn))]
    readonly Filter units = null!;
    readonly LazyInject<IConfigsProvider> provider = new();
    UnitPropertiesConfig config = null!;

    public void Run()
    {
        foreach (var unit in units)
        {
            config ??= provider.Value.GetConfig<UnitPropertiesConfig>()!;
            foreach (var (key, value) in unit.Get<PendingUpgrade>().Upgrades)
                if (key != UnitPropertyKeys.ruinsHealth)
                    foreach (var upgrade in config.GetProperty(key)?.Upgrades ?? [])
                        upgrade.Apply(unit, value);
            unit.Remove<PendingUpgrade>();
        }
    }
}
