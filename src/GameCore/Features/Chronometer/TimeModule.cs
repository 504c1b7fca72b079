using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Chronometer;

/// <summary>The readings of <see cref="ChronometerFeature"/> for code that has no features at hand.</summary>
public static class TimeModule
{
    static ChronometerFeature? Clock => VNGC.Features.Chronometer();

    /// <inheritdoc cref="ChronometerFeature.TotalTime"/>
    public static long TotalTime => Clock?.TotalTime ?? 0;

    /// <inheritdoc cref="ChronometerFeature.ActualTime"/>
    public static long ActualTime => Clock?.ActualTime ?? DateUtils.UnixTimestamp(Device.Clock.GetUtcNow().UtcDateTime);

    /// <inheritdoc cref="ChronometerFeature.IsValid"/>
    public static bool IsValid => Clock?.IsValid ?? false;

    /// <inheritdoc cref="ChronometerFeature.IsOffline"/>
    public static bool IsOffline => Clock?.IsOffline ?? false;
}
