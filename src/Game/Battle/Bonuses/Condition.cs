using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Bonuses;

/// <summary>What an offer waits for. It watches from <see cref="Init"/> until it is reset.</summary>
[Kind]
public abstract class Condition : ScriptableEntity
{
    public int TargetCount { get; init; }

    public abstract void Init();

    public abstract bool CheckCondition();

    public abstract void ResetCondition();
}

/// <summary>The storyline has come to this battle of its first act, counted from 1, or further.</summary>
public sealed class ConditionCheckWave : Condition
{
    public override void Init() { }

    public override bool CheckCondition() =>
        DI.Need<BattleState>().BattleInfo is { } battle && IsReachedBy(battle.CurrentLocation, battle.CurrentWave);

    /// <summary>Both counted from 0.</summary>
    public bool IsReachedBy(int location, int wave) => location > 0 || wave + 1 >= TargetCount;

    public override void ResetCondition() { }
}

/// <summary>The player's castles have no more than so many percent of their health left.</summary>
public sealed class ConditionCheckWalls : Condition
{
    readonly LazyInject<IGameSystems> systems = new();

    public override void Init() { }

    public override bool CheckCondition() =>
        systems.Value.World.Having<MainPlayerCastleTag>().FirstOrDefault().Try<Health>(out var health)
        && 100 * health.CurrentValue <= TargetCount * health.TotalValue;

    public override void ResetCondition() { }
}

/// <summary>The opponent's castles have so many percent of their health left: the battle is not as good as won.</summary>
public sealed class ConditionCheckOpponent : Condition
{
    public override void Init() { }

    public override bool CheckCondition() =>
        DI.Need<BattleState>().BattleInfo is { } battle && 100 * battle.Toll.OpponentLeft >= TargetCount;

    public override void ResetCondition() { }
}

/// <summary>So many seconds are left until the castles crumble by themselves.</summary>
public sealed class ConditionCheckClock : Condition
{
    readonly LazyInject<IGameSystems> systems = new();
    readonly LazyInject<MapsDataConfig> config = new();

    public override void Init() { }

    public override bool CheckCondition() =>
        systems.Value.World.Having<BattleTimer>().First().Get<BattleTimer>().ElapsedTime + TargetCount
        <= config.Value.SuddenDeathTime;

    public override void ResetCondition() { }
}

/// <summary>At least so many of the opponent's figures are on the field.</summary>
public sealed class ConditionCheckEnemies : Condition
{
    readonly LazyInject<IGameSystems> systems = new();

    public override void Init() { }

    public override bool CheckCondition() =>
        systems.Value.World.Having<MovementSpeed>().Count(unit => unit.Has<AITag>() && !unit.IsDead()) >= TargetCount;

    public override void ResetCondition() { }
}

/// <summary>The player has picked so many bonuses with which the fallen hurt his enemies: none or one.</summary>
public sealed class ConditionCheckExplosion : Condition
{
    public override void Init() { }

    public override bool CheckCondition() =>
        TargetCount == (DI.Need<BonusManager>().ExplosionEnemyData == null ? 0 : 1);

    public override void ResetCondition() { }
}

/// <summary>So much iron was gained, whatever was spent of it.</summary>
public sealed class ConditionCheckBattleCurrency : Condition
{
    double currentValue;
    IDisposable? subscription;

    public override void Init()
    {
        ResetCondition();
        currentValue = 0;
        subscription = DI.Need<BattleCurrencyManager>()
            .OnAddCurrency.Where(gain => gain.Type == CurrencyType.Battle)
            .Subscribe(gain => currentValue += gain.Amount);
    }

    public override bool CheckCondition()
    {
        if (currentValue < TargetCount)
            return false;
        ResetCondition();
        return true;
    }

    public override void ResetCondition()
    {
        subscription?.Dispose();
        subscription = null;
    }
}
