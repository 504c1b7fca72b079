using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Makes one purchase at a time, for money or crystals, and shows on itself how it went.</summary>
public sealed class PassBuyButton : Component
{
    const float SuccessTime = 1;

    readonly AddressableSpriteView currencyImage = null!;
    readonly Label valueText = null!;
    readonly PurchaseFlow flow;
    Tween? attention;
    Tween? success;

    public PassBuyButton() => flow = new(ShowLoading);

    /// <summary>A moment after the success, so that the player has seen it.</summary>
    public event Action? Bought;

    public Func<Task<AsyncResult>>? Purchase { get; set; }
    public bool IsBusy => flow.IsLoading || success is { Running: true };

    StateButtonLoaderAnimator Loader => Node.Need<StateButtonLoaderAnimator>();

    public void ShowMoney(PurchaseTRZAItem? item)
    {
        (currencyImage.Node.Active, valueText.Text) = (false, item?.LocalizedPrice ?? "");
        Node.Need<MoneyPrice>().Item = item;
    }

    public void ShowCrystals(long price)
    {
        currencyImage.SetSprite(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack.SmallIcon);
        valueText.Text = AmountUtils.ToPrettyString(price);
    }

    /// <summary>Swells and shakes.</summary>
    public void DrawAttention(Action atLargest)
    {
        if (attention is { Running: true })
            return;
        attention = new Sequence(this)
            .Then(Node.Grow(1.3f, .2f))
            .Then(atLargest)
            .Then(Node.Grow(.9f, .4f))
            .Then(Node.Grow(1, .2f))
            .On(Loop.Real);
        new Sequence(this)
            .Then(Node.Turn(5, .1f))
            .Then(Node.Turn(-5, .2f))
            .Then(Node.Turn(0, .1f))
            .Loop(2)
            .On(Loop.Real);
    }

    protected override void Created() => Node.Need<Button>().Clicked += () => Buy().Forget();

    async Task Buy()
    {
        if (IsBusy || Loader.LoadingStarted)
            return;
        var result = await flow.Run(Purchase.Needed());
        if (Gone)
            return;
        Loader.StopLoadingAnimation(result.Success).Forget();
        if (result.Success)
            success = Tween.Later(this, SuccessTime, () => Bought?.Invoke()).On(Loop.Real);
    }

    void ShowLoading(bool isLoading)
    {
        if (isLoading)
            Loader.StartLoadingAnimation().Forget();
    }
}
