/*
 * Checks the number types PInt, PLong, PFloat, PDouble and PBigInteger: their arithmetic, their
 * comparisons, their saved text and their JSON form. Results are read through Value, or sent
 * through ToString and Parse first, which proves that a computed number can still be saved and
 * read back.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class ProtectedNumberTests
{
    [Fact]
    public void Results_stay_protected_numbers()
    {
        PInt five = 5;
        PInt seven = 7;
        Assert.Equal(12, PInt.Parse((five + seven).ToString()).Value);
        Assert.Equal(-35, PLong.Parse((-new PLong(5) * seven).ToString()).Value);
        Assert.Equal(0, ((seven - five) / (five - new PInt(5))).Value);
        Assert.True(new PDouble(.1) + new PDouble(.2) == new PDouble(.6) / new PDouble(2));
        Assert.True(new PFloat(1) + new PFloat(.005f) == new PFloat(2) - new PFloat(1));
    }

    /// <summary>
    /// Where plain integers would throw, these give a result: a division by zero is 0, and
    /// int.MinValue / -1 stays int.MinValue. Overflow wraps, so int.MinValue - 1 is int.MaxValue.
    /// Casts from fractions cut toward zero, and price keeps 7 because it was set before seven++.
    /// </summary>
    [Fact]
    public void They_count_like_plain_numbers_but_survive_every_division()
    {
        PInt seven = 7;
        PInt least = int.MinValue;
        PLong price = seven;
        PDouble half = .5;
        seven++;
        half -= 1;

        Assert.Equal(8, seven.Value);
        Assert.Equal(0, (seven / 0).Value);
        Assert.Equal(int.MinValue, (least / -1).Value);
        Assert.Equal(int.MaxValue, (least - 1).Value);
        Assert.Equal(0, (price / default(PLong)).Value);
        Assert.Equal((-.5, true), (half.Value, half.IsNegative));
        Assert.Equal((2, -2), ((int)(PInt)new PDouble(2.9), (int)(PInt)new PDouble(-2.9)));
        Assert.Equal(BigInteger.Pow(10, 20), (new PBigInteger(BigInteger.Pow(10, 18)) * 100).Value);
    }

    /// <summary>
    /// For PDouble, == is stricter than Equals: 1 and 1.0005 differ by the operator but are equal
    /// by the method. Equals with a plain double is false even for the same value.
    /// </summary>
    [Fact]
    public void Fractions_are_equal_within_a_tolerance()
    {
        PFloat one = 1;
        PDouble precise = 1;
        Assert.True(one == 1.005f && !(one != 1.005f));
        Assert.True(one != 1.02f && !(one == 1.02f));
        Assert.True(precise == 1.000001);
        Assert.False(precise == 1.0005);
        Assert.True(precise.Equals(new PDouble(1.0005)));
        Assert.False(precise.Equals(1.0));
    }

    /// <summary>
    /// AddValue and SpendValue return a new amount and leave purse at 1.5. Spending may go below
    /// zero, here to -0.5, so the caller has to look at IsNegative. Both sides must have the same
    /// type.
    /// </summary>
    [Fact]
    public void An_amount_of_any_type_adds_and_spends_its_own_kind()
    {
        IProtectedVariable purse = new PDouble(1.5);
        Assert.Equal("4", purse.AddValue(new PDouble(2.5)).ToValueString());
        Assert.True(purse.SpendValue(new PDouble(2)).IsNegative);
        Assert.Equal("1.5", purse.ToValueString());
        Assert.Equal("1,500", new PLong(1500).ToValueString("N0"));
        Assert.Throws<InvalidCastException>(() => purse.AddValue(new PInt(1)));
    }

    /// <summary>
    /// The bool tells only whether the text had a readable shape, not whether its number was
    /// accepted: "1|2|0" is read, but as 0. With "|5" appended, TryParse still finds -42 while
    /// Parse gives 0.
    /// </summary>
    public static TheoryData<string?, bool, int> Saved =>
        new()
        {
            { new PInt(-42).ToString(), true, -42 },
            { default(PInt).ToString(), true, 0 },
            { new PInt(-42) + "|5", true, -42 },
            { "1" + new PInt(42), true, 0 },
            { "1|2|0", true, 0 },
            { "a|b|c", false, 0 },
            { "42", false, 0 },
            { "", false, 0 },
            { null, false, 0 },
        };

    [Theory]
    [MemberData(nameof(Saved))]
    public void A_saved_form_is_read_back_or_is_zero(string? text, bool read, int value)
    {
        Assert.Equal(read, PInt.TryParse(text, out var number));
        Assert.Equal(value, number.Value);
        if (text is not "a|b|c")
            Assert.Equal(text?.EndsWith("|5") == true ? 0 : value, PInt.Parse(text).Value);
    }

    /// <summary>
    /// The default is for a missing entry only: an unreadable one gives 0, not 3. JSON written by
    /// the serializer holds the bare number instead of the saved form.
    /// </summary>
    [Fact]
    public void Saves_hold_the_saved_form_and_other_documents_the_plain_number()
    {
        var save = new JsonObject { ["score"] = new PDouble(-1.25).ToString(), ["bad"] = "x|y|z" };
        Assert.Equal(-1.25, save["score"].GetPDoubleOrDefault().Value);
        Assert.Equal(0, save["bad"].GetPDoubleOrDefault(3).Value);
        Assert.Equal(3, save["none"].GetPDoubleOrDefault(3).Value);

        Assert.Equal("[0.1,7]", JsonSerializer.Serialize(new object[] { new PDouble(.1), new PLong(7) }));
        Assert.Equal(1500, JsonSerializer.Deserialize<PDouble>("1.5e3").Value);
    }
}
