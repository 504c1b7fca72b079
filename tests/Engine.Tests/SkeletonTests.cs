/*
 * Checks how a skeleton plays animations, reports notices and events, and tells where its points
 * are. The constructor writes a look, a drawing and a rig into a temporary content folder, loads
 * the look into a skeleton and logs what Noticed reports. The tests then play an animation and
 * move time on with Update, or let Loop.Frame do it through a SkeletonView. Expected numbers
 * follow from the small rig in the constructor.
 */
using SkiaSharp;

namespace Vendral.Engine.Tests;

public sealed class SkeletonTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory("vendral").FullName;
    readonly Context game;
    readonly Skeleton skeleton = new();
    readonly List<string> log = [];

    public SkeletonTests()
    {
        // an arm that hangs at (10, 20) and turns a quarter clockwise within a second; its hand is 10 below the joint
        Write(
            "views/looks/tin.json",
            """{ "rig": "arm", "art": "tin", "animations": { "attack_1": "swing", "idle_1": "nod" } }"""
        );
        Write(
            "tin.svg",
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 50"><g id="arm"><g><path d="M28 30H32V40H28Z"/></g></g></svg>"""
        );
        // Drawing coordinates run downwards and count from the corner, figure coordinates run
        // upwards from the foot: the arm at (30, 30) with the foot at (20, 50) gives (10, 20). The
        // events of the swing are out of order on purpose of the order test, which expects them by
        // time.
        Write(
            "skeletons/arm.json",
            """
            {
              "foot": [20, 50],
              "bones": { "body": { "at": [20, 50] }, "arm": { "in": "body", "at": [30, 30] } },
              "draw": ["arm"],
              "points": { "hand": { "in": "arm", "at": [30, 40] } },
              "animations": {
                "swing": { "length": 1, "events": { "hit-1": 0.12, "start": 0, "hit-0": 0.1 }, "keys": [{ "at": 1, "arm": 90 }] },
                "nod": { "length": 0.3, "events": { "beat": 0.1 } }
              }
            }
            """
        );
        game = new(new() { Content = content });
        skeleton.Set(Assets.Load<Look>("views/looks/tin"));
        // An event is logged by its bare name, other notices as animation and kind. The animation
        // carries the look's name, such as attack_1, not the rig's swing.
        skeleton.Noticed += (notice, track, name) => log.Add(name ?? $"{track.Animation} {notice}");
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(content, true);
    }

    [Fact]
    public void Every_event_on_the_way_comes_once_and_in_order()
    {
        skeleton.Play("attack_1", false);
        // Drops the Start notice of Play. The event at time 0 is still to come, with the first
        // Update.
        log.Clear();

        skeleton.Update(.05f);
        // Reaches 0.2 and so passes both hits, at 0.1 and 0.12, in one step. The next step passes
        // the end at 1, and the last one must add nothing.
        skeleton.Update(.15f);
        skeleton.Update(1);
        skeleton.Update(1);

        Assert.Equal(["start", "hit-0", "hit-1", "attack_1 Complete"], log);
    }

    [Fact]
    public void A_loop_completes_as_often_as_the_time_holds_rounds()
    {
        skeleton.Play("idle_1", true);
        log.Clear();

        skeleton.Speed = 2;
        // 0.36 at double speed is 0.72 of animation time: beats at 0.1, 0.4 and 0.7, ends of the
        // 0.3 long round at 0.3 and 0.6.
        skeleton.Update(.36f);

        Assert.Equal(["beat", "idle_1 Complete", "beat", "idle_1 Complete", "beat"], log);
    }

    [Fact]
    public void Another_animation_ends_the_one_before()
    {
        skeleton.Play("idle_1", true);
        log.Clear();

        Assert.Null(skeleton.Play("attack", false));
        skeleton.Play("attack_1", false);
        // Clear ends the track without an Interrupt, unlike the change to another animation above.
        skeleton.Clear();

        Assert.Equal(
            ["idle_1 Interrupt", "idle_1 End", "idle_1 Dispose", "attack_1 Start", "attack_1 End", "attack_1 Dispose"],
            log
        );
    }

    [Fact]
    public void A_handler_that_plays_something_else_hears_no_more_of_the_old()
    {
        skeleton.Noticed += (_, _, name) =>
        {
            if (name == "hit-0")
                skeleton.Play("idle_1", true);
        };
        skeleton.Play("attack_1", false);

        // Both hits fall into this one step, so the change made at hit-0 has to stop the walk
        // through the remaining events.
        skeleton.Update(2);

        Assert.DoesNotContain("hit-1", log);
        Assert.Equal("idle_1", skeleton.Track!.Animation);
    }

    [Theory]
    [InlineData(0, 1, 10, 10)]
    [InlineData(1, 1, 0, 20)] // a quarter clockwise: from below the joint to its left
    [InlineData(1, -1, 0, 20)]
    [InlineData(0, -1, -10, 10)]
    public void Points_are_where_the_figure_has_them_now(float time, float flip, float x, float y)
    {
        skeleton.Flip = flip;
        skeleton.Play("attack_1", false);
        skeleton.Update(time);

        Assert.True(Vector2.Distance(new(x, y), skeleton.Point("hand")!.Value) < 1e-4);
        // Point names are case-sensitive, and an unknown one gives null.
        Assert.Null(skeleton.Point("Hand"));
    }

    [Fact]
    public void What_follows_a_point_takes_the_place_but_not_the_turn()
    {
        var view = new Node { Position = new(100, 0), Scale = new(2) }.Add<SkeletonView>();
        view.Skeleton.Set(Assets.Load<Look>("views/looks/tin"));
        view.Auto = Loop.Scaled;
        view.Skeleton.Play("attack_1", false);
        var follower = new Node().Add<FollowBone>();
        (follower.View, follower.Name) = (view, "hand");

        // One frame more than the 60 of a second, so that the swing has surely reached its end and
        // holds the last pose.
        for (var i = 0; i < 61; i++)
            Loop.Frame();

        // The hand ends at (0, 20) in the figure; doubled and moved by 100 that is (100, 40).
        Assert.True(Vector2.Distance(new(100, 40), follower.Node.World) < .01f);
        Assert.Equal(0, follower.Node.Angle);
        // Comes from the 40 by 50 view box around the foot, (-20, 0, 40, 50), doubled and moved by
        // 100, not from the much smaller path.
        Assert.Equal(new Rect(60, 0, 80, 100), view.Bounds);
    }

    [Fact]
    public void Figures_in_motion_are_drawn_without_garbage()
    {
        var view = new Node { Scale = new(.5f) }.Add<SkeletonView>();
        // The view has its own skeleton, so the logging handler of the constructor, which builds
        // strings, does not disturb the count.
        view.Skeleton.Set(Assets.Load<Look>("views/looks/tin"));
        view.Skeleton.Play("attack_1", true);
        using var canvas = new SKNoDrawCanvas(100, 100);
        var pen = new Pen();
        pen.Begin(canvas, true);
        pen.To = view.Node.ToWorld;
        // Lets one-time allocations happen first. 200 steps of 0.007 make 1.4, more than one
        // round; the measured ones go on to 2.1 and cross the loop's end again.
        for (var i = 0; i < 200; i++)
            Draw();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Draw();

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Draw()
        {
            view.Skeleton.Update(.007f);
            view.Draw(pen);
        }
    }

    void Write(string path, string text)
    {
        path = Path.Combine(content, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
