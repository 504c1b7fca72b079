using System.Globalization;

namespace Vendral.GameCore.Core;

/// <summary>Writes amounts of the game short: 999, 1.5k, 1.23M.</summary>
public static class AmountUtils
{
    public const string BaseMultipliers = "|k|M|G|T|P|E|Z|Y|kY|MY|GY|TY|PY|EY|ZY|YY|kYY|MYY|GYY|TYY|PYY|EYY|ZYY|YYY";
    public const string DefaultFormat = "{0:0.##}{1}";

    static readonly string[] defaultMultipliers = BaseMultipliers.Split('|');

    /// <summary>Takes the suffixes of the player's language, parted by "|", the first for amounts below 1000.</summary>
    public static void SetupMultipliersFromString(string? multipliersStr)
    {
        if (!string.IsNullOrEmpty(multipliersStr))
            Context.Current.Part<Multipliers>().Suffixes = multipliersStr.Split('|');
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
            return amount.ToString(
                (float)(amount - Math.Truncate(amount)) == 0 ? "0" : "0.0",
                CultureInfo.InvariantCulture
            );
        var suffixes = GetMultipliers(useDefaultMultipliers);
        var (value, power) = (truncate ? Math.Truncate(amount) : amount, 0);
        for (; Math.Abs(value) >= 1000 && power < suffixes.Length - 1; power++)
            value *= .001;
        return string.Format(CultureInfo.InvariantCulture, format, value, suffixes[power]);
    }

    /// <summary>To a whole amount that is written as it is, so that a balance which is shown can be spent: 1999 is 1.99k.</summary>
    public static double RoundDown(double amount)
    {
        var step = amount < 1000 ? 1 : Math.Pow(10, Math.Floor(Math.Log10(amount) / 3) * 3 - 2);
        return Math.Floor(amount / step) * step;
    }

    /// <summary>For a price or a promise: short only where that is the whole truth, so 1500 is 1.5k, and 1421 stays.</summary>
    public static string ToExactString(double amount) =>
        RoundDown(amount) == amount ? ToPrettyString(amount) : amount.ToString("0", CultureInfo.InvariantCulture);

    static string[] GetMultipliers(bool useDefaultMultipliers) =>
        useDefaultMultipliers ? defaultMultipliers : Context.Current.Part<Multipliers>().Suffixes;

    sealed class Multipliers
    {
        public string[] Suffixes = defaultMultipliers;
    }
}

public static class ColorUtils
{
    /// <summary>From 0xRRGGBBAA.</summary>
    public static Colour FromHex(uint color) => Colour.Parse($"{color:X8}");

    public static Colour WithAlpha(this Colour color, float alpha) => color with { A = alpha };
}
