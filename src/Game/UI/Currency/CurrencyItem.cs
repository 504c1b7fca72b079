using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The icon of a currency and an amount of it.</summary>
public class CurrencyItem : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Label valueText = null!;
    double? shown;

    public CurrencyType Type { get; private set; } = CurrencyType.None;

    /// <summary>It shows what the player owns, rounded down: he must never read of more than he can spend.</summary>
    public bool IsBalance { get; set; }

    /// <summary>Shown at once, also while it still counts.</summary>
    public PDouble Value
    {
        set
        {
            Tween.Stop(this);
            Show(value);
        }
    }

    public Colour TextColor
    {
        get => valueText.Colour;
        set => valueText.Colour = value;
    }

    public void Init(CurrencyView view, PDouble amount)
    {
        InitOnlyView(view);
        Value = amount;
    }

    /// <summary>Leaves the amount as it is.</summary>
    public void InitOnlyView(CurrencyView view)
    {
        Type = view.Type;
        icon.SetSprite(view.Icon);
    }

    /// <summary>Runs from one amount to another, in place of whatever it counted before.</summary>
    public Tween Count(PDouble from, PDouble to, float seconds, float delay = 0)
    {
        Value = from;
        return Tween
            .To(this, () => 0, share => Show(from + (to - from) * share), 1, seconds)
            .Delay(delay)
            .On(Loop.Real);
    }

    /// <summary>Whole, with halves to the even neighbour.</summary>
    protected virtual string Write(PDouble amount) => AmountUtils.ToPrettyString(Math.Round(amount));

    protected override void Created() => LocalizationFeature.OnLocalizeEvent += WriteAnew;

    protected override void Destroyed() => LocalizationFeature.OnLocalizeEvent -= WriteAnew;

    void Show(double amount)
    {
        shown = amount;
        valueText.Text = Write(IsBalance ? AmountUtils.RoundDown(amount) : amount);
    }

    /// <summary>Languages write large numbers apart.</summary>
    void WriteAnew()
    {
        if (shown is { } amount)
            Show(amount);
    }
}

/// <summary>Writes large amounts without fractions: 12K.</summary>
public sealed class CurrencyShortItem : CurrencyItem
{
    protected override string Write(PDouble amount) => AmountUtils.ToPrettyString(amount, format: "{0:0}{1}");
}
