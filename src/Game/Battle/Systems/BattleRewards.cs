using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows earnings where they were made. Registered by the battle screen.</summary>
public interface IUnitsRewardContainer
{
    /// <param name="isOrder">One after the other, else at once.</param>
    void CreateInfoItem(IReadOnlyList<(CurrencyType Type, float Amount)> rewards, Vector2 position, bool isOrder);

    void CreatePropReward(UnitPropertyKey key, Vector2 position, bool isOrder);
}

/// <summary>Lets things drop that the player has to tap. Registered by the battle screen.</summary>
public interface ITapRewardContainer
{
    void CreateTapItem(TapChanceData data, Vector2 position);

    /// <summary>Where the last enemy fell, whether he dropped anything or not.</summary>
    void SetLastReward(Vector2 position) { }
}

/// <summary>Pays for each enemy, in the frame of its fall.</summary>
sealed class BattleRewardSystem : ISystem
{
    [With(typeof(AITag), typeof(ReceivedDeathBlowTag), typeof(UnitReward), typeof(Position), typeof(Health))]
    [Without(typeof(Destroy), typeof(NotTargetTag))]
    readonly Filter fallen = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleState> battleState = new();
    readonly LazyInject<CurrencyMultiplyManager> currencyManager = new();
    readonly LazyInject<IUnitsRewardContainer> container = new();
    float restOfGold;

    public void Run()
    {
        if (battleManager.OrNull is { IsBattle: true })
            fallen.EachApart(this, static (system, unit) => system.Pay(unit));
    }

    void Pay(Entity unit)
    {
        var paid = new List<(CurrencyType, float)>();
        var spoils = battleState.Value.BattleInfo?.RewardInfo.Spoils ?? [];
        foreach (var (type, value) in unit.Get<UnitReward>().Rewards)
        {
            var factor = currencyManager.Value.GetUpgradeFactor(GetPropertyKey(type), type);
            var worth = type == CurrencyType.Soft ? value * unit.Get<Health>().TotalValue : value;
            spoils[type] = spoils.GetValueOrDefault(type) + worth;
            var amount = type == CurrencyType.Soft ? TakeGold(worth, factor) : MathF.Truncate(worth * factor);
            amount += currencyManager.Value.TakePerkShare(type, amount);
            currencyManager.Value.SetCurrency(type, amount);
            paid.Add((type, amount));
        }
        container.OrNull?.CreateInfoItem(paid, unit.SeenAt(), false);
    }

    /// <summary>What upgrades add to the gold of one enemy is often less than a coin, so it adds up until it is one.</summary>
    float TakeGold(float worth, float factor)
    {
        var usual = worth * Math.Max(1, currencyManager.Value.LocationFactor);
        restOfGold += worth * factor - usual;
        var more = MathF.Truncate(restOfGold);
        restOfGold -= more;
        return MathF.Truncate(usual) + more;
    }

    static UnitPropertyKey GetPropertyKey(CurrencyType type) =>
        type switch
        {
            CurrencyType.Soft => UnitPropertyKeys.rewardUnitSoft,
            CurrencyType.Battle => UnitPropertyKeys.rewardUnitBattle,
            _ => "",
        };
}

/// <summary>Rolls for each enemy that falls what drops from it.</summary>
sealed class TapRewardSystem : ISystem
{
    [With(typeof(AITag), typeof(ReceivedDeathBlowTag), typeof(Position))]
    [Without(typeof(Destroy), typeof(NotTargetTag))]
    readonly Filter fallen = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleRewardConfig> config = new();
    readonly LazyInject<ITapRewardContainer> container = new();

    public void Run()
    {
        if (battleManager.OrNull is not { IsBattle: true })
            return;
        foreach (var unit in fallen)
        {
            foreach (var chance in config.Value.TapChances)
                // also where nobody sees it: the chance of a battle must not depend on its screen
                if (new Chance(chance.Chance).Check)
                    container.OrNull?.CreateTapItem(chance, unit.SeenAt());
            container.OrNull?.SetLastReward(unit.SeenAt());
        }
    }
}
