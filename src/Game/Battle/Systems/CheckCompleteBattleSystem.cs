using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Ends the battle when a side has no castle left; who loses his last one together with the enemy has lost. A fallen
/// castle counts until it is gone.
/// </summary>
sealed class CheckCompleteBattleSystem : ISystem
{
    [With(typeof(UnitTag), typeof(MainPlayerCastleTag), typeof(PlayerTag))]
    [Without(typeof(Destroy), typeof(SwitchedSides))]
    readonly Filter playerCastles = null!;

    [With(typeof(UnitTag), typeof(MainEnemyCastleTag)), Without(typeof(Destroy), typeof(SwitchedSides))]
    readonly Filter enemyCastles = null!;

    [With(typeof(UnitTag), typeof(PlayerTag)), Without(typeof(DeadTag), typeof(SwitchedSides))]
    readonly Filter playerUnits = null!;

    [With(typeof(UnitTag), typeof(AITag)), Without(typeof(DeadTag), typeof(SwitchedSides))]
    readonly Filter enemyUnits = null!;

    [With(typeof(Skill), typeof(Invoker))]
    readonly Filter skills = null!;
    readonly World world = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleController> battle = new();

    public void Run()
    {
        if (battleManager.OrNull is not { IsBattle: true })
            return;
        if (playerCastles.Count == 0)
            End(BattleResult.Defeat, enemyUnits, playerUnits);
        else if (enemyCastles.Count == 0)
            End(BattleResult.Win, playerUnits, enemyUnits);
    }

    /// <summary>The winners stand still, the losers fall, and all that was under way ends.</summary>
    void End(BattleResult result, Filter winners, Filter losers)
    {
        battle.Value.SetBattleResult(result);
        skills.EachSkill(
            world,
            static (invoker, skill, world) => skill.Get<Skill>().StartCancelProcess(invoker, skill, world)
        );
        Destroy<ProjectileController>();
        Destroy<EffectsContainer>();
        Destroy<ManaPool>();
        foreach (var unit in winners)
            if (unit.Try<UnitController>(out var view))
                view.Move?.SetDeathState(true);
        foreach (var unit in losers)
            unit.Tag<DeadTag>();
    }

    void Destroy<T>()
        where T : struct
    {
        foreach (var entity in world.Having<T>())
            entity.Tag<Destroy>();
    }
}
