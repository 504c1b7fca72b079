using System.Globalization;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle.Speed;

// The ways to get the double speed. Each Init answers a stream that tells when the player has got one.

/// <summary>For the rest of one battle: by an advertisement, or for crystals.</summary>
public sealed class SpeedButtonsContainer : Component
{
    readonly TimerSpeedButtonController ads = null!;
    readonly TimerSpeedButtonController hard = null!;

    public Observable<Unit> Init(CurrenciesViewConfig views, SpeedShop shop, TipsAnimationContainer tips)
    {
        var purchase = shop.ForOneBattle();
        return ads.Init(views, purchase with { Price = new(CurrencyType.Hard, 0) }, tips)
            .Merge(hard.Init(views, purchase, tips));
    }
}

/// <summary>Packs of time, as many as the balance has and as fit.</summary>
public sealed class TimerSpeedButtonContainer : Component
{
    readonly TimerSpeedButtonController[] buttons = [];

    public Observable<Unit> Init(CurrenciesViewConfig views, SpeedShop shop, TipsAnimationContainer tips)
    {
        foreach (var button in buttons)
            button.Node.Active = false;
        var bought = new List<Observable<Unit>>();
        foreach (var (pack, (button, time)) in buttons.Zip(DI.Need<BattleRewardConfig>().SpeedX2Time).Index())
        {
            button.Node.Active = true;
            button.ShowTime(time);
            bought.Add(button.Init(views, shop.Pack(pack), tips));
        }
        return bought.Merge();
    }
}

/// <summary>One offer: for crystals, or where it costs none for an advertisement.</summary>
public sealed class TimerSpeedButtonController : Component
{
    readonly Label timeText = null!;
    readonly AdsButton adsButton = null!;
    readonly PriceButton hardButton = null!;

    public Observable<Unit> Init(CurrenciesViewConfig views, Purchase purchase, TipsAnimationContainer tips)
    {
        var isFree = purchase.Price.Value <= 0;
        (adsButton.Node.Active, hardButton.Node.Active) = (isFree, !isFree);
        if (isFree)
        {
            adsButton.Init(purchase.Target, tips);
            return adsButton.OnSuccess.Do(_ => purchase.Deliver());
        }
        hardButton.Init(views, purchase);
        return hardButton.OnSuccess;
    }

    /// <summary>In whole hours, and below one in whole minutes.</summary>
    public void ShowTime(long seconds)
    {
        var time = TimeSpan.FromSeconds(seconds);
        var (key, count) =
            time.TotalHours < 1 ? ("PLURAL_MINUTES", time.Minutes) : ("PLURAL_HOURS", (int)time.TotalHours);
        timeText.Localize(key, data: count.ToString(CultureInfo.InvariantCulture));
    }
}
