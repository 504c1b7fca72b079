using Vendral.Game.Utils;

namespace Vendral.Game.UI.Shared;

/// <summary>Shows a number of seconds as a clock does.</summary>
public sealed class WordTimerController : Component
{
    readonly Label timerText = null!;

    /// <summary>"59:59", and from one hour on "01:00:00".</summary>
    public void SetTime(double time) => timerText.Text = FormatTypeString.ToTimeFormat((long)time);
}
