using Vendral.Game.Data;

namespace Vendral.Game.UI.Currency;

/// <summary>The bar of the quests, whose rows tell it what they paid.</summary>
public sealed class QuestsCurrencyContainer : CountingCurrencyContainer
{
    /// <summary>Up to so much flies piece for piece.</summary>
    const int Countable = 5;
    const int TooManyPieces = 8;

    /// <summary>Not every gain is a row's: the pass opens over this page. A row's count still begins at its start value.</summary>
    public override void UpdateCurrency(CurrencyType type) => ShowAtOnce(type);

    public void UpdateCurrency(CurrencyType type, double takeValue, double startValue, Node spawnPoint)
    {
        var (min, max) = takeValue <= Countable ? ((int)takeValue, (int)takeValue) : (Countable, TooManyPieces);
        if (takeValue > 0)
            ShowGain(type, startValue, startValue + takeValue, new(spawnPoint.WorldRect.Centre, min, max));
        else
            ShowAtOnce(type);
    }
}
