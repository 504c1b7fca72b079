using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Systems;

// A unit's values do not stand in it: they come as a list of properties, from its card, the wave or an upgrade, and are
// put where each property belongs.

/// <summary>Hands the upgrades that were made during the battle to those for whom they are.</summary>
abstract class UpgradeEventsSystem : ISystem
{
    protected abstract Filter Events { get; }
    protected abstract Filter Units { get; }

    public void Run()
    {
        if (Events.Count == 0)
            return;
        var upgrades = new Dictionary<UnitPropertyKey, float>();
        foreach (var entity in Events)
        {
            var upgrade = entity.Get<UpgradeEvent>();
            if (!Takes(upgrade))
                continue;
            upgrades[upgrade.Key] = upgrade.Value;
            entity.Destroy();
        }
        if (upgrades.Count > 0)
            foreach (var unit in Units)
                unit.Get<PendingUpgrade>().Merge(upgrades);
    }

    protected virtual bool Takes(UpgradeEvent upgrade) => true;
}

/// <summary>What the player buys for his castles.</summary>
sealed class PlayerUnitsUpgradeSystem : UpgradeEventsSystem
{
    [With(typeof(UpgradeEvent), typeof(PlayerTag))]
    readonly Filter events = null!;

    [With(typeof(MainPlayerCastleTag), typeof(UnitController))]
    readonly Filter castles = null!;

    protected override Filter Events => events;
    protected override Filter Units => castles;

    protected override bool Takes(UpgradeEvent upgrade) => upgrade.TargetClass == ClassType.Castle;
}

/// <summary>What is sent to the enemy's side reaches all of its units.</summary>
sealed class EnemyUnitsUpgradeSystem : UpgradeEventsSystem
{
    [With(typeof(UpgradeEvent), typeof(AITag))]
    readonly Filter events = null!;

    [With(typeof(UnitTag), typeof(AITag))]
    readonly Filter units = null!;

    protected override Filter Events => events;
    protected override Filter Units => units;
}

/// <summary>Gives new units the strength of their cards, once: it goes before what the wave says, and later upgrades before it.</summary>
sealed class EnemyWavePropertySystem : ISystem
{
    [With(typeof(PendingUpgrade), typeof(UnitData), typeof(AwaitsCardStatsTag))]
    readonly Filter units = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<WatchPosts> posts = new();

    public void Run() => units.EachApart(this, static (system, unit) => system.AddCard(unit));

    void AddCard(Entity unit)
    {
        unit.Remove<AwaitsCardStatsTag>();
        var (info, pending) = (unit.Get<UnitData>().UnitInfo, unit.Get<PendingUpgrade>());
        var upgrades = new Dictionary<UnitPropertyKey, float>(pending.Upgrades);
        if (unit.Has<PlayerTag>())
            foreach (var (key, value) in heroes.Value.GetStats(info.Id, pending.Level))
                upgrades[key] = posts.Value.Strengthen(info.Id, key, value);
        else
        {
            var inDeck = state.Value.EnemyDeck.Cards.Find(c => c.CardId == info.Id)?.Level ?? 1;
            var level = pending.Level == 0 ? inDeck : pending.Level;
            unit.Set(new CardLevel(level));
            SetFactors(info, upgrades, level, inDeck);
        }
        unit.Get<PendingUpgrade>().Init(upgrades);
    }

    void SetFactors(UnitInfo info, Dictionary<UnitPropertyKey, float> upgrades, int level, int inDeck)
    {
        Set(UnitPropertyKeys.health, level);
        Set(UnitPropertyKeys.damage, level);
        if (info.MainClass == ClassType.Fiend)
            Set(UnitPropertyKeys.fiendSkillDamage, inDeck);
        else if (info.MainClass == ClassType.Vampire)
            Set(UnitPropertyKeys.regeneration, inDeck);

        void Set(UnitPropertyKey key, int level)
        {
            // a spell's row has no health, and with none it would be gone before it acts
            if (heroes.Value.GetStatValue(info.Id, key, level, false) is > 0 and var value)
                upgrades[key] = value;
        }
    }
}

/// <summary>Puts values that wait into the stats for which they are.</summary>
sealed class UnitsUpgradeSystem : ISystem
{
    [With(typeof(PendingUpgrade)), Without(typeof(UnitSpawn))]
    readonly Filter units = null!;
    readonly LazyInject<IConfigsProvider> provider = new();
    UnitPropertiesConfig Config => field ??= provider.Value.GetConfig<UnitPropertiesConfig>().Needed();

    public void Run() => units.EachApart(this, static (system, unit) => system.Upgrade(unit));

    void Upgrade(Entity unit)
    {
        var upgrades = unit.Get<PendingUpgrade>().Upgrades;
        unit.Remove<PendingUpgrade>();
        foreach (var (key, value) in upgrades)
            if (key != UnitPropertyKeys.ruinsHealth)
                foreach (var upgrade in Config.GetProperty(key)?.Upgrades ?? [])
                    if (!upgrade.Apply(unit, value))
                        Log.Error(
                            nameof(UnitsUpgradeSystem),
                            $"{unit.Get<UnitData>().UnitInfo?.Id} has nothing that takes {upgrade.Changed.Id}."
                        );
    }
}
