namespace Vendral.GameCore.Core;

/// <summary>Unix time, days in UTC, and durations as texts. Durations count in whole milliseconds.</summary>
public static class DateUtils
{
    public const int SecondsInHour = 3600;
    public const int SecondsInDay = 86400;
    public const int SecondsInWeek = 604800;
    public const int DaysInWeek = 7;
    public const int DaysInMonth = 30;
    public const int DaysInYear = 365;

    public static readonly DateTime Epoch = DateTime.UnixEpoch;

    public static long UnixTimestamp(DateTime utc) => (utc - Epoch).Ticks / TimeSpan.TicksPerSecond;

    /// <summary>What lies beyond the calendar is its first or its last second: clocks can be set to that.</summary>
    public static DateTime FromUnixTimestamp(long timestamp) =>
        Epoch.AddTicks(
            Math.Clamp(timestamp, UnixTimestamp(DateTime.MinValue), UnixTimestamp(DateTime.MaxValue))
                * TimeSpan.TicksPerSecond
        );

    /// <summary>So many seconds later, but not beyond the calendar's end.</summary>
    public static DateTime Later(this DateTime time, double seconds) =>
        ToSpan(seconds) is var wait && wait < DateTime.MaxValue - time ? time + wait : DateTime.MaxValue;

    /// <summary>As the player's clock shows it. A server may name any number: an absurd one is a far day.</summary>
    public static DateTime LocalTime(long timestamp) =>
        TimeZoneInfo
            .ConvertTime(
                DateTimeOffset.FromUnixTimeSeconds(Math.Clamp(timestamp, 0, uint.MaxValue)),
                Device.Clock.LocalTimeZone
            )
            .DateTime;

    public static long GetDayStartTimestamp(long timestamp) => UnixTimestamp(FromUnixTimestamp(timestamp).Date);

    /// <summary>The start of the day that lies so many days after the timestamp's own.</summary>
    public static long AddDays(long timestamp, int offset) =>
        GetDayStartTimestamp(timestamp) + (long)offset * SecondsInDay;

    public static int GetDaysCount(long first, long next) => (int)((next - first) / SecondsInDay);

    public static int SecondsToFullDays(double seconds) => (int)(seconds / SecondsInDay);

    public static string SecondsToHHMMSS(double seconds) => SecondsToHHMMSS(ToSpan(seconds));

    public static string SecondsToHHMMSS(TimeSpan span) => $"{(long)span.TotalHours:D2}:{SecondsToMMSS(span)}";

    public static string SecondsToHHMM(double seconds) => SecondsToHHMM(ToSpan(seconds));

    public static string SecondsToHHMM(TimeSpan span) => $"{(long)span.TotalHours:D2}:{span.Minutes:D2}";

    /// <summary>Whole hours are dropped.</summary>
    public static string SecondsToMMSS(double seconds) => SecondsToMMSS(ToSpan(seconds));

    public static string SecondsToMMSS(TimeSpan span) => $"{span.Minutes:D2}:{span.Seconds:D2}";

    public static string BuildHHMMSS(double seconds) => SecondsToHHMMSS(Math.Max(0, seconds));

    public static string BuildMMSS(double seconds) => SecondsToMMSS(Math.Max(0, seconds));

    /// <summary>"1{0} 02:03:04" from one day on: format it again with the word for days.</summary>
    public static string BuildDDHHMMSSWithDaysPlaceholderFlexible(double seconds) =>
        ToSpan(seconds) is { Days: > 0 } span
            ? $"{span.Days}{{0}} {span.Hours:00}:{SecondsToMMSS(span)}"
            : SecondsToHHMMSS(seconds);

    /// <summary>"1{0} 02{1}" from one day on: format it again with the words for days and hours.</summary>
    public static string BuildDDHHWithPlaceholderFlexible(double seconds) =>
        ToSpan(seconds) is { Days: > 0 } span ? $"{span.Days}{{0}} {span.Hours:00}{{1}}" : SecondsToHHMMSS(seconds);

    /// <summary>About how long it is, in the largest fitting unit.</summary>
    public static TimedMessage SecondsToTimedMessage(double seconds, bool withSeconds = false) =>
        ToSpan(seconds) switch
        {
            { Days: > DaysInYear } span => TimedMessage.BuildYearsMessage(span.Days),
            { Days: > DaysInMonth } span => TimedMessage.BuildMonthsMessage(span.Days),
            { Days: > 0 } span => TimedMessage.BuildDaysMessage(span.Days),
            { Hours: > 0 } span => TimedMessage.BuildHoursMessage(span.Hours),
            { Minutes: > 0 } span => TimedMessage.BuildMinutesMessage(span.Minutes),
            var span when withSeconds => TimedMessage.BuildSecondsMessage((long)span.TotalSeconds),
            _ => TimedMessage.BuildJustNowMessage(),
        };

    /// <summary>Dates come from servers, too: what is longer than a span can be is the longest one.</summary>
    public static TimeSpan ToSpan(double seconds)
    {
        const double Longest = 9e14;
        var milliseconds = Math.Round(seconds * 1000, MidpointRounding.AwayFromZero);
        return TimeSpan.FromMilliseconds((long)Math.Clamp(milliseconds, -Longest, Longest));
    }
}
