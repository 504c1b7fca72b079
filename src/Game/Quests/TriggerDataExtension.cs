/*
 * Turns the loosely typed entries of TriggerData.TriggerValue into one typed value or tuple for
 * each phase. ConvertArrayTo hands the matching ConvertToTuple to Phases, which makes each entry a
 * list; the tuple method checks the count and passes the values to ConvertItem. Too few values
 * throw, while a value that does not convert becomes the default of its type.
 */
using System.Globalization;
using Vendral.Game.Data;

namespace Vendral.Game.Quests;

/// <summary>Reads the values of each phase of a trigger as the types that it counts in.</summary>
public static class TriggerDataExtension
{
    public static List<T?>? ConvertArrayTo<T>(this TriggerData? data) => Phases(data, ConvertToTuple<T>);

    public static List<(T1?, T2?)>? ConvertArrayTo<T1, T2>(this TriggerData? data) =>
        Phases(data, ConvertToTuple<T1, T2>);

    public static List<(T1?, T2?, T3?)>? ConvertArrayTo<T1, T2, T3>(this TriggerData? data) =>
        Phases(data, ConvertToTuple<T1, T2, T3>);

    public static T? ConvertToTuple<T>(IReadOnlyList<object?> values) =>
        values.Count == 1
            ? ConvertItem<T>(values[0])
            : throw new ArgumentException($"One value belongs here, not {values.Count}.");

    public static (T1?, T2?) ConvertToTuple<T1, T2>(IReadOnlyList<object?> values)
    {
        // Values beyond the second are ignored, whereas the version for one type throws unless
        // there is exactly one.
        Need(2, values);
        return (ConvertItem<T1>(values[0]), ConvertItem<T2>(values[1]));
    }

    public static (T1?, T2?, T3?) ConvertToTuple<T1, T2, T3>(IReadOnlyList<object?> values)
    {
        Need(3, values);
        return (ConvertItem<T1>(values[0]), ConvertItem<T2>(values[1]), ConvertItem<T3>(values[2]));
    }

    /// <summary>What cannot be converted is 0 or no text. Halves go to the even number.</summary>
    public static T? ConvertItem<T>(object? item)
    {
        if (item is T same)
            return same;
        try
        {
            // For an int, the text 12 becomes 12, while 1.5 throws a FormatException and ends as
            // 0. Null is not IConvertible and gives the default at once.
            return item is IConvertible
                ? (T)Convert.ChangeType(item, typeof(T), CultureInfo.InvariantCulture)
                : default;
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            return default;
        }
    }

    /// <summary>
    /// No data or no TriggerValue gives null, not an empty list. A double[] is no object[], so its
    /// numbers are boxed one by one; an entry that is neither becomes a list of one.
    /// </summary>
    static List<T>? Phases<T>(TriggerData? data, Func<IReadOnlyList<object?>, T> convert) =>
        data
            ?.TriggerValue?.Select(entry =>
                convert(
                    entry switch
                    {
                        double[] built => [.. built],
                        object?[] several => several,
                        _ => [entry],
                    }
                )
            )
            .ToList();

    static void Need(int count, IReadOnlyList<object?> values)
    {
        if (values.Count < count)
            throw new ArgumentException($"List should contain at least {count} elements to convert to a tuple.");
    }
}
