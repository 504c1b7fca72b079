using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Tells, until the end of the next frame, that a wave is over: its steps are done, and neither an enemy nor an opponent
/// who could bring one is left. Where the enemy has castles, the win comes first.
/// </summary>
sealed class CheckCompleteWaveSystem : ISystem
{
    [With(typeof(CurrentInCompleteWave))]
    readonly Filter counters = null!;

    [With(typeof(WaveCompletedEvent))]
    readonly Filter events = null!;

    [With(typeof(UnitTag), typeof(PlayerTag), typeof(SwitchedSides)), Without(typeof(DeadTag))]
    readonly Filter switchedEnemies = null!;

    [With(typeof(UnitTag), typeof(AITag)), Without(typeof(DeadTag), typeof(SwitchedSides))]
    readonly Filter enemies = null!;

    [With(typeof(SpawnEnemyCycle))]
    readonly Filter cycles = null!;

    readonly World world = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleState> state = new();

    public void Run()
    {
        if (battleManager.OrNull is not { IsBattle: true })
            return;
        foreach (var told in events)
            told.Tag<Destroy>();
        if (counters.Count == 0)
            world.CreateEntity(EntityType.Battle).Get<CurrentInCompleteWave>();
        if (
            cycles.Count + enemies.Count + switchedEnemies.Count > 0
            || state.Value.BattleInfo.Needed().CheckCurrentStep()
        )
            return;
        ref var counter = ref counters.First.Get<CurrentInCompleteWave>();
        world.CreateEntity(EntityType.Battle).Set(new WaveCompletedEvent(counter.LastWave));
        counter.CompleteWave();
        DebugUtils.LogMsg(this, $"Wave #{counter.LastWave + 1} completed");
    }
}
