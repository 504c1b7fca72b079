using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.Game.UI.Chests;

/// <summary>The player's currencies as they were before the chests, until their coins are seen to arrive.</summary>
public sealed class ChestPurse : CurrencyContainer
{
    const int FewestPieces = 5;
    const int MostPieces = 10;
    const float PauseBetweenPieces = .03f;

    /// <summary>When the first piece arrives, and how long they keep coming.</summary>
    const float ArrivalTime = 1.2f;
    const float CountTime = .5f;

    Dictionary<CurrencyType, double> gains = [];

    /// <summary>What the chests held, all together.</summary>
    public IEnumerable<CurrencyType> Gained => gains.Keys.Where(type => type != CurrencyType.None);

    public void Init(IEnumerable<ChestPrize> prizes)
    {
        gains = prizes.AggregateBy(p => p.Currency, 0d, (sum, p) => sum + p.Amount).ToDictionary();
        var views = UiConfig.Current.CurrenciesConfig;
        Init(views, DI.Need<MetaCurrencyManager>());
        foreach (var type in CurrencyTypes)
            FindItem(type).Needed().Value = Before(type);
    }

    /// <param name="from">In virtual pixels.</param>
    public void Receive(CurrencyType type, Vector2 from)
    {
        if (FindItem(type) is not { } counter)
            return;
        var pieces = MainAlertItemExtension.CreateDropItem(
            type,
            from,
            FewestPieces,
            MostPieces + 1,
            PauseBetweenPieces
        );
        VNGC.Features.DropItemSystem()?.DropItem(pieces, counter.AddReceiver());
        counter.Count(Before(type), GetCurrency(type), CountTime, ArrivalTime);
    }

    double Before(CurrencyType type) => GetCurrency(type) - gains.GetValueOrDefault(type);
}
