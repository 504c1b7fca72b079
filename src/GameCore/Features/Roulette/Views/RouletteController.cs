using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The wheel with its buttons. One buys a spin; another, or a fling of the strip, makes it.</summary>
public sealed class RouletteController : Component
{
    const float ClackAngle = 22;
    const float ClackTime = .16f;

    /// <summary>In seconds; at full speed the cells pass faster than an ear likes.</summary>
    const float ShortestClack = .06f;

    /// <summary>A prize that cannot be won again is seen for so long before its alternative takes the cell.</summary>
    const float AlternativeDelay = .5f;

    readonly RouletteInfiniteController strip = null!;
    readonly Node pointer = null!;
    readonly Node activePointer = null!;
    readonly RouletteTutorialController tutorialPointer = null!;
    readonly RouletteButton tutorialSpin = null!;
    readonly RouletteButton ticketsSpin = null!;
    readonly RouletteButton crystalsSpin = null!;
    readonly RouletteButton manualSpin = null!;
    readonly Button descriptionButton = null!;
    readonly Node endedText = null!;
    RouletteFeature roulette = null!;
    bool isSpinning;
    bool isTutorial;
    double lastClack;

    /// <summary>Before the reward is granted.</summary>
    public event Action? StartSpin;
    public event Action? EndSpin;

    bool IsReadyToSpin => !isSpinning && roulette.IsActive && roulette.CheckBoughtSpin();

    public void Inject(RouletteFeature roulette)
    {
        (this.roulette, isTutorial) = (roulette, roulette.IsTutorialDue);
        var season = roulette.CurrentElementConfig.Needed();
        strip.Inject(roulette);
        strip.CellPassed += Clack;
        strip.Flung += direction => Spin(direction).Forget();
        ticketsSpin.ShowPrice(season.TicketRollPrice, roulette.Adapter.GetTickets);
        crystalsSpin.ShowPrice(season.HardRollPrice, roulette.Adapter.GetHardCurrency);
        tutorialSpin.Pressed += () => Buy(RouletteRewardSource.Tutorial, tutorialSpin).Forget();
        ticketsSpin.Pressed += () => Buy(RouletteRewardSource.Tickets, ticketsSpin).Forget();
        crystalsSpin.Pressed += () => Buy(RouletteRewardSource.Crystals, crystalsSpin).Forget();
        manualSpin.Pressed += () => Spin(RouletteInfiniteController.Forward).Forget();
        descriptionButton.Clicked += () => VNGC.Features.Alerts().AddAlert(new RouletteChancesRewardsAlert(roulette));
        UpdateView();
    }

    protected override void LateUpdate()
    {
        if (roulette != null)
            UpdateView();
    }

    void UpdateView()
    {
        var isOnSale = !isSpinning && roulette.IsActive && !roulette.CheckBoughtSpin();
        tutorialSpin.Node.Active = isOnSale && isTutorial;
        ticketsSpin.Node.Active = isOnSale && !isTutorial;
        crystalsSpin.Node.Active = isOnSale && !isTutorial && !roulette.Config.OnlyByTickets;
        manualSpin.Node.Active = strip.CanBeFlung = IsReadyToSpin;
        activePointer.Active = IsReadyToSpin || isSpinning;
        tutorialPointer.IsShown = isTutorial && !isSpinning && roulette.IsActive;
        endedText.Active = !isSpinning && !roulette.IsActive;
    }

    async Task Buy(RouletteRewardSource source, RouletteButton button)
    {
        _ = strip.Centre();
        if (await roulette.BuySpin(source) is { Success: false } && !Gone)
            _ = button.Node.Punch(5, .35f).On(Loop.Real);
    }

    async Task Spin(int direction)
    {
        if (!IsReadyToSpin)
            return;
        (isSpinning, isTutorial) = (true, false);
        using var secret = roulette.Adapter.KeepRewardsSecret();
        strip.UpdateCells();
        StartSpin?.Invoke();
        try
        {
            if (roulette.Spin() is not { } item)
                return;
            var cell = await strip.SpinTo(item, direction);
            cell.Celebrate();
            cell.Fly();
            _ = Tween.Later(this, AlternativeDelay, strip.UpdateCells).On(Loop.Real);
        }
        finally
        {
            isSpinning = false;
            if (!Gone)
                EndSpin?.Invoke();
        }
    }

    void Clack(int direction)
    {
        if (Loop.Real.Now - lastClack < ShortestClack)
            return;
        lastClack = Loop.Real.Now;
        roulette.Adapter.PlayClack();
        Tween.Stop(pointer);
        pointer.Angle = -direction * ClackAngle;
        pointer.Turn(0, ClackTime).Ease(Ease.OutBack).On(Loop.Real);
    }
}
