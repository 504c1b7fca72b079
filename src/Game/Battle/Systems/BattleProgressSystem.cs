using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>How long the battle has gone on, and what that has brought. The screen marks what it has announced.</summary>
public record struct BattleTimer
{
    public float ElapsedTime { get; set; }
    public bool IsManaRushMode { get; set; }
    public bool ShowedIsManaRush { get; set; }
    public bool IsSuddenDeathMode { get; set; }
    public bool ShowedIsSuddenDeath { get; set; }
}

/// <summary>Keeps the clock of the battle. Late in it mana comes faster, and at last the castles crumble.</summary>
sealed class BattleProgressSystem : ISystem
{
    [With(typeof(BattleTimer))]
    readonly Filter clocks = null!;

    [With(typeof(ManaRegeneration))]
    readonly Filter manaPools = null!;

    [With(typeof(MainPlayerCastleTag), typeof(Health))]
    readonly Filter playerCastles = null!;

    [With(typeof(MainEnemyCastleTag), typeof(Health))]
    readonly Filter enemyCastles = null!;
    readonly ITimeManager time = null!;
    readonly World world = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<MapsDataConfig> config = new();

    /// <summary>The clock outlives battles.</summary>
    void ISystem.Init() => world.New().Get<BattleTimer>();

    public void Run()
    {
        ref var clock = ref clocks.First.Get<BattleTimer>();
        if (battleManager.OrNull is not { IsBattle: true } || playerCastles.Count == 0)
        {
            clock = default;
            return;
        }
        clock.ElapsedTime += time.ScaledDeltaTime;
        if (!clock.IsManaRushMode && clock.ElapsedTime >= config.Value.ManaRushTime)
        {
            clock.IsManaRushMode = true;
            foreach (var pool in manaPools)
                pool.Get<ManaRegeneration>().ApplyEffect(PercentData.OfPercent(config.Value.ManaRushValue));
        }
        if (clock.ElapsedTime < config.Value.SuddenDeathTime)
            return;
        clock.IsSuddenDeathMode = true;
        KeepSuddenDeath(playerCastles);
        KeepSuddenDeath(enemyCastles);
    }

    /// <summary>One castle suffers; it shares its health with the others.</summary>
    void KeepSuddenDeath(Filter castles)
    {
        if (castles.First is { Exists: true } castle)
            castle.Get<DamageOverTime>().Lasting = new(config.Value.SuddenDeathValue);
    }
}
