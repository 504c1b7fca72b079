using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// The opponent's head. Every few seconds he decides: either to attack on any lane, after a moment in which the player may
/// still be first, or to answer on the lane that the player used.
/// </summary>
sealed class SpawnEnemyUnitsFlowSystem : ISystem
{
    /// <summary>Seconds in which a card of the player turns an attack into an answer.</summary>
    const float DefenseTime = 3;

    [With(typeof(SpawnEnemyCycle))]
    readonly Filter cycles = null!;

    [With(typeof(SpawnPlayerUnit), typeof(PlayerTag))]
    readonly Filter playersCards = null!;

    [With(typeof(CooldownTrigger), typeof(DefenseStateTimer))]
    readonly Filter defenseTimers = null!;

    [With(typeof(ManaPool)), Without(typeof(PlayerTag))]
    readonly Filter manaPools = null!;

    [With(typeof(UnitController), typeof(PlayerTag), typeof(UnitData)), Without(typeof(DeadTag))]
    readonly Filter playerUnits = null!;

    [With(typeof(MainEnemyCastleTag)), Without(typeof(DeadTag))]
    readonly Filter castles = null!;

    [With(typeof(BattleTimer))]
    readonly Filter clocks = null!;
    readonly ITimeManager time = null!;
    readonly World world = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly LazyInject<MapsDataConfig> config = new();
    readonly LazyInject<IBombWarning> warning = new();
    readonly Queue<int> playerLines = [];
    Entity cycle;
    bool isAggressive;
    bool isBehaviorChosen;

    public void Run()
    {
        foreach (var entity in cycles)
            Tick(entity);
        foreach (var card in playersCards)
            See(card.Get<SpawnPlayerUnit>());
    }

    /// <summary>What the player plays turns an attack that has not come yet into an answer.</summary>
    void See(SpawnPlayerUnit card)
    {
        playerLines.Enqueue(card.Line);
        if (!isAggressive)
            return;
        foreach (var timer in defenseTimers)
            timer.Destroy();
        isAggressive = false;
    }

    void Tick(Entity entity)
    {
        if (cycle != entity)
        {
            cycle = entity;
            playerLines.Clear();
            isAggressive = isBehaviorChosen = false;
        }
        ref var sinceLast = ref entity.Get<SpawnEnemyCycle>().Cooldown;
        if (sinceLast < state.Value.EnemyActionCooldown)
        {
            sinceLast += time.ScaledDeltaTime;
            return;
        }
        sinceLast = 0;
        Act();
    }

    void Act()
    {
        if (!isBehaviorChosen)
        {
            isAggressive = BattleRandom.Rng.Range(0, 2) == 0;
            isBehaviorChosen = true;
            if (isAggressive && defenseTimers.Count == 0)
                CreateDefenseTimer();
            return;
        }
        if (isAggressive && defenseTimers.Count > 0)
        {
            var timer = defenseTimers.First;
            if (!timer.Get<CooldownTrigger>().IsCompleted)
                return;
            timer.Destroy();
            Attempt(true).Forget();
        }
        else if (!isAggressive)
            Attempt(false).Forget();
        isBehaviorChosen = false;
    }

    void CreateDefenseTimer()
    {
        var timer = world.CreateEntity(EntityType.Battle);
        timer.Tag<DefenseStateTimer>();
        timer.Get<CooldownTrigger>().Init(DefenseTime, 0);
        timer.Get<CooldownTrigger>().CreateTimer(timer, EntityType.Battle);
    }

    /// <summary>Plays the first card of the deck after a moment, if there is mana for it; else he saves up.</summary>
    async Task Attempt(bool isAggressive)
    {
        var battle = cycle;
        await Wait.Seconds(BattleRandom.Rng.Range(config.Value.EnemyReactionMin, config.Value.EnemyReactionMax));
        if (!battle.Exists)
            return;
        if (!isAggressive && playerLines.Count == 0)
            return;
        var army = state.Value.EnemyArmy.Needed();
        if (army.Next is not { } unit || !manaPools.First.Try<ManaPool>(out var mana))
            return;
        Vector2? position = null;
        if (unit.Aim == SpellAim.Spot && (position = FindPlaceForBomb()) == null)
        {
            army.GetUnitFromDeck();
            return;
        }
        if (mana.CurrentValue < unit.Data.Needed().Price)
            return;
        army.GetUnitFromDeck();
        foreach (var pool in manaPools)
            pool.Get<ManaPool>().AddValue(-unit.Data.Price);
        var line = isAggressive ? BattleRandom.Rng.Range(0, locations.Value.Lines.Count) : playerLines.Dequeue();
        if (position is { } place && config.Value.BombFuse is > 0 and var fuse)
        {
            var castle = locations.Value.Lines[line].PlayerCastlePoint.World;
            warning.OrNull?.Warn(unit, castle, place, fuse);
            await Wait.Seconds(fuse);
            if (!battle.Exists)
                return;
        }
        world.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(unit, line, position));
    }

    /// <summary>None while it is too early for bombs, nobody is there, or the castles that would send them are falling.</summary>
    Vector2? FindPlaceForBomb()
    {
        if (castles.Count == 0 || clocks.First.Get<BattleTimer>().ElapsedTime < config.Value.FirstBombTime)
            return null;
        foreach (var unit in playerUnits)
            if (unit.Get<UnitData>().UnitInfo.MainClass is not (ClassType.Castle or ClassType.Skill))
                return unit.Get<Position>();
        return null;
    }
}

/// <summary>Lets the player see a bomb that is on its way. Registered by the battle screen.</summary>
public interface IBombWarning
{
    /// <param name="from">Where it is lit.</param>
    /// <param name="fuse">Seconds until it begins to fall.</param>
    void Warn(UnitInfo bomb, Vector2 from, Vector2 place, float fuse);
}

/// <summary>On the entity that counts how long an attack of the opponent may still become an answer.</summary>
struct DefenseStateTimer;
