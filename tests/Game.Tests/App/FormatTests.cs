/*
 * Compares the text that FormatValue makes of a number, for several kinds, with the expected one.
 */
using Vendral.Game.Data;
using Vendral.Game.Utils;

namespace Vendral.Game.Tests.App;

public sealed class FormatTests
{
    /// <summary>
    /// With None at most two decimals appear: 1.005 becomes "1" and .125 becomes "0.13".
    /// </summary>
    [Theory]
    [InlineData(FormatType.None, 1.005, "1")]
    [InlineData(FormatType.None, .125, "0.13")]
    [InlineData(FormatType.Percent, .125, "12.5%")]
    [InlineData(FormatType.Multiplier, 2, "× 2")]
    [InlineData(FormatType.Currency, 1500, "$ 1.5k")]
    [InlineData(FormatType.Float, 2.5, "2.5")]
    public void Values_look_as_their_kind_wants_it(FormatType type, double value, string text)
    {
        using var stage = new Stage();
        Assert.Equal(text, FormatTypeString.FormatValue(type, value));
    }
}
