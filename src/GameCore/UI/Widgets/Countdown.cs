using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.UI.Widgets;

public enum CountdownForm
{
    /// <summary>"59:59", from one hour on "26:03:04", and from three days on "3d 02h".</summary>
    Clock,

    /// <summary>"2d 00:00:00", and on the last day "00:59:59".</summary>
    DaysAndClock,

    /// <summary>"1d 02:03:04" or "2d", on the last day "02:03:04", in the last hour "59:59".</summary>
    ShortestClock,

    /// <summary>"1d 02h", and on the last day "02:03:04".</summary>
    DaysAndHours,

    /// <summary>As <see cref="Clock"/>, but still "00:01:15".</summary>
    Hours,
}

/// <summary>Shows the time that is left of something. It keeps no time itself, so it is right by any clock.</summary>
public sealed class Countdown : Component
{
    const long LongestClock = 3 * DateUtils.SecondsInDay;

    readonly Label timeText = null!;

    /// <summary>A text round the time, such as "Ends in {0}".</summary>
    readonly string? phrase;
    Func<double>? secondsLeft;
    long shown;

    /// <summary>Once for each start. A handler may start it anew.</summary>
    public event Action? Ended;

    public CountdownForm Form { get; set; }

    /// <summary>In place of what it showed before. What is over already ends within the call.</summary>
    /// <param name="secondsLeft">Asked in every frame in which the countdown is active.</param>
    public void Run(Func<double> secondsLeft)
    {
        (this.secondsLeft, shown) = (secondsLeft, -1);
        Update();
    }

    /// <summary>It stands still, and does not end.</summary>
    public void Stop() => secondsLeft = null;

    protected override void Update()
    {
        if (secondsLeft == null)
            return;
        var seconds = (long)Math.Ceiling(Math.Max(0, secondsLeft()));
        if (seconds == shown)
            return;
        shown = seconds;
        if (phrase == null)
            timeText.Text = Write(seconds);
        else
            timeText.Localize(phrase, data: Write(seconds));
        if (seconds > 0)
            return;
        Stop();
        Ended?.Invoke();
    }

    string Write(long seconds) =>
        Form switch
        {
            CountdownForm.ShortestClock when seconds > 0 && seconds % DateUtils.SecondsInDay == 0 => WithUnits(
                $"{seconds / DateUtils.SecondsInDay}{{0}}"
            ),
            CountdownForm.DaysAndClock => WithUnits(DateUtils.BuildDDHHMMSSWithDaysPlaceholderFlexible(seconds)),
            CountdownForm.ShortestClock when seconds > DateUtils.SecondsInDay => WithUnits(
                DateUtils.BuildDDHHMMSSWithDaysPlaceholderFlexible(seconds)
            ),
            // nobody counts the hours of a month
            CountdownForm.Clock or CountdownForm.Hours when seconds >= LongestClock => WithUnits(
                DateUtils.BuildDDHHWithPlaceholderFlexible(seconds)
            ),
            CountdownForm.DaysAndHours => WithUnits(DateUtils.BuildDDHHWithPlaceholderFlexible(seconds)),
            CountdownForm.Hours => DateUtils.BuildHHMMSS(seconds),
            _ => seconds < DateUtils.SecondsInHour
                ? DateUtils.SecondsToMMSS(seconds)
                : DateUtils.SecondsToHHMMSS(seconds),
        };

    static string WithUnits(string time) =>
        string.Format(time, VNGC.Localization.Get("VNGC_DAY_SHORT"), VNGC.Localization.Get("HOURS_SHORT"));
}
