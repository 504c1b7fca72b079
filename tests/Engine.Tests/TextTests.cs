/*
 * Checks how a TextBlock breaks, measures, orders and draws text, and which emoji and letters the
 * engine knows. Most tests call Set with a text, the shared style and a width, then read the
 * result back through Glyph, Size or IndexAt. Set replaces what the block held, so one block
 * serves several texts in turn. Heights grow upwards here: a glyph with a smaller Bottom stands in
 * a lower line. Two tests go on to draw with a Pen on a bitmap, to look at the pixels and at the
 * memory used.
 */
using SkiaSharp;

namespace Vendral.Engine.Tests;

public sealed class TextTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each case, so no case sees the Context or the
    /// block of another.
    /// </summary>
    readonly Context game = new();
    readonly TextBlock block = new();
    /// <summary>
    /// The widths in the cases below hold for this size; a change here moves the places where lines
    /// break.
    /// </summary>
    readonly TextStyle style = new() { Size = 10 };

    public void Dispose() => game.Dispose();

    /// <summary>
    /// A bar marks where a new line begins, and width 0 sets no limit. The blank, dash or hyphen at
    /// a break stays at the end of the upper line, as in "well-|known", while the minus of "-24"
    /// goes down with its number. A word too wide for a line is cut inside, as "Unbre|akable".
    /// </summary>
    [Theory]
    [InlineData("one two three", 0, "one two three")]
    [InlineData("one two three", 45, "one two |three")]
    [InlineData("один два три", 45, "один |два три")]
    [InlineData("one\n\ntwo", 0, "one\n|\n|two")]
    [InlineData("слон в доме", 50, "слон |в доме")]
    [InlineData("слон — да", 45, "слон — |да")]
    [InlineData("well-known", 40, "well-|known")]
    [InlineData("it is -24", 34, "it is |-24")]
    [InlineData("Unbreakable", 40, "Unbre|akable")]
    [InlineData("12\u00A0450 ₽", 40, "12\u00A0450 |₽")]
    [InlineData("Unbroken\u00A0it", 48, "Unbroken\u00A0|it")]
    [InlineData("Вышли на сцену", 55, "Вышли |на сцену")]
    [InlineData("ПОДОЖДИТЕ НА СЦЕНЕ", 80, "ПОДОЖДИТЕ |НА СЦЕНЕ")]
    [InlineData("Откроется в бою сразу.", 100, "Откроется |в бою сразу.")]
    [InlineData("Да, наковальня тут", 90, "Да, наковальня |тут")]
    [InlineData("Наносит 120 урона", 80, "Наносит |120 урона")]
    [InlineData("В акте 2 «Ярмарка»", 80, "В акте 2 |«Ярмарка»")]
    [InlineData("Раз, два\nтри", 90, "Раз, два\n|три")]
    [InlineData("one two  three", 45, "one two  |three")]
    public void Lines_break_between_words(string text, float width, string lines)
    {
        // These words may not end a line, so "Вышли на сцену" breaks before "на" although the
        // blank after it is a possible place too. The case in capitals shows that the rule does
        // not depend on the case of the letters.
        game.Part<LineBreaks>().Tie(["на", "во"]);
        block.Set(text, style, width);

        var found = "";
        // A line feed belongs to the line that it ends. In "one\n\ntwo" the second one therefore
        // stands alone in a line, with a bar before it and another before "two".
        for (var i = 0; i < text.Length; i++)
            found += (i > 0 && block.Glyph(i).Bottom < block.Glyph(i - 1).Bottom ? "|" : "") + text[i];
        Assert.Equal(lines, found);
        Assert.True(width == 0 || block.Size.X <= width);
    }

    [Fact]
    public void Lines_are_even_or_as_full_as_can_be()
    {
        // The first line has room for "three" at width 80, as the next check shows, yet without
        // Fills it goes down to make the two lines more even.
        Assert.False(IsInFirstLine("three", style));
        Assert.True(IsInFirstLine("three", style with { Fills = true }));

        bool IsInFirstLine(string word, TextStyle style)
        {
            var text = "one two three four";
            block.Set(text, style, 80);
            // Finds the word by its first letter, which is enough as long as the word appears once
            // in the text.
            return block.Glyph(text.IndexOf(word)).Y == block.Glyph(0).Y;
        }
    }

    [Fact]
    public void A_label_that_gets_smaller_leaves_its_words_whole()
    {
        var label = new Node("label") { Size = new(35, 20) }.Add<Label>();
        (label.Style, label.Wrap, label.Text) = (style, true, "Unbroken it");

        // Letters 0 and 7 are the ends of "Unbroken" and 9 begins "it". The first two must share a
        // line and the third must not, so the break fell at the blank and not inside the word.
        Assert.Equal(label.Glyph(0).Bottom, label.Glyph(7).Bottom);
        Assert.NotEqual(label.Glyph(0).Bottom, label.Glyph(9).Bottom);
    }

    [Theory]
    [InlineData("Tom")]
    [InlineData("שלום")]
    public void The_blank_at_which_a_line_breaks_takes_no_room(string word)
    {
        // Width 0 measures the word alone, and that measure is then the limit for two of them. If
        // the blank at the break counted, the block would come out wider than the one word.
        block.Set(word, style, 0);
        var width = block.Size.X;
        block.Set($"{word} {word}", style, width);

        Assert.Equal(width, block.Size.X, .01f);
    }

    /// <summary>
    /// A tag that is understood leaves no letters, even if it is never closed: "&lt;size=16&gt;∞"
    /// has length 1. With an unknown colour the whole text stays, 12 characters for
    /// "&lt;color=red&gt;x", and so does a closing tag that nothing opened.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>x</color>", true, 1)]
    [InlineData("<size=16>∞", true, 1)]
    [InlineData("<color=red>x", true, 12)]
    [InlineData("a < b > c</size>", true, 16)]
    [InlineData("<color=#FF0000>x", false, 16)]
    public void Markup_counts_only_in_rich_text_and_only_when_it_is_right(string text, bool rich, int letters)
    {
        block.Set(text, style, 0, rich);

        Assert.Equal(letters, block.Length);
        Assert.True(block.Glyph(letters - 1).Width > 0);
    }

    /// <summary>
    /// The cases hold marks above and below a letter, half of a surrogate pair and a sign that
    /// turns the direction of writing. Length must still count each char, and the "a" at the end
    /// must keep its width.
    /// </summary>
    [Theory]
    [InlineData("Z\u0351a")]
    [InlineData("∞\u0351\u0316a")]
    [InlineData("\uD83Da")]
    [InlineData("\u202Ea")]
    public void What_no_font_has_takes_room_and_leaves_the_letters_beside_it(string text)
    {
        block.Set(text, style, 0);

        Assert.Equal(text.Length, block.Length);
        Assert.True(block.Glyph(text.Length - 1).Width > 0);
    }

    [Theory]
    [InlineData("Knight of AVALON")]
    [InlineData("Ёжик в тумане")]
    [InlineData("Two\nlines")]
    [InlineData("Tom שלום")]
    public void A_caret_stands_where_it_was_put(string text)
    {
        // Centring gives lines of different length different left edges, so IndexAt has to take
        // the offset of the line into account.
        block.Set(text, style with { Align = .5f }, 0);

        // Runs to text.Length inclusive, because a caret can also stand behind the last letter;
        // Glyph has to answer for that place too.
        for (var i = 0; i <= text.Length; i++)
        {
            var box = block.Glyph(i);
            Assert.Equal(i, block.IndexAt(new(box.Left, box.Centre.Y)));
        }
        // A point far below the text counts as one in the last line.
        Assert.Equal(text.Length, block.IndexAt(new(block.Glyph(text.Length).Left, -1000)));
    }

    [Theory]
    [InlineData("a😀😀b", "a[1f600][1f600]b")]
    [InlineData("\u2764 \u2764\uFE0F", "[2764-fe0f] [2764-fe0f]")]
    [InlineData("👍🏽!", "[1f44d]!")]
    [InlineData("👨\u200D👩\u200D👨", "[1f468-200d-1f469][1f468]")]
    [InlineData("★𐍈😀", "★𐍈[1f600]")]
    public void Emoji_become_pictures(string text, string expected)
    {
        // Names are the code points in hexadecimal, joined by dashes. Find can only answer with a
        // name from this list.
        var emoji = new Emoji(["1f600", "2764-fe0f", "1f44d", "1f468", "1f469", "1f468-200d-1f469"]);

        var found = "";
        // Find looks at the start of what is left and tells how many chars the picture replaces;
        // without a picture one char is copied. Of man, woman, man the longest known name,
        // 1f468-200d-1f469, wins over 1f468 alone, and the joiner before the last man must not
        // turn up as text. The skin tone after the thumb is swallowed likewise.
        for (var at = 0; at < text.Length; )
            if (emoji.Find(text.AsSpan(at)) is var (name, length))
                (found, at) = ($"{found}[{name}]", at + length);
            else
                found += text[at++];
        Assert.Equal(expected, found);
    }

    [Theory]
    [InlineData("Tom שלום 12", "Tom םולש 12")]
    [InlineData("שלום עולם!", "םלוע םולש!")]
    public void Some_scripts_are_read_from_right_to_left(string text, string seen)
    {
        block.Set(text, style, 0);

        // Sorting the indices by the place of their glyphs gives the text as the eye meets it from
        // the left. Hebrew letters come out reversed, while the digits of "12" keep their order.
        var order = Enumerable.Range(0, text.Length).OrderBy(i => block.Glyph(i).Centre.X);
        Assert.Equal(seen, string.Concat(order.Select(i => text[i])));
    }

    [Fact]
    public void Stacked_accents_leave_the_line_above_alone()
    {
        block.Set($"a{new string('\u0301', 40)}", style, 0);
        using var bitmap = new SKBitmap(40, 100);
        using var canvas = new SKCanvas(bitmap);
        var pen = new Pen();
        pen.Begin(canvas, waits: true);
        // Text is placed from the bottom up, so this puts it 50 rows below the top of the bitmap.
        pen.Text(block, new(5, Screen.Height - 50));
        pen.End();

        // Without this the next check would also pass on a bitmap that stayed empty.
        Assert.Contains(bitmap.Pixels, pixel => pixel.Alpha > 0);
        // Pixels come row by row and a row has 40, so these are the upper 40 rows. The tower of 40
        // accents may not reach them.
        Assert.DoesNotContain(bitmap.Pixels.Take(40 * 40), pixel => pixel.Alpha > 0);
    }

    [Fact]
    public void Every_font_has_the_letters_that_texts_use()
    {
        var fonts = game.Part<Fonts>();
        foreach (var font in new[] { "Roboto-Black", "Roboto-Bold" })
            Assert.DoesNotContain("AzÀßЯёґў0∞₽€…—×•", letter => !fonts[font].Has(letter));
    }

    [Fact]
    public void A_text_drawn_in_every_frame_makes_next_to_no_garbage()
    {
        using var bitmap = new SKBitmap(100, 40);
        using var canvas = new SKCanvas(bitmap);
        var pen = new Pen();
        // Gives "0:100" to "0:199", a hundred different texts of the same length.
        var texts = Enumerable.Range(100, 100).Select(n => $"0:{n}").ToArray();
        var shining = style with { Outline = .2f, Shine = true };

        // Bytes for each text: a changed text may cost a little, the same one set again next to
        // nothing.
        Assert.InRange(Garbage(texts), 0, 300);
        Assert.InRange(Garbage([.. texts.Select(_ => texts[0])]), 0, 10);

        long Garbage(string[] texts)
        {
            var before = 0L;
            // The second round overwrites the count of the first, so what is made only once, such
            // as caches, stays out of the result.
            for (var round = 0; round < 2; round++)
            {
                before = GC.GetAllocatedBytesForCurrentThread();
                foreach (var text in texts)
                {
                    block.Set(text, shining, 0);
                    pen.Begin(canvas, waits: true);
                    pen.Text(block, new(0, Screen.Height));
                    pen.End();
                }
            }
            return (GC.GetAllocatedBytesForCurrentThread() - before) / texts.Length;
        }
    }
}
