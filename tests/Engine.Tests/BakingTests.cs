/*
 * Bakes one small drawing and checks its light, its outline and how the result is kept as a file.
 * Enamel.Bake is called where the pixels themselves matter, and Bakery.Bake where the kept file
 * does, which the tests then damage through Files. A Context is made for each test and closed
 * after it.
 */
namespace Vendral.Engine.Tests;

public sealed class BakingTests : IDisposable
{
    /// <summary>
    /// The torso is a plate from 10 to 50 in one even grey, so any difference in brightness on it
    /// comes from the baking.
    /// </summary>
    const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 60">
          <g id="torso"><g><path d="M10 10H50V50H10Z" fill="#808080"/></g></g>
          <g id="weapon"><path d="M0 30H20" stroke="#FF0000" stroke-width="4"/></g>
        </svg>
        """;

    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Light_comes_from_the_upper_left_however_it_is_drawn(bool mirrored)
    {
        var fill = Enamel.Bake(Drawing, new(2, 1, mirrored))[0].Fill;

        Assert.True(Brightness(12, 12) > Brightness(30, 30));
        Assert.True(Brightness(30, 30) > Brightness(48, 48));

        // The drawing is baked at twice its size, hence the doubled places, from which the corner
        // of the fill is taken off. Mirrored, x = 12 is read at 48. The lowest byte is one
        // channel, which is enough for a grey.
        int Brightness(int x, int y) =>
            (int)(
                fill.Pixels[(y * 2 - fill.Place.Top) * fill.Place.Width + (mirrored ? 60 - x : x) * 2 - fill.Place.Left]
                & 255
            );
    }

    [Fact]
    public void An_outline_goes_round_the_part_without_a_gap()
    {
        var (fill, outline) = (Enamel.Bake(Drawing, new(2))[0].Fill.Place, Enamel.Bake(Drawing, new(2))[0].Outline);

        // The plate's edge lies at 20. The fill may reach 4 to 5 pixels past it, and the outline 8
        // to 9 further.
        Assert.InRange(fill.Left, 10 * 2 - 5, 10 * 2 - 4);
        Assert.InRange(fill.Left - outline.Place.Left, 8, 9);
        // along the upper edge of the plate, half way to the outline's own
        var row = outline.Pixels.AsSpan((fill.Top - 4 - outline.Place.Top) * outline.Place.Width, outline.Place.Width);
        // The slice starts 3 to 4 pixels inside the fill's left end and stops short of its right
        // one, which leaves out the corners. In between, each pixel must be fully white and
        // opaque.
        Assert.Equal(-1, row.Slice(12, fill.Width - 8).IndexOfAnyExcept(uint.MaxValue));
    }

    [Fact]
    public void What_was_baked_is_kept_and_a_broken_file_baked_again()
    {
        var first = Bake();
        var file = Assert.Single(Files.List("art"));
        var kept = Files.Read(file)!;
        // Half a file is left, so the second bake has to start afresh and write it again. The
        // third one finds it whole.
        Files.Write(file, kept.AsSpan(0, kept.Length / 2));

        var second = Bake();
        var third = Bake();

        Assert.Equal(kept, Files.Read(file)!);
        Assert.Equal(first.Select(p => p.Name), third.Select(p => p.Name));
        Assert.Equal(second[0].Fill.Pixels, third[0].Fill.Pixels);
    }

    [Fact]
    public void No_flipped_bit_in_a_kept_picture_goes_unnoticed()
    {
        Bake();
        var file = Files.List(Bakery.Cache).Single();
        var kept = Files.Read(file)!;

        // Steps through the file by thirds, so the beginning, the middle and the end each get one
        // flipped bit. The same bytes must be back after the next bake.
        for (var at = 0; at < kept.Length; at += kept.Length / 3)
        {
            byte[] damaged = [.. kept];
            damaged[at] ^= 4;
            Files.Write(file, damaged);
            Bake();
            Assert.Equal(kept, Files.Read(file));
        }
    }

    /// <summary>The game's thread is this one, so it cannot be awaited.</summary>
    static IReadOnlyList<Baked> Bake() => Bakery.Bake(Drawing, new(1)).GetAwaiter().GetResult();
}
