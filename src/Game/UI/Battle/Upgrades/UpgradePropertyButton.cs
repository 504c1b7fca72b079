using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The price of something that has a highest level.</summary>
public sealed class UpgradePropertyButton : PriceTag
{
    readonly LocalizeKey maxKey = new();

    public void SetActive(bool canPay)
    {
        Interactable = true;
        SetAffordable(canPay);
    }

    public void SetMaxLevelState()
    {
        SetPrice(maxKey);
        SetAffordable(false);
        Interactable = false;
    }
}
