using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Utils;

/// <summary>Writes the values of properties as authors want them to be shown.</summary>
public static class FormatTypeString
{
    public static string FormatValue(FormatType type, double value) =>
        type switch
        {
            FormatType.None => Plain(value),
            FormatType.Currency => $"$ {AmountUtils.ToPrettyString(value)}",
            FormatType.Float => AmountUtils.ToPrettyString(Math.Round(value, 1, MidpointRounding.AwayFromZero)),
            FormatType.Percent => AmountUtils.ToPercentString(Plain(value * 100)),
            FormatType.Multiplier => AmountUtils.ToTimesString(Plain(value), "× {0}"),
            _ => throw new ArgumentException($"Format type '{type}' is invalid!"),
        };

    /// <summary>Minutes and seconds, with hours in front from the first one on.</summary>
    public static string ToTimeFormat(double seconds) =>
        seconds < DateUtils.SecondsInHour ? DateUtils.SecondsToMMSS(seconds) : DateUtils.SecondsToHHMMSS(seconds);

    /// <summary>Rounded before it is written: 1.005 is a little less than that.</summary>
    static string Plain(double value) => AmountUtils.ToPlainString(Math.Round(value, 2, MidpointRounding.AwayFromZero));
}
