using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using RewardType = Vendral.Game.UI.Battle.Rewards.EndBattleScreenConfig.RewardType;

namespace Vendral.Game.UI.Battle.End;

public enum RewardContainerState
{
    All = 0,
    NotAds = 1,
    OnlyAds = 2,
}

/// <summary>What a won battle brought, in a row: chests, currencies, and behind a cross what an advertisement adds.</summary>
public sealed class RewardContainer : Component
{
    /// <summary>Seconds between the entrances of two items.</summary>
    const float Stagger = .3f;

    readonly Node cross = null!;
    readonly CurrencyType[] ignoredCurrencies = [];
    readonly List<RewardItem> items = [];
    UiConfig? config;

    /// <summary>Nothing is seen before <see cref="SetState"/>, and nothing at all after a defeat.</summary>
    public void Init(UiConfig config, BattleResultInfo rewardInfo, bool isWin)
    {
        ClearItems();
        this.config = config;
        if (!isWin)
            return;
        foreach (var tier in rewardInfo.Chests.Keys)
            CreateItem(RewardType.chest)?.InitChest(tier);
        ShowCurrencies(rewardInfo.Currencies, RewardType.currency);
        cross.Index = int.MaxValue;
        ShowCurrencies(rewardInfo.AdsCurrencies, RewardType.currencyAds);
    }

    /// <summary>Those that were hidden until now come on one after another and count themselves up.</summary>
    public void SetState(RewardContainerState state, float delay = 0)
    {
        cross.Active = state == RewardContainerState.All && items.Exists(item => item.IsAds);
        foreach (var item in items)
        {
            var hiddenBy = item.IsAds ? RewardContainerState.NotAds : RewardContainerState.OnlyAds;
            if (state == hiddenBy)
                item.SetState(RewardItemParamState.Hidden);
            else if (!item.Node.Active)
            {
                item.Reveal(delay);
                delay += Stagger;
            }
        }
        if (cross.Active)
            items[^1].Node.Need<ShakeAnimation>().AnimateAnticipation();
    }

    protected override void Destroyed() => ClearItems();

    void ShowCurrencies(IReadOnlyDictionary<CurrencyType, PDouble> amounts, RewardType type)
    {
        foreach (var (currency, amount) in amounts)
        {
            if (Math.Round(amount, 2) == 0 || ignoredCurrencies.Contains(currency))
                continue;
            CreateItem(type)?.InitCurrency(currency, amount);
        }
    }

    RewardItem? CreateItem(RewardType type)
    {
        if (config.Needed().EndBattleScreenConfig.GetIntance(type, Node) is not { } item)
            return null;
        item.IsAds = type == RewardType.currencyAds;
        item.Node.Get<ShakeAnimation>()?.ResetAll();
        item.SetState(RewardItemParamState.Hidden);
        items.Add(item);
        return item;
    }

    void ClearItems()
    {
        foreach (var item in items)
            config.Needed().EndBattleScreenConfig.Release(item);
        items.Clear();
    }
}
