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

    public static DateTime FromUnixTimestamp(long timestamp) => Epoch.AddTicks(timestamp * TimeSpan.TicksPerSecond);

    public static long GetDayStartTimestamp(long timestamp) => UnixTimestamp(FromUnixTimestamp(timestamp).Date);

    /// <summary>The start of the day that lies so many days after the timestamp's own.</summary>
    public static long AddDays(long timestamp, int offset) =>
        GetDayStartTimestamp(timestamp) + (long)offset * SecondsInDay;

    public static int GetDaysCount(long first, long next) => (int)((next - first) / SecondsInDay);

    public static int SecondsToFullHours(double seconds) => (int)(seconds / SecondsInHour);

    public static int SecondsToFullMinutes(double seconds) => (int)(seconds / 60);

    public static int SecondsToFullDays(double seconds) => (int)(seconds / SecondsInDay);

    public static string SecondsToHHMMSS(double seconds) => SecondsToHHMMSS(Span(seconds));

    public static string SecondsToHHMMSS(TimeSpan span) => $"{(long)span.TotalHours:D2}:{SecondsToMMSS(span)}";

    public static string SecondsToHHMM(double seconds) => SecondsToHHMM(Span(seconds));

    public static string SecondsToHHMM(TimeSpan span) => $"{(long)span.TotalHours:D2}:{span.Minutes:D2}";

    /// <summary>Whole hours are dropped.</summary>
    public static string SecondsToMMSS(double seconds) => SecondsToMMSS(Span(seconds));

    public static string SecondsToMMSS(TimeSpan span) => $"{span.Minutes:D2}:{span.Seconds:D2}";

    public static string BuildHHMMSS(double seconds) => SecondsToHHMMSS(Math.Max(0, seconds));

    public static string BuildMMSS(double seconds) => SecondsToMMSS(Math.Max(0, seconds));

    /// <summary>"1{0} 02:03:04" from one day on: format it again with the word for days.</summary>
    public static string BuildDDHHMMSSWithDaysPlaceholderFlexible(double seconds) =>
        Span(seconds) is { Days: > 0 } span
            ? $"{span.Days}{{0}} {span.Hours:00}:{SecondsToMMSS(span)}"
            : SecondsToHHMMSS(seconds);

    /// <summary>"1{0} 02{1}" from one day on: format it again with the words for days and hours.</summary>
    public static string BuildDDHHWithPlaceholderFlexible(double seconds) =>
        Span(seconds) is { Days: > 0 } span ? $"{span.Days}{{0}} {span.Hours:00}{{1}}" : SecondsToHHMMSS(seconds);

    /// <summary>About how long it is, in the largest fitting unit.</summary>
    public static TimedMessage ToTimedMessage(TimeSpan span, bool withSeconds = false) =>
        span switch
        {
            { Days: > DaysInYear } => new("PLURAL_YEARS", span.Days / DaysInYear),
            { Days: > DaysInMonth } => new("PLURAL_MONTH", span.Days / DaysInMonth),
            { Days: > 0 } => new("PLURAL_DAYS", span.Days),
            { Hours: > 0 } => new("PLURAL_HOURS", span.Hours),
            { Minutes: > 0 } => new("PLURAL_MINUTES", span.Minutes),
            _ when withSeconds => new("PLURAL_SECONDS", (long)span.TotalSeconds),
            _ => new("JUST_NOW", 0),
        };

    public static TimedMessage SecondsToTimedMessage(double seconds, bool withSeconds = false) =>
        ToTimedMessage(Span(seconds), withSeconds);

    /// <summary>For use after a preposition: "for 3 days".</summary>
    public static TimedMessage SecondsToTimedMessageWithPrefix(double seconds) =>
        Span(seconds) switch
        {
            { Days: > 0 } span => new("FOR_PLURAL_DAYS", span.Days),
            { Hours: > 0 } span => new("FOR_PLURAL_HOURS", span.Hours),
            { Minutes: > 0 } span => new("FOR_PLURAL_MINUTES", span.Minutes),
            var span => new("FOR_PLURAL_SECONDS", (long)span.TotalSeconds),
        };

    public static TimedMessage SecondsToHourTimedMessage(double seconds) =>
        new("PLURAL_HOURS", (long)Span(seconds).TotalHours);

    public static TimedMessage SecondsToSecondsTimedMessage(double seconds) =>
        new("PLURAL_SECONDS", (long)Span(seconds).TotalSeconds);

    static TimeSpan Span(double seconds) =>
        TimeSpan.FromMilliseconds((long)Math.Round(seconds * 1000, MidpointRounding.AwayFromZero));
}

/// <summary>A text still to be looked up in the player's language, in the plural form for its count.</summary>
public readonly record struct TimedMessage(string Key, long ValueCount);
