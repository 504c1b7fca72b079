/*
 * Draws small scenes into a picture and reads single pixels back, to check the order of drawing,
 * groups, and the pages on which sprites are laid. World, Canvas and Child build the scenes from
 * Patch, a plain field of one colour or one sprite, and Row and At read the result with y counted
 * from below. The tests of pages ask a Sprite for a Print through Find, then call Tidy, Gather or
 * KeepBudget on Pages and look at what has moved or gone. The game is made for each test and holds
 * the screen and the pages, so one test's changes to them end with it.
 */
using System.Numerics;
using SkiaSharp;

namespace Vendral.Engine.Tests;

public sealed class DrawingTests : IDisposable
{
    static readonly Colour red = new(1, 0, 0);
    static readonly Colour green = new(0, 1, 0);
    static readonly Colour blue = new(0, 0, 1);

    // a pixel of the picture is an interface unit
    readonly Context game = new(new() { Screen = new(520, 390) });

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The interface is 780 high, and its shape stays between 1040 and 1820 in width. 1280 by 720
    /// gives 780 * 1280 / 720 = 1386.667 and a sharpness of 720 / 780 = .923. A square window is
    /// narrower than that allows: 1000 / 1040 = .9615, the picture is 750 high, and 125 stay free
    /// below. One of 3000 by 780 is too wide, and (3000 - 1820) / 2 = 590 stay free at the left.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1386.667f, .923f, 0, 0)]
    [InlineData(2560, 1440, 1386.667f, 1.846f, 0, 0)]
    [InlineData(1000, 1000, 1040, .9615f, 0, 125)]
    [InlineData(3000, 780, 1820, 1, 590, 0)]
    [InlineData(1, 1, 1040, .00096f, 0, .125f)]
    public void The_screen_fits_any_window(int width, int height, float wide, float sharpness, float left, float below)
    {
        Screen.Fit(width, height);

        Assert.Equal(wide, Screen.Size.X, .01);
        Assert.Equal(sharpness, Screen.Sharpness, .001);
        // Window places count from above, so this is the lower left corner of the picture, which
        // must be the interface's zero. The one below is the upper right.
        var corner = Screen.FromWindow(new(left, height - below));
        Assert.Equal(0, corner.Length(), .1);
        Assert.Equal(wide, Screen.FromWindow(new(width - left, below)).X, .1);
    }

    [Fact]
    public void Another_size_of_the_same_shape_moves_nothing()
    {
        var told = new List<float>();
        Screen.Reshaped += () => told.Add(MathF.Round(Screen.Size.X));

        // The first size has the shape with which the game began, so nothing is told. 1366 by 768
        // is a trace wider than 1280 by 720, which must not count as a new shape.
        foreach (var (width, height) in new[] { (1024, 768), (1280, 720), (1920, 1080), (1366, 768), (1680, 720) })
            Screen.Fit(width, height);

        Assert.Equal([1387, 1820], told);
    }

    [Fact]
    public void The_world_is_drawn_by_layer_order_and_depth_below_all_canvases()
    {
        // all in one place, the expected one on top
        Screen.World = Matrix3x2.CreateScale(100);
        var above = World("above", blue, 1, WorldLayers.Above);
        var high = World("high", green, 1, order: 2);
        var near = World("near", red, 1);
        World("far", blue, 1, depth: 2);
        // Depth 1 lies before depth 2. The layer counts more than the order, and the order more
        // than the depth, so each one taken away below uncovers the next.
        near.Node.Depth = 1;

        Assert.Equal(blue, At(20, 20));
        above.Node.Destroy();
        Assert.Equal(green, At(20, 20));
        high.Node.Active = false;
        Assert.Equal(red, At(20, 20));

        // The canvas with the higher order is made first, so the order in which they were made
        // cannot give the right answer by chance.
        var late = Canvas("late", 2, green);
        var early = Canvas("early", 1, blue);
        Assert.Equal(green, At(20, 20));
        early.Order = 3;
        Assert.Equal(blue, At(20, 20));
        early.Node.Get<Patch>()!.On = false;
        Assert.Equal(green, At(20, 20));
        late.Node.Active = false;
        Assert.Equal(red, At(20, 20));
    }

