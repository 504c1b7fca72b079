using Vendral.Game.Utils;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Labs;

/// <summary>Writes the times of the laboratory, with whole days in front.</summary>
public static class LabTimes
{
    /// <summary>How long a level takes, by the largest unit only: "1d 4 h".</summary>
    public static string Whole(long seconds) =>
        WithDays(
            seconds,
            TimeSpan.FromSeconds(seconds) switch
            {
                { Hours: > 0 and var hours } => Unit(hours, "HUB_WORKSHOP_LAB_HOURS"),
                { Minutes: > 0 and var minutes } => Unit(minutes, "HUB_WORKSHOP_LAB_MINUTES"),
                { Seconds: > 0 and var rest } => Unit(rest, "HUB_WORKSHOP_LAB_SECONDS"),
                _ => "",
            }
        );

    /// <summary>What is left, as a clock: "1d 04:00:05".</summary>
    public static string Remaining(long seconds) =>
        WithDays(
            seconds,
            seconds % DateUtils.SecondsInDay is > 0 and var rest ? FormatTypeString.ToTimeFormat(rest) : ""
        );

    static string Unit(int count, string key) => $"{count} {VNGC.Localization.Get(key)}";

    static string WithDays(long seconds, string rest) =>
        seconds < DateUtils.SecondsInDay
            ? rest
            : $"{seconds / DateUtils.SecondsInDay}{VNGC.Localization.Get("VNGC_DAY_SHORT")} {rest}".TrimEnd();
}
