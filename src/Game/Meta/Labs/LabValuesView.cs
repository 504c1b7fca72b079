using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

/// <summary>All that a screen asks about a lab.</summary>
public interface ILabValuesViewModel
{
    /// <summary>The places that every player has are taken; with the next one, no level can be begun.</summary>
    bool IsLockedNextLearnDefault { get; }
    bool IsLockedNextLearnBySub { get; }

    /// <summary>A subscription would give a place, or does.</summary>
    bool IsPaySubToLearn { get; }
    bool IsAvailableLearnBySub { get; }
    bool IsMaxLevel { get; }

    /// <summary>The player has the fee of the next level.</summary>
    bool IsAvailableUpgrade { get; }
    bool IsAvailableAcceleration { get; }

    /// <summary>Counted from 0; -1 while nothing is learnt.</summary>
    int? CurrentLevel { get; }
    string CurrentValue { get; }
    string NextValue { get; }
    string NameKey { get; }
    string DescriptionKey { get; }

    /// <summary>The share of the learning that is still to run; 0 when none does.</summary>
    float ProgressNext { get; }
    bool IsLearn { get; }

    /// <summary>Seconds.</summary>
    float? TimeUpgradeNext { get; }
    float? PriceNextLevel { get; }
    float PriceAcceleration { get; }
    CurrencyType? PriceAccelerationType { get; }
    string TitleLabKey { get; }
    CurrencyType? CurrencyTypeNext { get; }
    AddressableSprite Icon { get; }

    /// <summary>A tap would begin the next level.</summary>
    sealed bool CanBegin => IsAvailableUpgrade && !IsLearn && !(IsLockedNextLearnDefault && IsLockedNextLearnBySub);

    /// <summary>Whole seconds until the level is learnt.</summary>
    sealed long TimeLeft => (long)MathF.Round(ProgressNext * (TimeUpgradeNext ?? 0));

    void SetCurrentLevel(int level);

    void SetNextLevel(int level);
}

/// <summary>Lets screens show a lab whose levels have a fee, a time and a percentage.</summary>
public sealed class LabUnitPropertyViewComponent : LabBlueprintComponent
{
    readonly AddressableSprite icon = new("");

    public LocalizeKey NameKey { get; init; } = new();
    public LocalizeKey DescriptionKey { get; init; } = new();
    public AddressableSprite Icon => icon.TransientInstance;

    public override void Create(Entity entity, LabInfo lab) =>
        entity.Set(new LabViewValuesModel(new UnitPropertyLabValuesView(this, lab, entity)));
}

sealed class UnitPropertyLabValuesView(LabUnitPropertyViewComponent component, LabInfo lab, Entity entity)
    : ILabValuesViewModel
{
    readonly LazyInject<Purchases> purchases = new();
    UnitPropertyUpgradeLabTask? currentReward;
    UnitPropertyUpgradeLabTask? nextReward;
    TimerLabConditionTask? nextTimer;
    PurchaseLabConditionTask? nextFee;

    public bool IsLockedNextLearnDefault => entity.Has<LabLockedLearnTag>();
    public bool IsLockedNextLearnBySub => entity.Has<LabLockedLearnSubTag>();
    public bool IsPaySubToLearn => entity.Has<LabPaySubToLearnTag>();
    public bool IsAvailableLearnBySub => entity.Has<LabAvailableLearnSubTag>();
    public bool IsMaxLevel => CurrentLevel == null || CurrentLevel >= lab.MaxLevelUpgrades;
    public bool IsAvailableUpgrade => !IsMaxLevel && nextFee != null && purchases.Value.CanPay(nextFee.Price);
    public bool IsAvailableAcceleration => nextTimer is { IsAvailableAcceleration: true };
    public int? CurrentLevel { get; private set; }
    public string CurrentValue => Write(currentReward);
    public string NextValue => IsMaxLevel ? "" : Write(nextReward);
    public string NameKey => component.NameKey.Or(TitleLabKey);
    public string DescriptionKey => component.DescriptionKey;
    public float ProgressNext => IsLearn ? nextTimer?.Percent ?? 0 : 0;
    public bool IsLearn => entity.Has<LabTimerProgressTag>();
    public float? TimeUpgradeNext => nextTimer?.TimeOriginal;
    public float? PriceNextLevel => (float?)nextFee?.Price.Value.Value;
    public float PriceAcceleration => nextTimer?.PriceAcceleration ?? 0;
    public CurrencyType? PriceAccelerationType => nextTimer?.CurrencyType ?? CurrencyType.Soft;
    public string TitleLabKey => lab.Blueprint.Title;
    public CurrencyType? CurrencyTypeNext => nextFee?.Price.Currency;
    public AddressableSprite Icon => component.Icon;

    public void SetCurrentLevel(int level) =>
        (CurrentLevel, currentReward) = (level, lab.GetUpgradeLevelTask<UnitPropertyUpgradeLabTask>(level));

    public void SetNextLevel(int level)
    {
        nextFee = lab.GetConditionOpenLvl<PurchaseLabConditionTask>(level);
        nextTimer = lab.GetConditionOpenLvl<TimerLabConditionTask>(level);
        nextReward = lab.GetUpgradeLevelTask<UnitPropertyUpgradeLabTask>(level);
    }

    static string Write(UnitPropertyUpgradeLabTask? reward) =>
        AmountUtils.ToPercentString(AmountUtils.ToPrettyString(Math.Abs(reward?.UpgradePercent ?? 0)), "{0} %");
}
