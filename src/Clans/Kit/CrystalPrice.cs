using Vendral.Clans.Core;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>Has a button show whether the player has the crystals that it asks for. Who clicks it without is offered some.</summary>
public sealed class CrystalPrice : Component
{
    double price;
    bool? shown;

    public static void Show(PriceView button, double price)
    {
        button.Show(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack.SmallIcon, $"{price}");
        (button.Node.Get<CrystalPrice>() ?? button.Node.Add<CrystalPrice>()).price = price;
    }

    protected override void Update()
    {
        var canPay = ClanCore.Current.Game.CanSpendHardCurrency(price);
        if (canPay == shown)
            return;
        shown = canPay;
        Node.Need<PriceView>().SetAffordable(canPay);
    }
}
