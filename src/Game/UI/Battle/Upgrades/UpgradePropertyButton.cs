using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The price of something that has a highest level.</summary>
public sealed class UpgradePropertyButton : PriceTag
{
    readonly LocalizeKey maxKey = new();
    readonly LocalizeKey levelsKey = new();
    readonly Label? levelsToUpgradeText;

    /// <summary>Says how many levels the price is for.</summary>
    public void SetLevel(int levelsToUpgrade) =>
        levelsToUpgradeText.Needed().Text = $"+{VNGC.Localization.Get(levelsKey, levelsToUpgrade)}";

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
