using R3;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Labs;
using Vendral.GameCore.Core;
using SystemGroup = Vendral.Engine.Systems;

namespace Vendral.Game.Battle.Systems;

public interface IGameSystems
{
    World World { get; }

    /// <summary>The fight itself and its end.</summary>
    void SetBattleSystemsState(bool state);

    /// <summary>Marks every entity with the component for the end of the next pass.</summary>
    void RemoveAllEntities<T>()
        where T : struct;
}

/// <summary>
/// The one world of the game and the rules that run in it, in their order. A rule sees what those above it did in the
/// same frame. Groups without a name always run, in the hub, too.
/// </summary>
public sealed class GameSystems : IGameSystems, IDisposable
{
    public const string BattleSystemsName = "battle_systems";
    public const string PreBattleSystemsName = "pre_battle_systems";
    public const string PreBattleViewSystemsName = "pre_battle_view_systems";
    public const string LateBattleSystemsName = "late_battle_systems";

    readonly SystemGroup systems;
    readonly Subject<Entity> onKill = new();

    /// <param name="injections">What the fields of the systems get, by type.</param>
    public GameSystems(IReadOnlyDictionary<Type, object> injections)
    {
        DI.Add<IGameSystems>(this, "core");
        DI.Add(this, "core");
        systems = new SystemGroup(World)
            .Add(CreateGlobalBonusSystems())
            .Add(CreateLabSystems())
            .Add(CreateCommonSystems())
            .Add(CreatePreBattleSystems())
            .Add(CreateBattleSystems())
            .Add(CreatePreBattleViewSystems())
            .Add(CreateBattleViewSystems())
            .Add(CreateLateBattleSystems())
            .Add(CreateLateBattleViewSystems())
            .Add(CreateLateSystems())
            .RemoveEach<ResetTriggersTag>()
            .RemoveEach<SelectedTargets>()
            .RemoveEach<HealthChanged>()
            .RemoveEach<CreateChangeHealth>()
            .RemoveEach<ChangeHealthDebug>()
            .RemoveEach<SkillMovePosition>()
            .RemoveEach<ProjectileSpawnPosition>()
            .RemoveEach<SkipConditionsTag>()
            .RemoveEach<UpgradeCategoryEffect>();
        systems.Inject(injections);
        systems.Init();
        SetBattleSystemsState(false);
    }

    public World World { get; } = new();

    /// <summary>Each enemy that fell in the fight, once; castles and what was never a target are none.</summary>
    public Observable<Entity> OnKill => onKill;

    /// <summary>One pass.</summary>
    public void Tick() => systems.Run();

    public void SetBattleSystemsState(bool state)
    {
        SetSystemState(BattleSystemsName, state);
        SetSystemState(LateBattleSystemsName, state);
    }

    /// <summary>What brings units and their views into the battle.</summary>
    public void SetPreBattleSystemsState(bool state)
    {
        SetSystemState(PreBattleSystemsName, state);
        SetSystemState(PreBattleViewSystemsName, state);
    }

    public void SetSystemState(string name, bool state) => systems[name].On = state;

    public void RemoveAllEntities<T>()
        where T : struct
    {
        foreach (var entity in World.Having<T>())
            entity.Tag<Destroy>();
    }

    public void Dispose()
    {
        systems.Dispose();
        World.Dispose();
    }

    SystemGroup CreateGlobalBonusSystems() =>
        new SystemGroup(World)
            .Add(new GBonusCancelSystem())
            .Add(new BonusTriggerSystem())
            .Add(new AdsTriggerSystem())
            .Add(new GBonusActivationSystem())
            .Add(new GBonusConditionsOfActionSystem())
            .Add(new GBonusActivateSystem())
            .Add(new GBonusExecutionSystem())
            .Add(new GBonusEventSystem())
            .Add(new BonusUpdateCanvasSystem())
            .Add(new GBonusCancelActivationSystem())
            .RemoveEach<AdsEventSuccessOneFrameTag>()
            .RemoveEach<TryBonusPayTag>();

    SystemGroup CreateLabSystems() =>
        new SystemGroup(World)
            .Add(new MainLabConditionsOpenSystem())
            .Add(new LabCancelSystem())
            .Add(new LabConditionsOpenSystem())
            .Add(new LabConditionsLevelSystem())
            .Add(new LabTriggerSystem())
            .Add(new LabActivateSystem())
            .Add(new LabsExecutionSystem())
            .Add(new LabLearnLimitSystem())
            .Add(new LabEventSystem())
            .Add(new LabUpdateCanvasSystem())
            .RemoveEach<TryLabPayTag>()
            .RemoveEach<ReleaseViewTag>();

