using Vendral.Game.Battle.Components;
using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Systems;

/// <summary>Counts down all timers outside battles.</summary>
sealed class TimerSystem : ISystem
{
    [With(typeof(Timer)), Without(typeof(BattleEntity))]
    readonly Filter timers = null!;
    readonly ITimeManager time = null!;

    public void Run() => Tick(timers, time);

    public static void Tick(Filter timers, ITimeManager time)
    {
        foreach (var entity in timers)
        {
            ref var timer = ref entity.Get<Timer>();
            if (!timer.IsPaused)
                timer.Tick(timer.IsScalable ? time.ScaledDeltaTime : time.DeltaTime);
        }
    }
}

/// <summary>Counts down those of the battle, which stand still when it does.</summary>
sealed class BattleTimerSystem : ISystem
{
    [With(typeof(Timer), typeof(BattleEntity))]
    readonly Filter timers = null!;
    readonly ITimeManager time = null!;

    public void Run() => TimerSystem.Tick(timers, time);
}

/// <summary>Takes the time that the player was away off the timers that count it.</summary>
sealed class OfflineSystem : ISystem
{
    [With(typeof(OfflineTick))]
    readonly Filter ticks = null!;

    [With(typeof(Timer), typeof(OfflineTickObserver))]
    readonly Filter timers = null!;

    public void Run()
    {
        foreach (var tick in ticks)
        {
            foreach (var timer in timers)
                timer.Get<Timer>().TickWithoutTimescale(tick.Get<OfflineTick>().Value);
            tick.Tag<Destroy>();
        }
    }
}
