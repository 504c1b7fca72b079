using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>Buys or makes a spin. It does not hear a click that follows another too closely.</summary>
public sealed class RouletteButton : Component
{
    const float ThrottleTime = .5f;

    readonly Label? amount;

    /// <summary>Lies behind a price that is too high.</summary>
    readonly Node? priceBackground;
    Func<bool>? canPay;
    double lockedUntil;

    public event Action? Pressed;

    public void ShowPrice(int price, Func<PDouble> balance)
    {
        amount.Needed().Text = $"{price}";
        canPay = () => balance().Value >= price;
    }

    protected override void Created() => Node.Need<Button>().Clicked += ThrottleCall;

    protected override void LateUpdate() => priceBackground?.Active = canPay?.Invoke() == false;

    void ThrottleCall()
    {
        if (Loop.Real.Now < lockedUntil)
            return;
        lockedUntil = Loop.Real.Now + ThrottleTime;
        Pressed?.Invoke();
    }
}
