using Vendral.Game.Data;

namespace Vendral.Game.UI.Currency;

/// <summary>The bar of the mine, whose screen tells it what was taken.</summary>
public sealed class MineCurrencyContainer : CountingCurrencyContainer
{
    /// <summary>Where the pieces set out; without one in the middle of the screen.</summary>
    public Node? SpawnPoint { get; set; }

    /// <param name="isAds">What an advertisement doubled makes a longer and richer show.</param>
    public void UpdateCurrency(CurrencyType type, double takeValue, double startValue, bool isAds)
    {
        var from = (SpawnPoint ?? Page.Node).WorldRect.Centre;
        if (takeValue <= 1)
            ShowAtOnce(type);
        else if (isAds)
            ShowGain(type, startValue, startValue + takeValue, new(from, 10, 20), duration: 2);
        else
            ShowGain(type, startValue, startValue + takeValue, new(from, 3, 5));
    }
}
