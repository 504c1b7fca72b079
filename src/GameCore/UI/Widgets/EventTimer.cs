namespace Vendral.GameCore.UI.Widgets;

/// <summary>Counts down to an event's end, and then says that it is over.</summary>
public sealed class EventTimer : Component
{
    readonly Countdown countdown = null!;
    readonly Node ended = null!;

    /// <inheritdoc cref="Countdown.Run"/>
    public void Run(Func<double> secondsLeft)
    {
        (countdown.Node.Active, ended.Active) = (true, false);
        countdown.Run(secondsLeft);
    }

    protected override void Created() => countdown.Ended += () => (countdown.Node.Active, ended.Active) = (false, true);
}
