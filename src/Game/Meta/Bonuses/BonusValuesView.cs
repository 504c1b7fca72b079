using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>All that a screen asks about a global bonus.</summary>
public interface IBonusValuesViewModel
{
    bool IsMaxLevel { get; }

    /// <summary>It does not run, and the player has its price.</summary>
    bool IsAvailablePay { get; }

    /// <summary>It does not run, and an advertisement would start it.</summary>
    bool IsAvailableAds { get; }
    bool IsCurrentActive { get; }
    int? CurrentLevel { get; }
    string CurrentValue { get; }

    /// <summary>The share of its time that is still to run; 0 when it does not.</summary>
    float ProgressPercent { get; }

    /// <summary>Seconds.</summary>
    float? TimeFullOriginal { get; }
    string TimeRemainder { get; }
    float? PriceCurrentLevel { get; }
    string TitleBonusKey { get; }
    CurrencyType? CurrencyType { get; }
    AddressableSprite Icon { get; }

    void SetCurrentLevel(int level);
}

/// <summary>Lets screens show a bonus that has a price, a time and a percentage of a currency.</summary>
public sealed class BonusPayTimerSoftViewComponent : BonusBlueprintComponent
{
    readonly AddressableSprite icon = new("");

    public AddressableSprite Icon => icon.TransientInstance;

    public override void Create(Entity entity, GBonusInfo bonus) =>
        entity.Set(new BonusViewValuesModel(new BonusPropertyValuesView(this, bonus, entity)));
}

sealed class BonusPropertyValuesView(BonusPayTimerSoftViewComponent component, GBonusInfo bonus, Entity entity)
    : IBonusValuesViewModel
{
    readonly LazyInject<Purchases> purchases = new();
    readonly TimerBonusConditionTask? timer = bonus.CancelCondition?.Find<TimerBonusConditionTask>();
    readonly AdsViewConditionBonusTask? ads = bonus.ActivationCondition.Find<AdsViewConditionBonusTask>();
    AllCurrencyGBonusTask? reward;
    PurchaseBonusConditionTask? payment;

    public bool IsMaxLevel => CurrentLevel == null || CurrentLevel >= bonus.MaxLevelUpgrades;
    public bool IsAvailablePay => payment != null && purchases.Value.CanPay(payment.Price) && ProgressPercent <= 0;
    public bool IsAvailableAds => ads is { IsCompleteSave: false };
    public bool IsCurrentActive => entity.Has<GBonusOpenTag>() && entity.Has<GBonusRewardApplyTag>();
    public int? CurrentLevel { get; private set; }
    public string CurrentValue =>
        reward == null ? "" : AmountUtils.ToPercentString($"{Math.Abs(reward.PercentApply)}", "{0} %");
    public float ProgressPercent => timer?.Percent ?? 0;
    public float? TimeFullOriginal => timer?.TimeOriginal;
    public string TimeRemainder => timer == null ? "" : Utils.FormatTypeString.ToTimeFormat(timer.TimeLeft);
    public float? PriceCurrentLevel => (float?)payment?.Price.Value.Value;
    public string TitleBonusKey => bonus.Blueprint.Title;
    public CurrencyType? CurrencyType => payment?.Price.Currency;
    public AddressableSprite Icon => component.Icon;

    public void SetCurrentLevel(int level)
    {
        CurrentLevel = level;
        reward = bonus.GetUpgradeLevelTask<AllCurrencyGBonusTask>(level);
        // a bonus whose time is to start with the payment has that among the conditions that open it
        payment =
            bonus.GetConditionOpenLvl<PurchaseBonusConditionTask>(level)
            ?? bonus.ActivationCondition.Find<PurchaseBonusConditionTask>();
    }
}
