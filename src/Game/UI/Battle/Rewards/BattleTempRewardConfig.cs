using Vendral.Game.Data;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using static Vendral.Game.UI.Battle.Rewards.BattleTempRewardConfig.RewardType;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>The views of what is earned during a battle: rows of labels, and special ones for the panel that counts.</summary>
public sealed class BattleTempRewardConfig : RewardViewFamily<BattleTempRewardConfig.RewardType, RewardConfig>
{
    public enum RewardType
    {
        currencySoft = 0,
        currencyBattle = 1,
        currnecyHard = 2,
        currencyScroll = 3,
        propLuck = 4,
        currencyKeys = 5,
    }

    readonly RewardViewPool<RewardType> specialViews;

    public BattleTempRewardConfig() =>
        specialViews = new(type => IsSpecialView(type) ? Find(type).Needed().SpecGo?.AssetGUID : null);

    public override void Preload()
    {
        base.Preload();
        specialViews.Preload();
    }

    public bool IsSpecialView(RewardType rewardType) => Find(rewardType) is { IsSpecialView: true };

    public IRewardItem? GetSpecInstance(RewardType rewardType, Node parent) => specialViews.Take(rewardType, parent);

    public bool ReleaseSpec(IRewardItem item) => specialViews.Release(item);

    public AddressableSprite? GetSprite(RewardType rewardType) => Find(rewardType)?.Sprite;

    /// <summary>Lets its icon fly from a place on the screen to the counter of its currency.</summary>
    public void SpawnDropRewards(RewardType rewardType, Vector2 startPos)
    {
        if (rewardType == propLuck)
            return;
        // from the first to below the second
        var (least, most) = rewardType is currencyScroll or currencyKeys ? (3, 6) : (1, 1);
        var tag = DropSystemTags.Of(rewardType.ConvertCurrency());
        VNGC.Features.DropItemSystem()?.DropItem(new(tag, GetSprite(rewardType)?.Load(), startPos, least, most));
    }
}

public sealed class RewardConfig : RewardViewEntry<BattleTempRewardConfig.RewardType>
{
    public AddressableSprite? Sprite { get; init; }

    /// <summary>The panel has a row for it, which <see cref="SpecGo"/> fills.</summary>
    public bool IsSpecialView { get; init; }
    public AddressableGameObject? SpecGo { get; init; }
}

public static class BattleTempRewardConfigExtension
{
    public static CurrencyType ConvertCurrency(this BattleTempRewardConfig.RewardType type) =>
        type switch
        {
            currencyBattle => CurrencyType.Battle,
            currnecyHard => CurrencyType.Hard,
            currencyScroll => CurrencyType.Soft2,
            currencyKeys => CurrencyType.Keys,
            _ => CurrencyType.Soft,
        };

    public static BattleTempRewardConfig.RewardType ConvertCurrency(this CurrencyType type) =>
        type switch
        {
            CurrencyType.Battle => currencyBattle,
            CurrencyType.Hard => currnecyHard,
            CurrencyType.Soft2 => currencyScroll,
            CurrencyType.Keys => currencyKeys,
            _ => currencySoft,
        };
}
