using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Speed;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop;

/// <summary>Time at the double speed, for a player who has met it and does not have it for good.</summary>
public sealed class SpeedItemContainer : Component, IShopSection
{
    const string Source = "speed_boost_shop";

    readonly Node itemsRoot = null!;
    readonly Node itemTemplate = null!;

    /// <summary>What the player has in store. It runs down only in battles.</summary>
    readonly Label timeLeft = null!;

    public void Init(ShopCanvas shop, CompositeDisposable disp)
    {
        var (config, shopping) = (DI.Need<BattleRewardConfig>(), DI.Need<ShoppingManager>());
        foreach (var (pack, (seconds, price)) in config.SpeedX2Time.Zip(config.SpeedX2Cost).Index())
        {
            var card = pack < itemsRoot.Children.Count ? itemsRoot.Children[pack] : NewCard(pack);
            var item = card.Need<TimerSpeedButtonController>();
            item.ShowTime(seconds);
            var purchase = new SpeedShop().Pack(pack) with { Target = $"{Source}_{(int)(double)price}" };
            item.Init(UiConfig.Current.CurrenciesConfig, purchase, shop.Tips).Subscribe(OnSuccess).AddTo(disp);
        }
        shopping.OnSubscriptionUpdate.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();

        void UpdateView()
        {
            Node.Active =
                config.UseSpeedX2Timer
                && DI.Need<ICommonConditionManager>().IsVisibleSpeedButton
                && !SpeedLesson.IsDue
                && !shopping.IsHaveSubscription;
            ShowTimeLeft();
        }
    }

    Node NewCard(int pack)
    {
        var card = itemTemplate.Copy(itemsRoot);
        card.Name = $"speed_{pack}";
        return card;
    }

    void OnSuccess()
    {
        ShowTimeLeft();
        Feedback.Play(SfxKeys.levelUp);
        Feedback.Bounce(timeLeft.Node);
    }

    void ShowTimeLeft() =>
        timeLeft.Text = DateUtils.SecondsToHHMMSS((long)DI.Need<GameState>().MetaState.BattleSpeedInfo.Timer);
}
