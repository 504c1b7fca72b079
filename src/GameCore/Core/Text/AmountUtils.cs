using System.Globalization;

namespace Vendral.GameCore.Core;

/// <summary>Writes amounts of the game short: 999, 1.5k, 1.23M. What the player's language does otherwise is in its texts.</summary>
public static class AmountUtils
{
    public const string BaseMultipliers = "|k|M|G|T|P|E|Z|Y|kY|MY|GY|TY|PY|EY|ZY|YY|kYY|MYY|GYY|TYY|PYY|EYY|ZYY|YYY";
    public const string DefaultFormat = "{0:0.##}{1}";

    /// <summary>Below it nobody needs help to read the digits.</summary>
    const double FirstWithGap = 10_000;

    static readonly string[] defaultMultipliers = BaseMultipliers.Split('|');

    static Habits Own => Context.Current.Part<Habits>();

    /// <summary>Takes the suffixes of the player's language, parted by "|", the first for amounts below 1000.</summary>
    public static void SetupMultipliersFromString(string? multipliersStr)
    {
        if (!string.IsNullOrEmpty(multipliersStr))
            Own.Suffixes = multipliersStr.Split('|');
    }

    /// <summary>
    /// Takes the habits of the player's language, parted by "|": what stands before decimals, what parts thousands, from
    /// which amount on it is written short, and, where it has its own, how it writes a percentage, "times" and a place.
    /// </summary>
    public static void SetupNumbersFromString(string habits)
    {
        if (
            habits.Split('|') is not [{ Length: > 0 } point, var gap, var first, .. var signs]
            || !double.TryParse(first, out var least)
        )
            return;
        Own.Numbers = new() { NumberDecimalSeparator = point, NumberGroupSeparator = gap };
        Own.ShortFrom = Math.Max(1000, least);
        (Own.Percent, Own.Times, Own.Place) = signs is [var percent, var times, var place]
            ? (percent, times, place)
            : (null, null, null);
    }

    /// <param name="format">Takes the scaled amount and its suffix; amounts below 1000 do without it.</param>
    public static string ToPrettyString(
        double amount,
        bool truncate = false,
        string format = DefaultFormat,
        bool useDefaultMultipliers = false
    )
    {
        if (Math.Abs(amount) < 1000)
            return ToPlainString(amount, (float)(amount - Math.Truncate(amount)) == 0 ? "0" : "0.0");
        var suffixes = useDefaultMultipliers ? defaultMultipliers : Own.Suffixes;
        if (Math.Abs(amount) < Own.ShortFrom)
            return string.Format(format, ToWholeString(truncate ? Math.Truncate(amount) : amount), suffixes[0]);
        var (value, power) = (truncate ? Math.Truncate(amount) : amount, 0);
        for (; Math.Abs(value) >= 1000 && power < suffixes.Length - 1; power++)
            value *= .001;
        return string.Format(Own.Numbers, format, value, suffixes[power]);
    }

    /// <summary>To a whole amount that is written as it is, so that a balance which is shown can be spent: 1999 is 1.99k.</summary>
    public static double RoundDown(double amount)
    {
        var step = amount < Own.ShortFrom ? 1 : Math.Pow(10, Math.Floor(Math.Log10(amount) / 3) * 3 - 2);
        return Math.Floor(amount / step) * step;
    }

    /// <summary>For a price or a promise: short only where that is the whole truth, so 1500 is 1.5k, and 1421 stays.</summary>
    public static string ToExactString(double amount) =>
        RoundDown(amount) == amount ? ToPrettyString(amount) : ToWholeString(amount);

    /// <summary>With all its digits.</summary>
    public static string ToWholeString(double amount) =>
        ToPlainString(amount, Math.Abs(amount) < FirstWithGap ? "0" : "#,0");

    /// <summary>For what is no amount, such as a factor or a share.</summary>
    public static string ToPlainString(double value, string format = "0.##") => value.ToString(format, Own.Numbers);

    /// <param name="otherwise">How this place writes it where the player's language has no way of its own.</param>
    public static string ToPercentString(string amount, string otherwise = "{0}%") =>
        string.Format(Own.Percent ?? otherwise, amount);

    /// <inheritdoc cref="ToPercentString"/>
    public static string ToTimesString(string amount, string otherwise = "X{0}") =>
        string.Format(Own.Times ?? otherwise, amount);

    /// <summary>In a ranking.</summary>
    public static string ToPlaceString(string place) => string.Format(Own.Place ?? "#{0}", place);

    sealed class Habits
    {
        public string[] Suffixes = defaultMultipliers;
        public NumberFormatInfo Numbers = new() { NumberGroupSeparator = "" };
        public double ShortFrom = 1000;
        public string? Percent;
        public string? Times;
        public string? Place;
    }
}

public static class ColorUtils
{
    public static Colour WithAlpha(this Colour color, float alpha) => color with { A = alpha };
}