    [Fact]
    public void A_still_shows_what_lay_behind_it_when_it_came()
    {
        var page = Canvas("page", 0, red).Node.Get<Patch>()!;
        var cover = Canvas("cover", 1, blue).Node;
        // The cover's own colour would hide the still, which is all that it is meant to show.
        cover.Get<Patch>()!.On = false;
        cover.Add<Still>();

        Assert.Equal(red, At(20, 20));
        // The page changes behind the still, which must not notice. In the larger picture after it
        // the still has to grow along.
        page.Colour = green;
        Assert.Equal(red, At(20, 20));
        // the window has grown
        using (var larger = Painter.Picture(1040, 780))
            Assert.Equal(SKColors.Red, larger.GetPixel(150, 640));
        // Switched off and on, the still takes what lies behind it anew, and now that is green.
        cover.Active = false;
        cover.Active = true;
        Assert.Equal(green, At(20, 20));
    }

    [Fact]
    public void A_canvas_inside_another_leaves_the_order_while_it_is_off()
    {
        var page = Canvas("page", 0, red).Node;
        var hand = Child(page, new(0, 0, 100, 100));
        hand.Add<Patch>().Colour = green;
        var lifted = hand.Add<Canvas>();
        lifted.Order = 2;
        var panel = Canvas("panel", 1, blue).Node;

        Assert.Equal(green, At(20, 20));
        // Without a canvas of its own the hand is drawn with its page again, at order 0 and so
        // below the panel. It is not lost, as the last step shows.
        lifted.On = false;
        Assert.Equal(blue, At(20, 20));
        panel.Active = false;
        Assert.Equal(green, At(20, 20));
    }

    [Fact]
    public void A_group_fades_as_one_and_is_cut_to_its_shape()
    {
        var root = Canvas("root", 0, Colour.Black).Node;
        var group = Child(root, new(100, 100, 100, 100));
        var veil = group.Add<Veil>();
        Child(group, new(0, 0, 60, 100)).Add<Patch>().Colour = red;
        Child(group, new(40, 0, 100, 100)).Add<Patch>().Colour = green;

        veil.Alpha = .5f;
        // Red and green overlap at 150. Plain half green there shows that the group was put
        // together first and faded afterwards; faded one by one, red would shine through. Without
        // a clip the green field reaches past the group to 220.
        Assert.Equal(["#800000FF", "#008000FF", "#008000FF"], Row(150, 120, 150, 220));
        veil.Clip = new(group.Rect, 40);
        // The clip cuts off what lies outside the group's rectangle, at 220, and also the place
        // (102, 198), which lies inside but in a rounded corner.
        Assert.Equal(["#008000FF", "#000000FF", "#000000FF"], [.. Row(150, 150, 220), $"{At(102, 198)}"]);
        veil.Alpha = 0;
        Assert.Equal(["#000000FF"], Row(150, 150));
    }

