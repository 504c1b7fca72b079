namespace Vendral.GameCore.UI.Widgets;

/// <summary>Counts down to an event's end, whose last second is that at zero, and then says that it is over.</summary>
public sealed class EventTimer : Component
{
    readonly Countdown countdown = null!;
    readonly Node ended = null!;
    Func<double>? secondsLeft;

    /// <inheritdoc cref="Countdown.Run"/>
    public void Run(Func<double> secondsLeft)
    {
        this.secondsLeft = secondsLeft;
        countdown.Run(secondsLeft);
        Update();
    }

    protected override void Update()
    {
        if (secondsLeft != null)
            (countdown.Node.Active, ended.Active) = (secondsLeft() >= 0, secondsLeft() < 0);
    }
}
