/*
 * Passes clicks on to Pressed at most once per half second of real time, and once ShowPrice has
 * supplied a balance to ask, marks the price as affordable or not on every late update.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>Buys or makes a spin. It does not hear a click that follows another too closely.</summary>
public sealed class RouletteButton : Component
{
    const float ThrottleTime = .5f;

    Func<bool>? canPay;
    /// <summary>
    /// In Loop.Real time: a press at 10.0 sets 10.5, so a click at 10.4 is dropped without
    /// extending the lock, and one at 10.5 passes.
    /// </summary>
    double lockedUntil;

    public event Action? Pressed;

    public void ShowPrice(int price, Func<PDouble> balance)
    {
        Node.Need<PriceView>().Show(null, $"{price}");
        canPay = () => balance().Value >= price;
    }

    protected override void Created() => Node.Need<Button>().Clicked += ThrottleCall;

    protected override void LateUpdate()
    {
        if (canPay != null)
            Node.Need<PriceView>().SetAffordable(canPay());
    }

    void ThrottleCall()
    {
        if (Loop.Real.Now < lockedUntil)
            return;
        lockedUntil = Loop.Real.Now + ThrottleTime;
        Pressed?.Invoke();
    }
}
