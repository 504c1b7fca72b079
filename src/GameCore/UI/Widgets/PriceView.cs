using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Draws a price on its button, and whether the player can pay it. It knows no wallet.</summary>
public sealed class PriceView : Component, ISpends
{
    readonly AddressableSpriteView? icon;
    readonly Label valueText = null!;

    /// <summary>The price's style while it is too high.</summary>
    readonly string shortStyle = "button.short";
    (Style? Button, TextStyle Text)? usual;

    /// <param name="currency">Without one the text stands alone, as a price in real money does.</param>
    public void Show(AddressableSprite? currency, string text)
    {
        SetIcon(currency);
        valueText.Node.Get<LocalizationController>()?.Remove();
        valueText.Text = text;
    }

    /// <summary>A word such as "Free" in place of a number.</summary>
    public void ShowKey(string key)
    {
        SetIcon(null);
        valueText.Localize(key);
    }

    /// <summary>Only the look changes: whoever owns the button answers a tap on a price that is too high.</summary>
    public void SetAffordable(bool canPay)
    {
        var panel = Node.Need<Panel>();
        usual ??= (panel.Style, valueText.Style);
        var grey = (Styles.Get("button.off"), Styles.Text(icon?.Node.Active == false ? "button.off" : shortStyle));
        (panel.Style, valueText.Style) = canPay ? usual.Value : grey;
    }

    void SetIcon(AddressableSprite? currency)
    {
        icon?.Node.Active = currency != null;
        icon?.SetSprite(currency);
    }
}
