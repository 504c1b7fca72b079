using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.Game.UI.Currency;

/// <summary>A handful of one currency on its way to a counter of the menus.</summary>
public sealed class MainAlertItem(CurrencyType rewardType, Sprite? icon, Vector2 globalPos, int min, int max)
    : DropItemData(DropSystemTags.Of(rewardType), icon, globalPos, min, max);

/// <summary>The counter of one currency. The game's pieces find it by their tag, the framework's by their kind.</summary>
public sealed class CurrencyReceiver : DropItemReceiver
{
    CurrencyType currency;

    public CurrencyReceiver() => OnItemDelivered += Clink;

    public CurrencyType Currency
    {
        get => currency;
        set => (currency, DropTag) = (value, MainAlertItemExtension.Flies(value) ? DropSystemTags.Of(value) : "");
    }

    public override bool TypeEquals(DropItemData itemData) =>
        itemData is CoreDropItemData item ? item.Kind == $"{currency}" : base.TypeEquals(itemData);

    void Clink() => Feedback.Play(SfxKeys.Of(currency));
}

public static class MainAlertItemExtension
{
    const float PieceSize = 22;

    public static bool Flies(CurrencyType type) =>
        type is CurrencyType.Soft or CurrencyType.Hard or CurrencyType.Soft2 or CurrencyType.Keys;

    /// <summary>At least the least number of pieces, and below the greatest. Null for a currency that does not fly.</summary>
    /// <param name="from">In virtual pixels.</param>
    /// <param name="pause">Between two pieces; without one as configured.</param>
    public static MainAlertItem? CreateDropItem(CurrencyType type, Vector2 from, int min, int max, float? pause = null)
    {
        if (!Flies(type))
            return null;
        var icon = UiConfig.Current.CurrenciesConfig.GetCurrencyView(type).Needed().Icon.Load();
        return new(type, icon, from, min, max) { Size = new(PieceSize), PauseBetweenItems = pause };
    }

    /// <summary>Makes a counter the place to which its currency flies, also after it was given another one.</summary>
    public static CurrencyReceiver AddReceiver(this CurrencyItem counter)
    {
        if (counter.Node.Get<CurrencyReceiver>() is not { } receiver)
        {
            receiver = counter.Node.Add<CurrencyReceiver>();
            counter.Node.Add<DropReceiveScaleFx>();
        }
        receiver.Currency = counter.Type;
        return receiver;
    }
}
