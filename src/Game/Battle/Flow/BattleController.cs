using R3;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Brings a described battle to the field, stops it and clears it away, with or without screens around it; those come
/// from <see cref="BattleSequences"/>. Found in the root "core".
/// </summary>
public sealed class BattleController : BaseController
{
    const float StartMana = 4;

    /// <summary>Castles with a smaller share of their health are about to fall.</summary>
    const float LastBit = .25f;

    readonly BaseController[] controllers = [];
    readonly Subject<BattleResult> onResult = new();
    readonly KillEnemyEventModule killEvents = new();
    GameState gameState = null!;
    GameSystems systems = null!;
    BonusManager bonuses = null!;
    Filter ownCastles = null!;
    Filter enemyCastles = null!;
    bool isFighting;

    public BattleManager Manager { get; private set; } = null!;

    /// <summary>Once a battle, when its fight has stopped.</summary>
    public Observable<BattleResult> OnResult => onResult;

    /// <summary>All who stand there from the start are seen, which takes some passes.</summary>
    public bool IsStageSet =>
        systems.World.Having<CastleTag>().Any()
        && systems
            .World.Having<UnitController>()
            .All(figure => figure.Get<UnitController>().Animation is { RenderRoot.Active: true });

    /// <summary>Not None once a side has no castle left that stands, though its last one may still be falling.</summary>
    public BattleResult DueResult =>
        HaveFallen(ownCastles) ? BattleResult.Defeat
        : HaveFallen(enemyCastles) ? BattleResult.Win
        : BattleResult.None;

    public bool IsDecided => !isFighting || DueResult != BattleResult.None;

    /// <summary>All castles crumble, or one side's are about to fall. Whoever stops the battle now spoils it.</summary>
    public bool IsAtItsPeak =>
        systems.World.Having<BattleTimer>().Any(clock => clock.Get<BattleTimer>().IsSuddenDeathMode)
        || systems
            .World.Having<CastleTag>()
            .Any(castle => castle.Try<Gauge<HealthRule>>(out var health) && health.Percent < LastBit);

    public override void Init()
    {
        gameState = DI.Need<GameState>();
        systems = DI.Need<GameSystems>();
        (ownCastles, enemyCastles) = (
            systems.World.Filter([typeof(MainPlayerCastleTag)]),
            systems.World.Filter([typeof(MainEnemyCastleTag)])
        );
        DI.Add(this, "core");
        Manager = Own(new BattleManager(gameState));
        bonuses = new();
        Own(systems.OnKill.Subscribe(enemy => killEvents.OnEvent(enemy.Has<BossTag>())));
        Own(Manager.OnGiveUp.Subscribe(_ => SetBattleResult(BattleResult.None)));
        foreach (var controller in controllers)
            controller.Init();
    }

    /// <summary>Begins the fight of the described battle: from the next frame on the castles stand.</summary>
    public void Enter()
    {
        var state = gameState.BattleState;
        var locations = DI.Need<LocationsController>();
        var battle = state.BattleInfo.Needed();
        locations.ShowLocation(battle.CurrentLocation, battle.CurrentWave);
        BattleCheck.Run(state, locations);
        foreach (var clock in systems.World.Having<BattleTimer>())
            clock.Set(new BattleTimer());
        Create().Tag<PrepareBattleTag>();
        Create().Tag<SpawnPlayerCycleTag>();
        // the first action comes after a fifth of the usual time
        Create().Get<SpawnEnemyCycle>().Cooldown = 0.8f * state.EnemyActionCooldown;
        var level =
            gameState.ManaState.GetCurrentData()
            ?? throw new InvalidOperationException($"There is no mana level {gameState.ManaState.ManaLevel}.");
        CreateManaPool(level).Tag<PlayerTag>();
        CreateManaPool(level);
        bonuses.InitBonuses();
        Create().Tag<CheckBonusTag>();
        SetFighting(true);
        Manager.InitBattleSpeed();
    }

    /// <summary>Stops the fight. Only the first result of a battle counts.</summary>
    public void SetBattleResult(BattleResult result)
    {
        if (!isFighting)
            return;
        SetFighting(false);
        gameState.BattleState.BattleInfo.Needed().SetBattleResult(result);
        onResult.OnNext(result);
    }

    /// <summary>Removes all that belongs to the battle.</summary>
    public async Task ClearCurrentBattle()
    {
        if (gameState.BattleState.BattleInfo == null)
            return;
        SetFighting(false);
        bonuses.ResetBonuses();
        systems.RemoveAllEntities<BattleEntity>();
        // they go with the next pass, which still lies ahead after the first wait if this frame has had its own
        await Wait.NextFrame();
        await Wait.NextFrame();
        gameState.BattleState.Reset();
        DI.Need<LocationsController>().HideLocation();
    }

    static bool HaveFallen(Filter castles)
    {
        foreach (var castle in castles)
            if (!castle.IsDead())
                return false;
        return true;
    }

    void SetFighting(bool value)
    {
        isFighting = value;
        systems.SetPreBattleSystemsState(value);
        systems.SetBattleSystemsState(value);
    }

    Entity CreateManaPool(ManaUpgradeLevel level)
    {
        var pool = Create();
        pool.Set(new ManaPool(level.Capacity));
        pool.Get<ManaPool>().SetValue(StartMana);
        pool.Set(new ManaRegeneration(level.RegenCount));
        return pool;
    }

    Entity Create() => systems.World.CreateEntity(EntityType.Battle);
}
