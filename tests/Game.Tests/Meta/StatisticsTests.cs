using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.Game.Tests.Meta;

public sealed class StatisticsTests
{
    [Fact]
    public void Every_purchase_is_told_once_with_what_it_was_for()
    {
        using var home = new Home();
        var told = new Ear();
        var analytics = new AnalyticsFeature(new() { Analytics = [told] }, new AppEvents());
        var features = new FeatureStorage(analytics);
        VNGC.InternalInit(features);
        analytics.Initialize(new(), features).Forget();

        home.Wallet.AddCurrency(CurrencyType.Soft, 1000);
        home.Heroes.AddCards("rime", 2);
        home.Purchases.TryBuy(home.Heroes.NextLevel("rime"));
        home.Upgrades.Upgrade(UnitPropertyKeys.damage, "castle", 1, false);
        home.Upgrades.Upgrade(UnitPropertyKeys.damage, "", 1, true);
        home.Wallet.Buy(new(CurrencyType.Keys, 1), AnalyticsKeys.SpendHard.UnlockChest);
        home.Wallet.Buy(new(CurrencyType.Soft, 1), "remove_lose");
        home.Wallet.Buy(new(CurrencyType.Hard, 1e9), "dream");

        Assert.Equal(
            [
                "spend_soft_currency upgrade_hero_level",
                "upgrade_hero rime 2",
                "spend_soft_currency upgrade_property",
                "upgrade_property castle:PROPERTY_DAMAGE",
                "upgrade_property :PROPERTY_DAMAGE",
                "spend_keys_currency unlock_chest",
            ],
            told.Events
        );
    }

    sealed class Ear : AnalyticsService
    {
        public readonly List<string> Events = [];

        public override void SendEvent(string name, Dictionary<string, object?>? parameters) =>
            Events.Add(string.Join(' ', parameters!.Values.Select(Text).Prepend(name)));

        static string? Text(object? value) =>
            value is Dictionary<string, object?> inner
                ? string.Join(' ', inner.Select(i => $"{i.Key}:{i.Value}"))
                : $"{value}";
    }
}
