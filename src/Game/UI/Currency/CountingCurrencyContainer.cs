using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// A bar that makes a show of gains: pieces fly into the counter, which counts up as they arrive. While it is set up a
/// gain waits for that show; what is spent is gone at once.
/// </summary>
public abstract class CountingCurrencyContainer : CurrencyContainerAnimationMove
{
    const float HiddenStayTime = 3.3f;

    /// <summary>Its pieces fly over all screens, since its own may close as soon as it is paid.</summary>
    readonly bool outlastsPage;
    readonly LazyInject<IRouter> router = new();

    /// <summary>From the end of <see cref="Init"/> until <see cref="Disable"/>.</summary>
    protected bool IsAllInit { get; private set; }

    protected IRouter Router => router.Value;
    protected RoutContainer Page => Node.Above<RoutContainer>().Needed();

    /// <summary>Its screen is on top, and no curtain hides it.</summary>
    protected bool IsInSight => IsAllInit && !Router.IsLoadingActive && Router.CurrentRout.Value == Page;

    DropContainer Layer => DropContainer.Of(Page.Node);

    public override void Init(CurrenciesViewConfig config, params BaseCurrencyManager[] currencyManagers)
    {
        Layer.Init();
        base.Init(config, currencyManagers);
        IsAllInit = true;
    }

    public override void SetCurrenciesTypes(params CurrencyType[] currencyTypes)
    {
        base.SetCurrenciesTypes(currencyTypes);
        CurrencyItems.ForEach(counter => counter.AddReceiver());
    }

    public override void UpdateCurrency(CurrencyType type)
    {
        if (!IsAllInit || GetDiffByCurrManager(type) < 0)
            ShowAtOnce(type);
    }

    public override void Disable()
    {
        IsAllInit = false;
        Layer.Disable();
        base.Disable();
    }

    /// <summary>Only lets pieces fly into their counter.</summary>
    public virtual void Receive(CurrencyType type, PieceFlight flight)
    {
        if (IsAllInit && FindItem(type) is { } counter)
            VNGC.Features.DropItemSystem()
                ?.DropItem(
                    MainAlertItemExtension.CreateDropItem(type, flight.From, flight.Min, flight.Max, flight.Pause),
                    counter.AddReceiver(),
                    outlastsPage ? null : Layer.Node
                );
    }

    /// <summary>What the last change of the wallet added.</summary>
    protected double GetDiffByCurrManager(CurrencyType type) => FindCurrencyManager(type)?.GetDiffByOld(type) ?? 0;

    protected void ShowAtOnce(CurrencyType type) => base.UpdateCurrency(type);

    /// <summary>A hidden currency first makes room for itself.</summary>
    /// <param name="duration">Of the wait for the pieces, and of the count after it.</param>
    protected void ShowGain(
        CurrencyType type,
        double startValue,
        double endValue,
        PieceFlight? flight,
        float duration = 1
    )
    {
        if (IsInvisible(type))
            PlayResize(Play, type, startValue, HiddenStayTime);
        else
            Play();

        void Play()
        {
            FindItem(type)?.Count(Math.Max(0, startValue), endValue, duration, delay: duration);
            if (flight != null)
                Receive(type, flight);
        }
    }
}

/// <summary>At least the least number of pieces, and below the greatest.</summary>
/// <param name="From">In virtual pixels.</param>
/// <param name="Pause">Between two pieces; without one as configured.</param>
public sealed record PieceFlight(Vector2 From, int Min, int Max, float? Pause = null);