    [Fact]
    public void Sprites_stand_upright_and_keep_apart_on_their_page()
    {
        var root = Canvas("root", 0, Colour.Black).Node;
        var left = Child(root, new(0, 0, 100, 100)).Add<Patch>();
        var right = Child(root, new(100, 0, 100, 100)).Add<Patch>();
        left.Sprite = new("a", Quarters(red, green, blue, Colour.White));
        right.Sprite = new("b", Quarters(blue, blue, red, red));
        // Mirrored about its lower left corner the patch would lie over the left one, so it is
        // moved by its width to get back to its place.
        right.Node.Scale = new(-1, 1);
        right.Node.Place += new Vector2(100, 0);

        Assert.Equal(["#FF0000FF", "#00FF00FF", "#0000FFFF"], Row(80, 20, 80, 120));
        Assert.Equal(["#0000FFFF", "#FFFFFFFF", "#FF0000FF"], Row(20, 20, 80, 120));

        // Turns the blue of the right one into a dark grey and must leave the left one alone,
        // though both come from the same book.
        right.Grey = true;
        Assert.Equal(["#FF0000FF", "#1C1C1CFF"], Row(80, 20, 120));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_drawing_is_baked_once_for_each_size_and_an_older_size_serves_meanwhile(bool isPrepared)
    {
        var baked = new List<TaskCompletionSource<SKImage>>();
        // Each call for a bake adds a task that the test finishes by hand, so the list counts the
        // bakes and lets the test look at the sprite in between.
        var sprite = new Sprite("a", new(96, 96), _ => (baked = [.. baked, new()])[^1].Task);

        Assert.Null(sprite.Find(50, false));
        baked[0].SetResult(Quarters(red, red, red, red));
        // 51 is close enough to 50 to be served by the same bake, whether it is laid ahead or
        // found while drawing.
        var small = isPrepared ? sprite.Lay(51) : sprite.Find(51, false);
        Assert.NotNull(small);
        // This starts the second bake and gets the small picture until that is done. Afterwards
        // 400 gets the new one and 50 keeps the old.
        Assert.Same(small, sprite.Find(400, false));
        baked[1].SetResult(Quarters(red, red, red, red));
        Assert.NotSame(small, sprite.Find(400, false));
        Assert.Same(small, sprite.Find(50, false));
        Assert.Equal(2, baked.Count);
    }

    [Fact]
    public void What_was_baked_for_another_window_goes_once_something_sharper_is_there()
    {
        var pages = game.Part<Pages>();
        var ready = new List<TaskCompletionSource<SKImage>>();
        var sprite = new Sprite("a", new(96, 96), _ => (ready = [.. ready, new()])[^1].Task);
        // Starts two bakes of different sizes and finishes both. The later calls then find their
        // prints, of which the one for 100 is kept to compare.
        _ = (sprite.Find(50, false), sprite.Find(100, false));
        ready.ForEach(r => r.SetResult(Quarters(red, red, red, red)));
        var small = (sprite.Find(50, false), sprite.Find(100, false)).Item2;

        Screen.Fit(2080, 1560);
        // The window has grown, but the old print still serves while the sharper one is baked.
        // Once that is laid, Tidy lets the old page go.
        Assert.Same(small, sprite.Find(400, false));
        ready[^1].SetResult(Quarters(red, red, red, red));
        var sharp = sprite.Find(400, false)!;
        pages.Tidy();

        Assert.NotSame(small!.Page, sharp.Page);
        Assert.Equal(1, pages.Count);
    }

    [Fact]
    public void Pages_hold_pictures_of_any_size_without_overlaps_and_go_with_the_last()
    {
        // A fixed seed, so a failure comes again with the same sizes.
        var chance = new Rng(5);
        var pages = game.Part<Pages>();
        var sprites = new List<Sprite>();
        for (var i = 0; i < 700; i++)
        {
            sprites.Add(new($"{i}", new SKBitmap(chance.Range(1, 200), chance.Range(1, 200)).ToImage()));
        }
        // Far longer than the others, to see that a picture of unusual length finds room as well.
        sprites.Add(new("large", new SKBitmap(3000, 100).ToImage()));

        // Two regions may be alike on different pages, so they are compared within each page, and
        // each pair once.
        foreach (var page in sprites.Select(s => s.Find(1, true)!).GroupBy(p => p.Page))
        {
            var taken = page.Select(s => s.Region).ToList();
            for (var i = 0; i < taken.Count; i++)
                Assert.DoesNotContain(taken.Skip(i + 1), r => r.IntersectsWith(taken[i]));
        }
        Assert.InRange(pages.Count, 3, 12);
        sprites.ForEach(s => s.Dispose());
        // The pages go with their last picture, without a call of Tidy.
        Assert.Equal(0, pages.Count);
    }

    [Fact]
    public void Room_that_is_kept_waits_for_the_next_picture_and_goes_with_it_or_with_the_windows_size()
    {
        var pages = game.Part<Pages>();
        for (var battle = 0; battle < 2; battle++)
        {
            // Asked for a second time, as with a second battle, the room is still one page.
            pages.KeepRoom();
            pages.Tidy();
            Assert.Equal(1, pages.Count);
        }
        var sprite = new Sprite("a", Quarters(red, red, red, red));
        _ = sprite.Find(1, true);
        // The picture went into the room that was kept, so no second page was made. From here on
        // the page is an ordinary one and goes with its picture.
        Assert.Equal(1, pages.Count);

        sprite.Dispose();
        pages.Tidy();
        Assert.Equal(0, pages.Count);

        pages.KeepRoom();
        // Room kept for one size of the window is of no use for another, so the next Tidy drops
        // it.
        Screen.Fit(2560, 1440);
        pages.Tidy();
        Assert.Equal(0, pages.Count);
    }

    [Fact]
    public void What_is_left_of_many_pages_moves_together_and_looks_as_before()
    {
        var pages = game.Part<Pages>();
        var sprites = new List<Sprite>();
        for (var i = 0; i < 900; i++)
        {
            sprites.Add(new($"{i}", Plain(i, 100 + i % 9)));
            sprites[i].Find(1, true);
        }
        var full = pages.Count;
        var stay = sprites.Where((_, i) => i % 10 == 0).ToList();
        sprites.Except(stay).ToList().ForEach(sprite => sprite.Dispose());
        pages.Tidy();
        // Nine of ten are gone, but each page still holds something, so tidying alone frees none.
        Assert.Equal(full, pages.Count);

        // what has moved moves again, before anything of it was drawn
        pages.Gather();
        pages.Gather();
        pages.Tidy();

        Assert.InRange(pages.Count, 1, full / 2);
        Screen.Fit(2080, 1560);
        // The window's new size changes the grade, and gathering must bring the pages over to it.
        pages.Gather();
        pages.Tidy();

        Assert.All(stay, sprite => Assert.Equal(Screen.Grade, ((SharedPage)sprite.Find(1, true)!.Page!).Grade));
        // Each sprite has its number as its name and a colour made from it. One single colour in
        // the copy means that nothing was mixed up or left over.
        foreach (var sprite in stay)
            Assert.Equal([ColourOf(int.Parse(sprite.Name))], sprite.Copy().Pixels.Distinct());
    }

    [Fact]
    public async Task Pictures_beyond_the_budget_rest_and_are_seen_again_at_once_as_they_were()
    {
        var pages = game.Part<Pages>();
        var sprites = Enumerable.Range(0, 900).Select(i => new Sprite($"{i}", Plain(i, 100 + i % 9))).ToList();
        foreach (var sprite in sprites)
        {
            sprite.Find(1, true);
            // Frames pass after the first 300, so these count as unused for longer than the rest.
            if (sprite == sprites[299])
                await NextFrames();
        }
        var full = pages.Count;
        await NextFrames();
        // The first sprite is used once more, which must save its page from being packed although
        // it is among the oldest.
        sprites[0].Find(1, true);
        // goes while it is being packed
        var gone = sprites[1];

        await pages.KeepBudget(
            TimeSpan.Zero,
            () =>
            {
                // Runs in the middle of the work, so a sprite disappears while KeepBudget is busy
                // with its neighbours.
                gone.Dispose();
                return NextFrames();
            }
        );

        Assert.InRange(pages.Count, 1, full / 3);
        // A laid print without a page is one that rests. That holds for sprite 2, while 0 was used
        // again and 899 came late.
        Assert.Equal([true, false, true], new[] { 0, 2, 899 }.Select(i => sprites[i].Lay(1)!.Page != null));
        // Copy must give the right pixels for the resting ones too, without a wait in between.
        foreach (var sprite in sprites.Where(sprite => sprite != gone))
            Assert.Equal([ColourOf(int.Parse(sprite.Name))], sprite.Copy().Pixels.Distinct());

        sprites.ForEach(sprite => sprite.Dispose());
        Assert.Equal(0, pages.Count);

        Task NextFrames()
        {
            for (var i = 0; i < 30; i++)
                Loop.Frame();
            pages.Tidy();
            // Already finished when it is returned, so awaiting it goes straight on.
            return Task.CompletedTask;
        }
    }

    [Fact]
    public void A_picture_that_is_too_long_for_the_graphics_card_is_seen_whole()
    {
        // Half the width of the picture used below. All four colours must still be seen, so it has
        // to be made smaller and not cut off.
        game.Part<Pages>().Longest = 16;
        var root = Canvas("root", 0, Colour.Black).Node;
        Child(root, new(0, 0, 100, 100)).Add<Patch>().Sprite = new("a", Quarters(red, green, blue, Colour.White));

        Assert.Equal(["#FF0000FF", "#00FF00FF", "#000000FF"], Row(80, 20, 80, 120));
        Assert.Equal(["#0000FFFF", "#FFFFFFFF"], Row(20, 20, 80));
    }

    [Fact]
    public void A_picture_that_nobody_drew_goes_with_its_sprite()
    {
        var picture = Quarters(red, red, red, red);
        var sprite = new Sprite("a", picture);

        // The sprite owns the picture it was given and frees it even if it was never laid on a
        // page. A second call does no harm.
        sprite.Dispose();
        sprite.Dispose();

        Assert.Equal(0, picture.Handle);
        Assert.Throws<ObjectDisposedException>(() => sprite.Find(1, true));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_books_that_copy_pictures_from_each_other_at_once_both_get_them(bool isWorldOpen)
    {
        var (a, b) = (new Sprite("a", Quarters(red, red, red, red)), new Sprite("b", Quarters(blue, blue, blue, blue)));
        // Each book holds one of the pictures and is then asked for the other's, so neither can be
        // finished wholly before the other.
        var (world, _) = (a.Find(1, true, Book.World)!, b.Find(1, true, Book.Interface));
        if (isWorldOpen)
            Pixel(world);

        var copies = (a.Find(1, true, Book.Interface)!, b.Find(1, true, Book.World)!);
        game.Part<Pages>().Tidy();

        Assert.Equal(SKColors.Red, Pixel(copies.Item1));
        Assert.Equal(SKColors.Blue, Pixel(copies.Item2));

        static SKColor Pixel(Print print)
        {
            using var pixels = print.Page!.Copy(print.Region, null);
            return pixels.GetPixel(8, 8);
        }
    }

    [Fact]
    public void A_packed_picture_comes_back_as_it_was()
    {
        var pixels = new SKBitmap(90, 70);
        using (var canvas = new SKCanvas(pixels))
            canvas.DrawCircle(40, 30, 25, new() { Color = SKColors.Teal.WithAlpha(90), IsAntialias = true });
        using var packed = new PackedPicture(pixels.ToImage());

        using var unpacked = SKBitmap.FromImage(packed.Unpack());

        Assert.Equal(pixels.Pixels, unpacked.Pixels);
    }

    [Fact]
    public void The_room_of_a_picture_that_was_given_back_serves_the_next_one_and_shows_nothing_of_the_old()
    {
        var full = new SKBitmap(50, 50);
        full.Erase(SKColors.Red);
        var (stays, goes) = (new Sprite("stays", full.ToImage()), new Sprite("goes", full.ToImage()));
        // Keeps the page alive, so that what is reused below is the room on it and not a new page.
        stays.Find(1, true);
        var room = goes.Find(1, true)!.Region;
        goes.Dispose();
        game.Part<Pages>().Tidy();

        var empty = new SKBitmap(48, 48);
        empty.Erase(SKColors.Transparent);
        var next = new Sprite("next", empty.ToImage());

        // The new picture is a little smaller and fully transparent, so any red left from the old
        // one would show in its copy.
        Assert.Equal(room.Location, next.Find(1, true)!.Region.Location);
        Assert.All(next.Copy().Pixels, pixel => Assert.Equal(0, pixel.Alpha));
    }

    [Fact]
    public void No_edge_of_a_picture_touches_what_lay_there_before()
    {
        var old = new SKBitmap(100, 100);
        old.Erase(SKColors.Red);
        var (stays, goes) = (new Sprite("stays", old.ToImage()), new Sprite("goes", old.ToImage()));
        _ = (stays.Find(1, true), goes.Find(1, true));
        goes.Dispose();
        game.Part<Pages>().Tidy();

        // the second one fills the rest of that room, below the first, and reaches further
        foreach (var (width, height) in new[] { (74, 90), (98, 8) })
        {
            var empty = new SKBitmap(width, height);
            empty.Erase(SKColors.Transparent);
            var print = new Sprite("new", empty.ToImage()).Find(1, true)!;
            // Takes one pixel more on each side than the picture has, since scaled drawing also
            // reads the neighbours of an edge.
            using var around = print.Page!.Copy(SKRectI.Inflate(print.Region, 1, 1), null);
            Assert.All(around.Pixels, pixel => Assert.Equal(0, pixel.Alpha));
        }
    }

    [Fact]
    public void A_picture_that_waits_for_the_world_to_be_drawn_is_seen_in_the_interface()
    {
        var pages = game.Part<Pages>();
        var sprite = new Sprite("a", Quarters(red, green, blue, Colour.White));
        // Nothing has drawn the world yet, so this print is still waiting when the interface asks
        // for the same picture.
        var waiting = sprite.Find(1, true, Book.World)!;
        pages.Tidy();
        var shown = sprite.Find(1, true)!;
        pages.Tidy();

        Assert.NotSame(waiting.Page, shown.Page);
        // Lime is the full green of the upper right field. It must be on both pages, so neither
        // copy may be taken from a page that is still empty.
        Assert.Contains(SKColors.Lime, shown.Page!.Copy(shown.Region, null).Pixels);
        Assert.Contains(SKColors.Lime, waiting.Page!.Copy(waiting.Region, null).Pixels);
    }

    [Fact]
    public void A_picture_made_ready_for_the_world_is_seen_in_the_interface_while_the_world_opens()
    {
        Screen.World = Matrix3x2.CreateScale(100);
        var (first, second) = (
            new Sprite("a", Quarters(red, red, red, red)),
            new Sprite("b", Quarters(blue, blue, blue, blue))
        );
        // Both are laid in the world's book first, but only one is shown by the world. The canvas
        // has to get the other without waiting for the world.
        _ = (first.Find(1, true, Book.World), second.Find(1, true, Book.World));
        World("world", Colour.White, 1).Sprite = first;
        Child(new Node("root").Add<Canvas>().Node, new(200, 0, 100, 100)).Add<Patch>().Sprite = second;

        Assert.Equal(["#FF0000FF", "#0000FFFF"], Row(20, 20, 250));
    }

    /// <summary>Those of a battle wait until it is seen. Meanwhile the interface's are moved and given back.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_world_that_waits_shows_pictures_of_the_interface_as_they_were(bool moves)
    {
        var pages = game.Part<Pages>();
        // Gives the world's book something of its own first, which nothing has drawn.
        new Sprite("other", Quarters(green, green, green, green)).Find(1, true, Book.World);
        var shared = new Sprite("shared", Quarters(red, red, red, red));
        shared.Find(1, true);
        // The world now needs a copy of what lies in the interface's book. Before that is read,
        // the source is moved in one case and given back in the other.
        var seen = shared.Find(1, true, Book.World)!;
        if (moves)
        {
            Screen.Fit(2080, 1560);
            pages.Gather();
        }
        else
        {
            shared.Dispose();
            pages.Tidy();
            seen = new Sprite("next", Quarters(red, red, red, red)).Find(1, true, Book.World)!;
        }
        pages.Tidy();

        using var pixels = seen.Page!.Copy(seen.Region, null);
        Assert.All(pixels.Pixels, pixel => Assert.Equal(SKColors.Red, pixel));
    }

    [Fact]
    public void The_same_scene_gives_the_same_bytes_and_costs_no_memory()
    {
        var root = Canvas("root", 0, Colour.White).Node;
        var sprite = new Sprite("a", Quarters(red, green, blue, Colour.White));
        for (var i = 0; i < 200; i++)
        {
            // Overlapping, turned and half transparent, so any change in order or rounding would
            // alter the bytes.
            var patch = Child(root, new(i * 2, i, 30, 20)).Add<Patch>();
            patch.Sprite = sprite;
            patch.Node.Angle = i * 7;
            patch.Colour = new(i / 200f, 1, 1, .7f);
        }
        using var first = Painter.Picture(520, 390);
        using var second = Painter.Picture(520, 390);
        Assert.Equal(first.Bytes, second.Bytes);

        using var canvas = new SKCanvas(first);
        // Drawn once before the count starts, so what is made on the first use does not weigh in.
        // After that ten drawings of 200 patches may take 5000 bytes together, which leaves no
        // room for even one object per patch.
        Painter.Draw(canvas, true);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            Painter.Draw(canvas, true);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 5000);
    }

    [Fact]
    public void Only_what_lies_behind_the_cover_may_come_later()
    {
        var canvases = Enumerable.Range(0, 3).Select(i => Canvas($"{i}", i, Colour.Black).Node).ToList();
        var drawn = canvases.ConvertAll(canvas => canvas.Add<Witness>());
        bool[] Hidden()
        {
            // This canvas paints nothing, but each Draw is still called, and that is all the
            // witnesses need.
            Painter.Draw(new SKNoDrawCanvas(520, 390), false);
            return [.. drawn.Select(d => d.WasHidden)];
        }

        Painter.Cover = canvases[1];
        // The canvas below the cover is hidden; the cover itself and the one above it are not.
        Assert.Equal([true, false, false], Hidden());
        canvases[1].Destroy();
        // A destroyed cover hides nothing, even though Painter.Cover has not been reset.
        Assert.Equal([false, false, false], Hidden());
    }

    [Fact]
    public void One_fault_in_drawing_costs_only_that_object()
    {
        var log = new List<string>();
        Log.Written += line => log.Add(line.Tag);
        var root = Canvas("root", 0, Colour.Black).Node;
        new Node("bad", root).Add<Faulty>();
        Child(root, new(0, 0, 50, 50)).Add<Patch>().Colour = red;

        Assert.Equal(red, At(20, 20));
        // A second picture, so that the log can show that the same fault is told once and not with
        // each frame.
        Assert.Equal(red, At(20, 20));
        Assert.Equal(["root/root/bad (Faulty)"], log);
    }

    /// <summary>
    /// 251 spreads neighbouring numbers over different colours. The highest number in use, 899,
    /// gives 225649, which stays below the alpha byte.
    /// </summary>
    static SKColor ColourOf(int number) => new((uint)(0xFF000000 | number * 251));

    static SKImage Plain(int number, int width)
    {
        var picture = new SKBitmap(width, 100);
        picture.Erase(ColourOf(number));
        return picture.ToImage();
    }

    /// <summary>
    /// The size is in units of the world, so what is seen depends on Screen.World. Without a parent
    /// canvas the patch belongs to the world.
    /// </summary>
    static Patch World(
        string name,
        Colour colour,
        float size,
        string layer = WorldLayers.Default,
        int order = 0,
        float depth = 0
    )
    {
        var patch = new Node(name) { Size = new(size), Depth = depth }.Add<Patch>();
        (patch.Colour, patch.Layer, patch.Order) = (colour, layer, order);
        return patch;
    }

    /// <summary>
    /// The patch sits on the canvas's own node and so fills all of it. Tests that want a smaller
    /// field add one through Child.
    /// </summary>
    static Canvas Canvas(string name, int order, Colour colour)
    {
        var canvas = new Node(name).Add<Canvas>();
        canvas.Order = order;
        canvas.Node.Add<Patch>().Colour = colour;
        return canvas;
    }

    /// <summary>
    /// With anchors and pivot at zero, Place is the lower left corner, counted from the parent's
    /// lower left corner.
    /// </summary>
    static Node Child(Node parent, Rect at) =>
        new("", parent)
        {
            AnchorLow = default,
            AnchorHigh = default,
            Pivot = default,
            Place = at.Low,
            Size = at.Size,
        };

    /// <summary>Two by two coloured fields: upper left, upper right, lower left, lower right.</summary>
    static SKImage Quarters(params ReadOnlySpan<Colour> colours)
    {
        using var surface = SKSurface.Create(new SKImageInfo(32, 32));
        using var paint = new SKPaint();
        for (var i = 0; i < 4; i++)
        {
            paint.Color = colours[i];
            // Skia counts rows from above: i = 1 goes to (16, 0), the upper right, and i = 2 to
            // (0, 16), the lower left.
            surface.Canvas.DrawRect(i % 2 * 16, i / 2 * 16, 16, 16, paint);
        }
        return surface.Snapshot();
    }

    /// <summary>The picture's colour at a place in interface units, from the lower left.</summary>
    static Colour At(int x, int y) => Colour.Parse(Row(y, x)[0]);

    /// <summary>
    /// Draws the scene once and reads all places from that picture. y counts from below, so y = 80
    /// is the pixel row 309 of 390.
    /// </summary>
    static string[] Row(int y, params ReadOnlySpan<int> xs)
    {
        using var picture = Painter.Picture(520, 390);
        var row = new string[xs.Length];
        for (var i = 0; i < xs.Length; i++)
        {
            var c = picture.GetPixel(xs[i], 389 - y);
            row[i] = $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}{c.Alpha:X2}";
        }
        return row;
    }

