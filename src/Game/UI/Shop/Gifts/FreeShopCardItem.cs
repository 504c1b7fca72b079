using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop.Gifts;

/// <summary>A gift with the button that takes it, or with the time until the next one.</summary>
public abstract class FreeBaseShopCardItem : Component
{
    const float TakenAlpha = .45f;

    /// <summary>What has a picture of its own for the shop lies in a heap; all else comes on a card.</summary>
    readonly Heap heap = null!;
    readonly GameRewardView card = null!;
    readonly Panel background = null!;
    readonly Fade goods = null!;
    readonly Label rewardText = null!;
    readonly Node takeButton = null!;
    readonly Countdown countdown = null!;
    FreeReward? freeReward;

    protected ShopCanvas Shop => Node.Above<ShopCanvas>().Needed();

    public void Init(CompositeDisposable disp) => Listen(disp).Subscribe(ApplyRewards).AddTo(disp);

    public void Show(FreeReward reward)
    {
        freeReward = reward;
        var award = reward.Config.Award.Needed();
        var look = RewardLook.Of(award);
        var isHeap = ShopConfig.Looks.GetIcon(award) != null;
        (heap.Node.Active, card.Node.Active) = (isHeap, !isHeap);
        if (isHeap)
            heap.Show(award);
        else
            card.Show(look with { Amount = "" });
        background.Style = Styles.Get(NicheOf(look));
        rewardText.Text = Heap.Amount(award);
        var isTaken = reward.IsTakeReward;
        (takeButton.Active, countdown.Node.Active, goods.Alpha) = (!isTaken, isTaken, isTaken ? TakenAlpha : 1);
        if (isTaken)
            countdown.Run(() => reward.TimeLeft);
        else
            Offer();
    }

    /// <summary>Answers what tells that the player has earned the gift.</summary>
    protected abstract Observable<Unit> Listen(CompositeDisposable disp);

    /// <summary>The button is in sight again.</summary>
    protected virtual void Offer() { }

    static string NicheOf(RewardLook look) =>
        look switch
        {
            { Currency: CurrencyType.Keys } => "niche.keys",
            { Currency: not CurrencyType.None } => "niche",
            { Rarity: RaritySlot.Common } => "niche.rare",
            { Rarity: RaritySlot.Epic } => "niche.epic",
            { Rarity: RaritySlot.Legendary } => "niche.legendary",
            _ => "niche",
        };

    void ApplyRewards()
    {
        if (freeReward?.TryTakeReward() != true)
            return;
        DI.Need<AnalyticsManager>().ReportStoreTakeFreeReward(freeReward.RewardType);
        if (heap.Node.Active)
            heap.HopInto(Shop.Purse);
        else
            Feedback.Play(SfxKeys.cardTurns);
        Show(freeReward);
    }
}

/// <summary>Taken with a tap.</summary>
public sealed class FreeShopCardItem : FreeBaseShopCardItem
{
    readonly UIButton button = null!;

    protected override Observable<Unit> Listen(CompositeDisposable disp) => button.OnClick;
}

/// <summary>Taken for an advertisement.</summary>
public sealed class FreeAdsShopCardItem : FreeBaseShopCardItem
{
    const string Source = "free_shop_reward";

    readonly AdsButton button = null!;

    protected override Observable<Unit> Listen(CompositeDisposable disp)
    {
        Offer();
        disp.Add(Disposable.Create(button.Disable));
        return button.OnSuccess;
    }

    protected override void Offer() => button.Init(Source, Shop.Tips);
}

/// <summary>Taken by a patron. Anybody else is shown how to become one.</summary>
public sealed class FreeProCardShopItem : FreeBaseShopCardItem
{
    readonly ProButton button = null!;

    protected override Observable<Unit> Listen(CompositeDisposable disp)
    {
        button.Init(disp);
        button.OnFail.Subscribe(_ => Shop.ScrollTo(ScrollTarget.Subscription)).AddTo(disp);
        return button.OnSuccess;
    }
}
