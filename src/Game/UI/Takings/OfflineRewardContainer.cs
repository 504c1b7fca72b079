using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle.End;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Takings;

/// <summary>A card for each kind of takings.</summary>
public sealed class OfflineRewardContainer : Component
{
    readonly Node itemsRoot = null!;
    readonly Node itemTemplate = null!;
    readonly Node empty = null!;

    public void Init(IReadOnlyList<BaseReward> rewards, IRouter router)
    {
        itemsRoot.Fill(rewards, itemTemplate, (item, reward) => item.Need<OfflineRewardItem>().Init(reward, router));
        empty.Active = rewards.Count == 0;
    }

    /// <param name="taken">What the cards turned out to be worth, in their order.</param>
    public void ShowTaken(IReadOnlyList<GrantedReward> taken, QuestsCurrencyContainer bar)
    {
        foreach (var (item, granted) in itemsRoot.Below<OfflineRewardItem>().Zip(taken))
            item.ShowTaken(granted.Reward, bar);
    }
}

/// <summary>One of the takings. A tap tells what it is good for.</summary>
public sealed class OfflineRewardItem : Component
{
    readonly GameRewardView reward = null!;
    readonly UIButton infoButton = null!;

    /// <summary>Marks what an advertisement doubles.</summary>
    readonly Node adsIcon = null!;

    /// <summary>The same for a patron, who needs none.</summary>
    readonly Node patronIcon = null!;

    public void Init(BaseReward waiting, IRouter router)
    {
        var look = RewardLook.Of(waiting);
        reward.Show(look);
        var (isDoubled, isPatron) = (waiting is SoftCurrencyReward, DI.Need<ShoppingManager>().IsHaveSubscription);
        (adsIcon.Active, patronIcon.Active) = (isDoubled && !isPatron, isDoubled && isPatron);
        if (UiConfig.Current.RewardViewConfig.GetReward(waiting.RewardType) is not { } words)
            return;
        var info = new RewardItem.RewardViewData(
            words.Name!,
            words.Description!,
            look.Icon,
            look.Currency,
            look.Amount
        );
        Own(
            infoButton.OnClick.Subscribe(_ =>
                router.GoTo(RoutKeys.Battle.rewardInfo, routArgs: (RoutArgKeys.Battle.RewardInfo.viewData, info))
            )
        );
    }

    public void ShowTaken(BaseReward taken, QuestsCurrencyContainer bar)
    {
        reward.Show(taken);
        Feedback.Bounce(Node);
        var (currency, amount) = taken switch
        {
            SoftCurrencyReward gold => (CurrencyType.Soft, (double)gold.Amount),
            CurrencyReward keys => (keys.Currency, (double)keys.Amount),
            _ => (CurrencyType.None, 0),
        };
        if (amount > 0)
            bar.UpdateCurrency(currency, amount, DI.Need<MetaCurrencyManager>().GetCurrency(currency) - amount, Node);
    }
}
