/*
 * Checks how text becomes values, and how faults in content are gathered. Json.Parse gives a node
 * whose members are read as whatever type the caller asks for, with a fallback, while Values.Read
 * makes one value of a given type or says what it expected. Check runs the checkers that were
 * added and puts their faults into one list.
 */
using System.Text.Json;

namespace Vendral.Engine.Tests;

public sealed class DataTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The fallbacks are "none", -1, -1 and true, and they stand wherever a value cannot be read
    /// that way. -2.75 is cut to -2 as a whole number. 9007199254740993 is too large for an int and
    /// falls back to -1; as a double it is rounded to the even neighbour, and as text it stays
    /// exact. A list reads as empty text, not as the fallback.
    /// </summary>
    [Theory]
    [InlineData("5", "5", 5, 5, true)]
    [InlineData("5.0", "5", 5, 5, true)]
    [InlineData("\"5\"", "5", 5, 5, true)]
    [InlineData("-2.75", "-2.75", -2, -2.75, true)]
    [InlineData("1e3", "1000", 1000, 1000, true)]
    [InlineData("9007199254740993", "9007199254740993", -1, 9007199254740992, true)]
    [InlineData("0", "0", 0, 0, false)]
    [InlineData("true", "True", -1, -1, true)]
    [InlineData("\"false\"", "false", -1, -1, false)]
    [InlineData("\"tin\"", "tin", -1, -1, true)]
    [InlineData("\"NaN\"", "NaN", -1, -1, true)]
    [InlineData("null", "none", -1, -1, true)]
    [InlineData("[1]", "", -1, -1, true)]
    public void A_member_reads_as_what_the_caller_needs(string value, string text, int i, double d, bool b)
    {
        // The comment and the comma before the closing brace are there on purpose: the parser must
        // accept both.
        var node = Json.Parse($$"""{ "a": {{value}}, /* why */ }""");

        Assert.Equal(
            (text, i, d, b),
            (node.Text("a", "none"), node.Int("a", -1), node.Double("a", -1), node.Bool("a", true))
        );
        Assert.Equal((-1, true, false), (node.Int("b", -1), node.Has("a"), node.Has("b")));
    }

    /// <summary>
    /// The last two rows hold half of a surrogate pair, once in a value deep inside and once in a
    /// member's name. Neither is a whole character.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("{\"a\": 1, \"a\": 2}")]
    [InlineData("{\"a\": }")]
    [InlineData("{\"a\": [{ \"b\": \"half a smile: \\ud83d\" }]}")]
    [InlineData("{\"a\": { \"\\uDE00\": 1 }}")]
    public void A_document_that_is_no_object_or_damaged_is_refused(string text) =>
        Assert.ThrowsAny<JsonException>(() => Json.Parse(text));

    /// <summary>
    /// The expected text is the value's own ToString, or the message when reading fails. An empty
    /// text is null for int?, and "2" is the third LogLevel, Error. Key is read through its
    /// constructor that takes a string.
    /// </summary>
    [Theory]
    [InlineData(typeof(int), "7", "7")]
    [InlineData(typeof(int), "7.5", "\"7.5\" is no whole number")]
    [InlineData(typeof(float), "1,5", "\"1,5\" is no number")]
    [InlineData(typeof(int?), "", null)]
    [InlineData(typeof(Vector2), "3 -4.5", "<3, -4.5>")]
    [InlineData(typeof(Vector2), "2", "<2, 2>")]
    [InlineData(typeof(Colour), "#FF0000", "#FF0000FF")]
    [InlineData(typeof(Colour), "red", "\"red\" is no colour like #FFC53D")]
    [InlineData(typeof(LogLevel), "warning", "Warning")]
    [InlineData(typeof(LogLevel), "2", "Error")]
    [InlineData(typeof(LogLevel), "loud", "\"loud\" is no LogLevel (Info, Warning, Error)")]
    [InlineData(typeof(Key), "hat", "key hat")]
    [InlineData(typeof(Clock), "now", "Clock has no text form")]
    public void Values_read_from_text_or_say_what_was_expected(Type type, string text, string? expected)
    {
        string? read;
        try
        {
            read = Values.Read(type, text)?.ToString();
        }
        catch (FormatException e)
        {
            read = e.Message;
        }

        Assert.Equal(expected, read);
    }

    [Fact]
    public void The_checker_gathers_the_faults_of_all_modules()
    {
        // A checker may throw its fault or report it, and both are gathered. "a" comes first
        // although it was added second, and a line of 0 is left out of the message.
        Check.Add("b", _ => throw new ContentException("b.json", 3, "no such id"));
        Check.Add("a", report => report(new("a.xml", 0, "empty")));

        Assert.Equal("a.xml: empty\nb.json:3: no such id", string.Join('\n', Check.Run()));
    }

    sealed class Key(string text)
    {
        public override string ToString() => "key " + text;
    }
}
