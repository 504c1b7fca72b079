using System.Globalization;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle.Speed;

// The ways to get the double speed. Each Init answers a stream that tells when one is paid.

/// <summary>For the rest of one battle: by an advertisement, or for crystals.</summary>
public sealed class SpeedButtonsContainer : Component
{
    readonly TimerSpeedButtonController ads = null!;
    readonly TimerSpeedButtonController hard = null!;

    public Observable<Unit> Init(CurrenciesViewConfig views, BattleRewardConfig config, TipsAnimationContainer tips) =>
        ads.Init(views, 0, AnalyticsKeys.SpeedBoostKey, tips)
            .Merge(hard.Init(views, config.BaseSpeedX2Cost, AnalyticsKeys.SpeedBoostKey, tips));
}

/// <summary>Packs of time, as many as the balance has and as fit.</summary>
public sealed class TimerSpeedButtonContainer : Component
{
    readonly TimerSpeedButtonController[] buttons = [];

    /// <summary>The stream tells which pack it is.</summary>
    public Observable<int> Init(CurrenciesViewConfig views, BattleRewardConfig config, TipsAnimationContainer tips)
    {
        foreach (var button in buttons)
            button.Node.Active = false;
        var bought = new List<Observable<int>>();
        foreach (var (pack, (button, price, time)) in buttons.Zip(config.SpeedX2Cost, config.SpeedX2Time).Index())
        {
            button.Node.Active = true;
            button.ShowTime(time);
            var source = $"{AnalyticsKeys.SpeedBoostKey}_{(int)price.Value}";
            bought.Add(button.Init(views, price, source, tips).Select(_ => pack));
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

    /// <param name="source">What statistics call it.</param>
    public Observable<Unit> Init(CurrenciesViewConfig views, double price, string source, TipsAnimationContainer tips)
    {
        (adsButton.Node.Active, hardButton.Node.Active) = (price <= 0, price > 0);
        if (price <= 0)
        {
            adsButton.Init(source, tips);
            return adsButton.OnSuccess;
        }
        hardButton.Init(DI.Need<ShoppingManager>(), views, new(CurrencyType.Hard, price), source);
        return hardButton.OnSuccess;
    }

    /// <summary>In whole hours, and below one in whole minutes.</summary>
    public void ShowTime(long seconds)
    {
        var time = TimeSpan.FromSeconds(seconds);
        var (key, count) =
            time.TotalHours < 1 ? ("PLURAL_MINUTES", time.Minutes) : ("PLURAL_HOURS", (int)time.TotalHours);
        timeText.Localize(key, Modificator.ToUpper, count.ToString(CultureInfo.InvariantCulture));
    }
}
