using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Players;

/// <summary>The button that saves a profile. Where that costs something it shows the price, and beside it what the player has.</summary>
public class ProfileCompleteEditSubmitControl : Component
{
    readonly Button submitButton = null!;
    readonly Node priceContainer = null!;
    readonly Label neededAmountText = null!;
    readonly Node balanceContainer = null!;
    readonly Label balance = null!;
    readonly SpritePackView[] currencyImages = [];
    readonly string regularStyle = "button.buy";

    /// <summary>While the player has too little; who clicks it then is offered more.</summary>
    readonly string shortStyle = "button.off";

    IGameAdapter? game;
    double updatePlayerCost;

    public Button SubmitButton => submitButton;

    public void Inject(IGameAdapter gameAdapter, double cost)
    {
        (game, updatePlayerCost) = (gameAdapter, cost);
        neededAmountText.Text = game.AmountToPrettyString(cost);
        foreach (var image in currencyImages)
            image.SetSpritePack(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack);
        // he may fetch crystals from the shop while the page waits
        game.OnChangeCurrency += ShowBalance;
        ShowBalance();
    }

    public void SetButtonActive(bool active) => submitButton.Interactable = active;

    public void UpdatePriceView(bool paidChanges)
    {
        priceContainer.Active = balanceContainer.Active = paidChanges && updatePlayerCost > 0;
        ShowBalance();
    }

    protected override void Destroyed() => game?.OnChangeCurrency -= ShowBalance;

    void ShowBalance()
    {
        balance.Text = game.Needed().CurrencyAmount;
        var canPay = !priceContainer.Active || game.Needed().CanSpendHardCurrency(updatePlayerCost);
        var style = canPay ? regularStyle : shortStyle;
        submitButton.Node.Need<Panel>().Style = Styles.Get(style);
        foreach (var label in submitButton.Node.Below<Label>(inactive: true))
            label.Style = Styles.Text(style);
    }
}
