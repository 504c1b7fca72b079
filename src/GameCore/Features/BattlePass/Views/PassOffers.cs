using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>What can be bought of a pass just now: the pass, or in a season's last chance all that is in it.</summary>
public sealed class PassOffers : PassView
{
    readonly PassBuyButton purchaseButton = null!;
    readonly PassBuyButton takeAllRewardButton = null!;
    readonly PassBuyButton takeAllRewardHardButton = null!;
    readonly Node purchasedContainer = null!;
    TRZAShopItem? item;

    public event Action? Bought;

    public bool IsBusy => Array.Exists(Buttons, button => button.IsBusy);

    PassBuyButton[] Buttons => [purchaseButton, takeAllRewardButton, takeAllRewardHardButton];

    /// <inheritdoc cref="PassBuyButton.DrawAttention"/>
    public void DrawAttention(Action atLargest) =>
        Array.Find(Buttons, button => button.Node.Active)?.DrawAttention(atLargest);

    protected override void SetUp()
    {
        item = VNGC.Features.Need<BattlePassFeature>().GetShopItem(Pass.Id);
        purchaseButton.Purchase = takeAllRewardButton.Purchase = Pass.TryPurchaseBattlePass;
        if (Pass is SeasonBattlePassInstance season)
        {
            takeAllRewardHardButton.Purchase = season.TryPurchaseFullSkip;
            takeAllRewardHardButton.ShowCrystals(season.HardCurrencyCompletePrice.Value);
        }
        foreach (var button in Buttons)
            button.Bought += () => Bought?.Invoke();
    }

    protected override void UpdateViews()
    {
        var season = Pass as SeasonBattlePassInstance;
        var isLastChance = season is { IsEndTimeActivated: true, IsBattlePassStarted: true };
        // an ended one is still worth the stages that were reached
        var isWorthIt = Pass.IsBattlePassStarted || season == null && Pass.Level > 1;
        var isOnSale = item != null && !Pass.Purchased && isWorthIt;
        purchaseButton.Node.Active = isOnSale && !isLastChance;
        takeAllRewardButton.Node.Active = isOnSale && isLastChance;
        takeAllRewardHardButton.Node.Active =
            isLastChance && season is { PurchasedInPrimeTime: true, IsComplete: false };
        purchasedContainer.Active = Pass.Purchased && !takeAllRewardHardButton.Node.Active;
        purchaseButton.ShowMoney(item);
        takeAllRewardButton.ShowMoney(item);
    }
}