    sealed class Patch : Graphic
    {
        public Sprite? Sprite;

        public override void Draw(Pen pen)
        {
            if (Sprite == null)
                pen.Fill(Node.Rect, Colour);
            else
                pen.Quad(Sprite, Node.Rect, Colour);
        }
    }

    /// <summary>
    /// The least that makes a node a group. As it begins, with an alpha of 1 and no clip, it
    /// changes nothing.
    /// </summary>
    sealed class Veil : Component, IDrawGroup
    {
        public float Alpha { get; set; } = 1;
        public ClipShape? Clip { get; set; }
    }

    sealed class Witness : Graphic
    {
        public bool WasHidden;

        /// <summary>
        /// Notes what the baking is told while this object is drawn, since IsHidden depends on the
        /// canvas whose turn it is.
        /// </summary>
        public override void Draw(Pen pen) => WasHidden = Context.Current.Part<Baking>().IsHidden;
    }

    sealed class Faulty : Graphic
    {
        public override void Draw(Pen pen)
        {
            // Pushed and not taken back before the throw. The painter has to undo it, or the red
            // patch after it would come out half faded.
            pen.Push(.5f);
            throw new InvalidOperationException("broken");
        }
    }
}

static class Pictures
{
    public static SKImage ToImage(this SKBitmap bitmap) => SKImage.FromBitmap(bitmap);
}