    SystemGroup CreateCommonSystems() => new SystemGroup(World).Add(new TimerSystem()).Add(new OfflineSystem());

    SystemGroup CreatePreBattleSystems() =>
        new SystemGroup(World, PreBattleSystemsName)
            .Add(new PrepareBattleSystem())
            .Add(new SpawnObstaclesSystem())
            .Add(new SpawnPlayerUnitsWaveSystem())
            .Add(new WaveStepsSystem())
            .Add(new SpawnEnemyUnitsFlowSystem())
            .Add(new SpawnCardSystem())
            .Add(new PlacedCardSystem())
            .Add(new UnitSpawnSystem())
            .Add(new HeroSpawnSystem());

    SystemGroup CreateBattleSystems() =>
        new SystemGroup(World, BattleSystemsName)
            .Add(new UpgradeEffectSystem())
            .Add(new PlayerUnitsUpgradeSystem())
            .Add(new EnemyWavePropertySystem())
            .Add(new EnemyUnitsUpgradeSystem())
            .Add(new UnitsUpgradeSystem())
            .RemoveEach<ReceivedDeathBlowTag>()
            .Add(new HealthCheckSystem())
            .Add(new FindTargetSystem())
            .Add(new ActivateSkillsSystem())
            .Add(new CancelExecutingSkillSystem())
            .Add(new ObstacleTriggersSystem())
            .Add(new SpawnEffectSystem())
            .Add(new DeathEffectSystem())
            .Add(new MoveSystem())
            .Add(new MoveToTargetSkillSystem())
            .Add(new UnitMoveSystem())
            .Add(new ProjectileCircleMoveSystem())
            .Add(new ProjectileMoveSystem())
            .Add(new RegenerateManaSystem())
            .Add(new ExecutingSkillSystem())
            .Add(new CreateReboundBeamSystem())
            .Add(new PushEffectSystem())
            .Add(new EffectsSystem())
            .Add(new PowerModificatorSystem())
            .Add(new CriticalChanceSystem())
            .Add(new ArmorSystem())
            .Add(new BuildAfterTimeSystem())
            .Add(new DamageOverTimeSystem())
            .Add(new ReturnDamageSystem())
            .RemoveEach<HealthChangeInvoker>()
            .Add(new VampirismSystem())
            .Add(new LifetimeSystem())
            .Add(new ChangeHealthSystem())
            .Add(new HitImpactSystem())
            .Add(new HealthChangeForwardingSystem())
            .Add(new SynchronizeMainCastleHealthSystem())
            .Add(new CastleTollSystem())
            .Add(new SummonSystem())
            .Add(new ActivationTriggersSystem())
            .Add(new ProjectileReboundSystem())
            .Add(new TapRewardSystem())
            .Add(new BattleRewardSystem())
            .Add(new WaveRewardSystem())
            .Add(new LuckPropertySystem())
            .Add(CreateBonusSystem())
            .Add(new BattleTimerSystem())
            .Add(new BattleProgressSystem());

    SystemGroup CreateBonusSystem() =>
        new SystemGroup(World)
            .Add(new CheckConditionBonusSystem())
            .Add(new BonusRewardSystem())
            .Add(new BonusHealSystem())
            .Add(new BonusPowerSystem())
            .Add(new BonusHPSystem())
            .Add(new BonusDoubleAttackSystem())
            .Add(new BonusLifestealForKillSystem())
            .Add(new BonusExplosionEnemySystem())
            .Add(new BonusMultiShotSystem())
            .Add(new BonusManaSystem())
            .Add(new BonusCardSystem());

    SystemGroup CreatePreBattleViewSystems() =>
        new SystemGroup(World, PreBattleViewSystemsName)
            .Add(new CreateObstacleViewSystem())
            .Add(new CreateUnitViewSystem())
            .Add(new CreateProjectileViewSystem())
            .Add(new FxLifecycleSystem())
            .Add(new InjectGroupAnimationSystem());

    SystemGroup CreateBattleViewSystems() => new SystemGroup(World).Add(new AnimationSystem());

    SystemGroup CreateLateBattleSystems() =>
        new SystemGroup(World, LateBattleSystemsName)
            .Add(new DestroyConditionSystem())
            .Add(new CheckCompleteBattleSystem())
            .Add(new CheckDeadSystem(onKill))
            .Add(new CheckCompleteWaveSystem());

    SystemGroup CreateLateBattleViewSystems() =>
        new SystemGroup(World)
            .Add(new DestroyUnitViewSystem())
            .Add(new DestroyProjectileViewSystem())
            .Add(new FxSimpleDestroySystem());

    SystemGroup CreateLateSystems() => new SystemGroup(World).Add(new RelatedEntitiesSystem()).Add(new DestroySystem());
}
