using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Wallet;

/// <summary>An amount of one currency. Whoever computes it anew makes a new one.</summary>
public sealed class Price(CurrencyType currency, PDouble value)
{
    public CurrencyType Currency { get; set; } = currency;
    public PDouble Value { get; set; } = value;
}
