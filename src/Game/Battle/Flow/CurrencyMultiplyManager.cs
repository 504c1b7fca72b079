using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>Hears of all that a battle earns.</summary>
public interface ITakeBattleCurrencyListener
{
    void OnEvent(CurrencyType type, PDouble value);
}

/// <summary>Knows what earnings are multiplied by, and credits them.</summary>
public sealed class CurrencyMultiplyManager
{
    readonly LazyInject<IGBonusUpgradeManager> gBonusManager = new();
    readonly LazyInject<MetaCurrencyManager> metaCurrencyManager = new();
    readonly LazyInject<ClanPerks> perks = new();
    readonly LazyInject<ITakeBattleCurrencyListener> listener = new();
    readonly BattleCurrencyManager battleCurrencyManager;
    readonly BattleManager battleManager;
    readonly BattleState battleState;

    public CurrencyMultiplyManager(BattleManager battleManager, BattleCurrencyManager wallet, BattleState battleState)
    {
        (this.battleManager, battleCurrencyManager, this.battleState) = (battleManager, wallet, battleState);
        DI.Add(this, "core");
    }

    public float LocationFactor => battleState.BattleInfo?.Location.RewardFactor ?? 0;

    /// <summary>At least 1.</summary>
    /// <param name="key">The property that raises such earnings; an empty one for none.</param>
    public float GetUpgradeFactor(UnitPropertyKey key, CurrencyType type) =>
        Math.Max(1, GetUpgradeValue(key, type) + (type == CurrencyType.Soft ? LocationFactor : 0));

    /// <summary>The property's value with the bonuses, without the location.</summary>
    public float GetUpgradeValue(UnitPropertyKey key, CurrencyType type) =>
        (battleState.PropertiesInfo?.GetValue(key) ?? 0) + (gBonusManager.OrNull?.GetCurrencyUpgradePercent(type) ?? 0);

    /// <summary>What the perks of the player's clan add to earnings of this size.</summary>
    public int TakePerkShare(CurrencyType type, double earned) => perks.OrNull?.TakeShare(type, earned) ?? 0;

    /// <summary>Credits what was earned, as it is: whoever calls has multiplied it.</summary>
    public void SetCurrency(CurrencyType type, PDouble value)
    {
        if (!battleManager.IsBattle)
            return;
        if (battleCurrencyManager.HasCurrency(type))
            battleCurrencyManager.AddCurrency(type, value);
        else if (value > 0 && metaCurrencyManager.OrNull?.HasCurrency(type) == true)
            metaCurrencyManager.Value.AddCurrency(type, value);
        battleState.BattleInfo.Needed().AddBattleReward(type, value);
        listener.OrNull?.OnEvent(type, value);
    }
}
