using Vendral.Clans.Chat;

namespace Vendral.Clans.Tests;

public sealed class EmojiTests
{
    static readonly EmojiTextStringProcessor processor = new([
        "1f600",
        "2764-fe0f",
        "1f44d",
        "1f468",
        "1f469",
        "1f468-200d-1f469",
    ]);

    [Theory]
    [InlineData("<b>plain</b>", "<b>plain</b>")]
    [InlineData("a😀😀b", "a[1f600][1f600]b")]
    [InlineData("\u2764 \u2764\uFE0F", "[2764-fe0f] [2764-fe0f]")]
    [InlineData("👍🏽!", "[1f44d]!")]
    [InlineData("👨\u200D👩\u200D👨", "[1f468-200d-1f469][1f468]")]
    [InlineData("★★𐍈😀", "★★𐍈[1f600]")]
    [InlineData("a\nb\u202Ec\uFFFC", "a bc?")]
    public void Emoji_become_pictures_and_all_else_stays_plain_text(string text, string expected)
    {
        var (result, emojis) = processor.Process(text);

        Assert.Equal(text.Length, result.Length);
        foreach (var (index, name) in Enumerable.Reverse(emojis))
            result = $"{result[..index]}[{name}]{result[(index + 1)..]}";
        Assert.Equal(expected, result.Replace("\u200B", "", StringComparison.Ordinal));
    }

    [Fact]
    public void Half_a_character_is_neither_drawn_nor_made()
    {
        Assert.Equal("a?b", processor.Process("a\uD83Db").ResultString);
        Assert.Equal("abcdef", EmojiText.Shorten("abcdef", 6));
        Assert.Equal("ab...", EmojiText.Shorten("ab😀def", 6));
        Assert.Equal("...", EmojiText.Shorten("abcdef", 2));
    }
}
