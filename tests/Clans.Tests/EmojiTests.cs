/*
 * Checks that shortening counts the dots in the limit and cuts only between whole visible
 * characters.
 */
using Vendral.Clans.Chat;

namespace Vendral.Clans.Tests;

public sealed class EmojiTests
{
    [Fact]
    public void A_shortened_text_has_no_half_characters()
    {
        Assert.Equal("abcdef", EmojiText.Shorten("abcdef", 6));
        // 6 leaves 3 before the dots, which would split the two halves of the emoji, so it goes
        // entirely.
        Assert.Equal("ab...", EmojiText.Shorten("ab😀def", 6));
        // The family is 11 chars joined into one character; only 5 would fit.
        Assert.Equal("ab...", EmojiText.Shorten("ab👨‍👩‍👧‍👦def", 10));
        // The dots stay whole even where they exceed the limit.
        Assert.Equal("...", EmojiText.Shorten("abcdef", 2));
    }
}
