namespace Vendral.GameCore.Core;

/// <summary>A text still to be looked up in the player's language, in the plural form for its count.</summary>
public readonly record struct TimedMessage
{
    public const string YearsKey = "PLURAL_YEARS";
    public const string MonthKey = "PLURAL_MONTH";
    public const string DaysKey = "PLURAL_DAYS";
    public const string HoursKey = "PLURAL_HOURS";
    public const string MinutesKey = "PLURAL_MINUTES";
    public const string SecondsKey = "PLURAL_SECONDS";
    public const string JustNowKey = "JUST_NOW";

    /// <summary>Begins the keys of the forms that follow a preposition: "for 3 days".</summary>
    const string Prefix = "FOR_";

    TimedMessage(string key, long valueCount) => (Key, ValueCount) = (key, valueCount);

    public string Key { get; }
    public long ValueCount { get; }

    public static TimedMessage BuildYearsMessage(long daysCount) => new(YearsKey, daysCount / DateUtils.DaysInYear);

    public static TimedMessage BuildMonthsMessage(long daysCount) => new(MonthKey, daysCount / DateUtils.DaysInMonth);

    public static TimedMessage BuildDaysMessage(long daysCount) => new(DaysKey, daysCount);

    public static TimedMessage BuildHoursMessage(long hourCount) => new(HoursKey, hourCount);

    public static TimedMessage BuildMinutesMessage(long minutesCount) => new(MinutesKey, minutesCount);

    public static TimedMessage BuildSecondsMessage(long secondsCount) => new(SecondsKey, secondsCount);

    public static TimedMessage BuildJustNowMessage() => new(JustNowKey, 0);

    public static TimedMessage BuildDaysMessageWithPrefix(long daysCount) => new(Prefix + DaysKey, daysCount);

    public static TimedMessage BuildHoursMessageWithPrefix(long hourCount) => new(Prefix + HoursKey, hourCount);

    public static TimedMessage BuildMinutesMessageWithPrefix(long minutesCount) =>
        new(Prefix + MinutesKey, minutesCount);

    public static TimedMessage BuildSecondsMessageWithPrefix(long secondsCount) =>
        new(Prefix + SecondsKey, secondsCount);

    public string ToDebugString() => $"{Key} {ValueCount}";
}
