using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// The castles of a side have one health. What each lost in a frame counts for all of them, what they lost or won
/// together counts once. While one side's are falling, the other's lose nothing more; of two that would fall in the same
/// frame the stronger one stands.
/// </summary>
sealed class SynchronizeMainCastleHealthSystem : ISystem
{
    [With(typeof(MainPlayerCastleTag), typeof(Health))]
    readonly Filter playerCastles = null!;

    [With(typeof(MainEnemyCastleTag), typeof(Health))]
    readonly Filter enemyCastles = null!;
    float playerHealth;
    float enemyHealth;

    public void Run()
    {
        var player = Add(playerCastles, playerHealth);
        var enemy = Add(enemyCastles, enemyHealth);
        var bothFall = player <= 0 && enemy <= 0;
        if (enemyCastles.First.IsDead() || bothFall && playerHealth > enemyHealth)
            player = Math.Max(player, playerHealth);
        if (playerCastles.First.IsDead() || bothFall && enemyHealth > playerHealth)
            enemy = Math.Max(enemy, enemyHealth);
        playerHealth = Share(playerCastles, player);
        enemyHealth = Share(enemyCastles, enemy);
    }

    /// <param name="last">The health that they had in common before this frame.</param>
    static float Add(Filter castles, float last)
    {
        var most = 0f;
        foreach (var castle in castles)
            most = Math.Max(most, castle.Get<Health>().CurrentValue);
        var leastHurt = Math.Min(most, last);
        var health = most;
        foreach (var castle in castles)
        {
            // one that was never so strong as the strongest has not lost the difference
            var own = castle.Get<Health>();
            health -= Math.Min(leastHurt, own.TotalValue) - Math.Min(own.CurrentValue, last);
        }
        return Math.Max(health, 0);
    }

    static float Share(Filter castles, float health)
    {
        foreach (var castle in castles)
            castle.Get<Health>().SetValue(health);
        return health;
    }
}

/// <summary>Gives the player's castles life for each enemy that fell.</summary>
sealed class VampirismSystem : ISystem
{
    [With(typeof(UnitTag), typeof(Health), typeof(AITag), typeof(VampirismTag)), Without(typeof(NotTargetTag))]
    readonly Filter fallen = null!;

    [With(typeof(Vampirism), typeof(MainPlayerCastleTag), typeof(Health)), Without(typeof(DeadTag))]
    readonly Filter castles = null!;

    public void Run()
    {
        foreach (var unit in fallen)
        {
            foreach (var castle in castles)
                castle.Get<Health>().AddValue(castle.Get<Vampirism>());
            unit.Remove<VampirismTag>();
        }
    }
}

/// <summary>Notes how the castles fare and who hurts the player's, to tell him after a defeat.</summary>
sealed class CastleTollSystem : ISystem
{
    [With(typeof(MainPlayerCastleTag), typeof(HealthChanged), typeof(AssignedLine))]
    readonly Filter hit = null!;

    [With(typeof(MainEnemyCastleTag), typeof(Health))]
    readonly Filter opponents = null!;

    [With(typeof(BattleTimer))]
    readonly Filter clocks = null!;
    readonly LazyInject<BattleState> state = new();

    public void Run()
    {
        if (state.OrNull?.BattleInfo?.Toll is not { } toll)
            return;
        ref var clock = ref clocks.First.Get<BattleTimer>();
        toll.IsOutOfTime |= clock.IsSuddenDeathMode;
        toll.Held = clock.ElapsedTime;
        // what crumbles by itself is nobody's feat
        if (!clock.IsSuddenDeathMode && opponents.First.Try<Health>(out var health) && health.TotalValue > 0)
            toll.OpponentLeft = health.CurrentValue / health.TotalValue;
        foreach (var castle in hit)
        foreach (var change in castle.Get<HealthChanged>().All)
            if (change.Delta < 0 && change.Other.Try<UnitData>(out var enemy))
                toll.Add(castle.Get<AssignedLine>().Value, enemy.UnitInfo, -change.Delta);
    }
}
