/*
 * Pairs a text key with a count for one unit of time: years and months are divided out of a number
 * of days, while days, hours, minutes and seconds are taken as they come.
 */
namespace Vendral.GameCore.Core;

/// <summary>A text still to be looked up in the player's language, in the plural form for its count.</summary>
public readonly record struct TimedMessage(string Key, long ValueCount)
{
    public const string YearsKey = "PLURAL_YEARS";
    public const string MonthKey = "PLURAL_MONTH";
    public const string DaysKey = "PLURAL_DAYS";
    public const string HoursKey = "PLURAL_HOURS";
    public const string MinutesKey = "PLURAL_MINUTES";
    public const string SecondsKey = "PLURAL_SECONDS";
    public const string JustNowKey = "JUST_NOW";

    /// <summary>
    /// Whole division drops the remainder: one day short of two years gives 1, and fewer days than
    /// DaysInYear give 0, so the caller has to choose a fitting unit first.
    /// </summary>
    public static TimedMessage BuildYearsMessage(long daysCount) => new(YearsKey, daysCount / DateUtils.DaysInYear);

    public static TimedMessage BuildMonthsMessage(long daysCount) => new(MonthKey, daysCount / DateUtils.DaysInMonth);

    public static TimedMessage BuildDaysMessage(long daysCount) => new(DaysKey, daysCount);

    public static TimedMessage BuildHoursMessage(long hourCount) => new(HoursKey, hourCount);

    public static TimedMessage BuildMinutesMessage(long minutesCount) => new(MinutesKey, minutesCount);

    public static TimedMessage BuildSecondsMessage(long secondsCount) => new(SecondsKey, secondsCount);

    public static TimedMessage BuildJustNowMessage() => new(JustNowKey, 0);
}
