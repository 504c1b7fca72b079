/*
 * Turns durations into whole hours or minutes, or into a message made of a text key and a count.
 * The prefixed form picks the largest unit above zero and drops the rest, so a span of 1 day and 5
 * hours tells 1 day; zero and negative spans fall through to seconds. Its builders join the prefix
 * to the keys of the plain messages.
 */
namespace Vendral.Toolkit.Text;

/// <summary>More ways to count a duration and to tell it in words.</summary>
public static class DateExtensions
{
    /// <summary>Begins the keys of the forms that follow a preposition: "for 3 days".</summary>
    const string Prefix = "FOR_";

    extension(DateUtils)
    {
        public static int SecondsToFullHours(double seconds) => (int)(seconds / DateUtils.SecondsInHour);

        // The cast cuts towards zero: 119 gives 1, and -30 gives 0.
        public static int SecondsToFullMinutes(double seconds) => (int)(seconds / 60);

        public static TimedMessage ToTimedMessage(TimeSpan span) => DateUtils.SecondsToTimedMessage(span.TotalSeconds);

        /// <summary>For use after a preposition. It knows no months.</summary>
        public static TimedMessage SecondsToTimedMessageWithPrefix(double seconds) =>
            DateUtils.ToSpan(seconds) switch
            {
                { Days: > 0 } span => TimedMessage.BuildDaysMessageWithPrefix(span.Days),
                { Hours: > 0 } span => TimedMessage.BuildHoursMessageWithPrefix(span.Hours),
                { Minutes: > 0 } span => TimedMessage.BuildMinutesMessageWithPrefix(span.Minutes),
                var span => TimedMessage.BuildSecondsMessageWithPrefix((long)span.TotalSeconds),
            };

        // Counts the total, not the Hours part, so a span of 1 day and 2 hours gives 26.
        public static TimedMessage SecondsToHourTimedMessage(double seconds) =>
            TimedMessage.BuildHoursMessage((long)DateUtils.ToSpan(seconds).TotalHours);

        // Here too the total counts: a span of 1 minute and 30 seconds gives 90, not 30.
        public static TimedMessage SecondsToSecondsTimedMessage(double seconds) =>
            TimedMessage.BuildSecondsMessage((long)DateUtils.ToSpan(seconds).TotalSeconds);
    }

    extension(TimedMessage message)
    {
        public static TimedMessage BuildDaysMessageWithPrefix(long days) => new(Prefix + TimedMessage.DaysKey, days);

        public static TimedMessage BuildHoursMessageWithPrefix(long hours) =>
            new(Prefix + TimedMessage.HoursKey, hours);

        public static TimedMessage BuildMinutesMessageWithPrefix(long minutes) =>
            new(Prefix + TimedMessage.MinutesKey, minutes);

        public static TimedMessage BuildSecondsMessageWithPrefix(long seconds) =>
            new(Prefix + TimedMessage.SecondsKey, seconds);

        public string ToDebugString() => $"{message.Key} {message.ValueCount}";
    }
}
