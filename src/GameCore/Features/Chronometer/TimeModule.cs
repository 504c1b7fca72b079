using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Chronometer;

/// <summary>The readings of <see cref="ChronometerFeature"/> for code that has no features at hand.</summary>
public static class TimeModule
{
    /// <summary>By which the clocks of the game and a server may differ, in seconds.</summary>
    internal const long ClockSlack = 60;

    static ChronometerFeature? Clock => VNGC.Features.Chronometer();

    /// <inheritdoc cref="ChronometerFeature.TotalTime"/>
    public static long TotalTime => Clock?.TotalTime ?? 0;

    /// <inheritdoc cref="ChronometerFeature.ActualTime"/>
    public static long ActualTime => Clock?.ActualTime ?? DateUtils.UnixTimestamp(Device.Clock.GetUtcNow().UtcDateTime);

    /// <summary>
    /// Seconds until a saved moment that blocks something; below 0 when it is past. One that lies further ahead than it can
    /// was written while the clock was wrong, and counts as past, too.
    /// </summary>
    /// <param name="moment">In unix seconds.</param>
    /// <param name="longest">The most seconds that it can lie ahead.</param>
    public static long TimeTill(long moment, long longest)
    {
        var left = moment - ActualTime;
        return left <= longest + ClockSlack ? left : -1;
    }

    /// <inheritdoc cref="ChronometerFeature.IsValid"/>
    public static bool IsValid => Clock?.IsValid ?? false;

    /// <inheritdoc cref="ChronometerFeature.IsOffline"/>
    public static bool IsOffline => Clock?.IsOffline ?? false;
}
