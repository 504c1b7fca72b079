using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Wallet;

/// <summary>The wallet of all that the player keeps between battles, and what crystals are worth in gold.</summary>
public sealed class MetaCurrencyManager : BaseCurrencyManager
{
    /// <summary>Crystals and rates above this are not reckoned to the coin.</summary>
    const double MostExact = 1e12;

    readonly ShoppingManager shoppingManager = DI.Need<ShoppingManager>();
    readonly StorylineState storylineState = DI.Need<GameState>().ActivitiesState.Storyline;
    readonly MainConfig mainConfig = DI.Need<MainConfig>();
    readonly LazyInject<AnalyticsManager> analytics = new();

    public MetaCurrencyManager()
    {
        shoppingManager.OnCurrencyUpdate.Subscribe(TellUpdated);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(MetaCurrencyManager), "Initialized");
    }

    public override bool HasCurrency(CurrencyType type) => shoppingManager.HasCurrency(type);

    public override PDouble GetCurrency(CurrencyType type) => shoppingManager.GetCurrencyValue(type);

    public override PDouble GetDiffByOld(CurrencyType type) => shoppingManager.GetChangeValue(type);

    public override PDouble GetOldCurrency(CurrencyType type) => shoppingManager.GetOldValue(type);

    public override bool CanBuy(Price price) => shoppingManager.AvailableCurrency(price.Currency, price.Value);

    public override bool Buy(Price price, string source)
    {
        if (!CanBuy(price) || !shoppingManager.TakeCurrency(price.Currency, price.Value))
            return false;
        // what a lost battle takes back buys nothing
        if (source != "remove_lose" && analytics.OrNull is { } statistics)
            switch (price.Currency)
            {
                case CurrencyType.Soft:
                    statistics.ReportSoftSpend(source);
                    break;
                case CurrencyType.Hard:
                    statistics.ReportCrystalsSpend(source);
                    break;
                case CurrencyType.Keys:
                    statistics.ReportKeysSpend(source);
                    break;
            }
        return true;
    }

    public override bool AddCurrency(CurrencyType type, PDouble value) => shoppingManager.AddCurrency(type, value);

    /// <summary>Reckoned in decimals: a rate of 13.8 is a hair less as a float, which must not cost the player a coin.</summary>
    /// <param name="location">-1 for where the player is.</param>
    public PDouble GetSoftValueByHard(TypeOfCrystalsCoefficient type, PDouble hardValue, int location)
    {
        var rate = GetHardToSoftCoefficient(type, location);
        return Math.Max(Math.Abs(hardValue), Math.Abs(rate)) <= MostExact
            ? (double)decimal.Floor((decimal)hardValue.Value * (decimal)rate)
            : Math.Floor(hardValue * rate);
    }

    /// <param name="location">-1 for where the player is.</param>
    public PDouble GetHardValueBySoft(TypeOfCrystalsCoefficient type, PDouble softValue, int location) =>
        Math.Floor(softValue / GetHardToSoftCoefficient(type, location));

    /// <summary>Gold for a crystal.</summary>
    /// <param name="location">-1 for where the player is.</param>
    public float GetHardToSoftCoefficient(TypeOfCrystalsCoefficient type, int location)
    {
        if (type == TypeOfCrystalsCoefficient.None)
            return 1;
        if (location == -1)
            location = storylineState.LastPassedLocation;
        var rates = mainConfig.CurrencyRates;
        var rate = rates.Find(r => r.LocationIndex == location) ?? rates[0];
        return mainConfig.CrystalsToGoldCoefficients.Find(c => c.Type == type).Needed().Coefficient * rate.GoldRate;
    }
}
