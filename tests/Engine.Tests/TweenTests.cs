/*
 * Checks tweens, sequences and easings by stepping the game loop by hand and reading the node's
 * place, angle and scale. Run turns seconds into calls of Loop.Frame, at sixty frames a second, so
 * no test waits for real time. Callbacks write into the shared log through Tell, which adds the
 * node's X at that moment; the log thus shows both the order of the calls and how far the movement
 * had come. Maker and Picture are small components that give a tween a place to be made in and
 * something to fade.
 */
namespace Vendral.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    /// <summary>
    /// Loop and Tween are used through static members, so each test opens its own Context and
    /// disposes of it at the end.
    /// </summary>
    readonly Context game = new();
    readonly List<string> log = [];
    readonly Node node = new("node");

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_tween_made_in_an_update_first_moves_in_the_next_frame()
    {
        var maker = new Node().Add<Maker>();
        maker.Make = () => node.MoveX(10, .1f);
        var places = new List<float>();
        // A duration of .1 is six frames. The tween is made in frame 0, where X must still be 0,
        // moves in frames 1 to 6 and reaches 10 in the last of them.
        for (var i = 0; i <= 6; i++)
        {
            Loop.Frame();
            places.Add(node.Place.X);
        }

        Assert.Equal(0, places[0]);
        Assert.InRange(places[1], 1, 9);
        Assert.InRange(places[5], 1, 9.99f);
        Assert.Equal(10, places[6]);
    }

    [Fact]
    public void A_tween_without_duration_is_done_in_the_same_frame()
    {
        // The second tween is only made when the first one ends, and still both have to be done
        // after a single frame. A negative duration counts like zero.
        node.MoveX(10, -1).OnEnd(() => node.Grow(2, 0));
        Loop.Frame();

        Assert.Equal((10, 2), (node.Place.X, node.Scale.X));
    }

    [Fact]
    public void A_delayed_jump_starts_where_the_first_one_ended()
    {
        node.Jump(new(10, 0), 20, .6f).Ease(Ease.Linear);
        // Both jumps are made while the node is at 0, but the second takes its start when its
        // delay is over. Halfway through it, at .8 s, X is 12, the middle of 10 and 14, and the
        // height is its full 12.
        node.Jump(new(14, 0), 12, .4f).Delay(.6f).Ease(Ease.Linear);

        Run(.3f);
        Assert.Equal(20, node.World.Y, 1);
        Run(.3f);
        Assert.Equal(new(10, 0), Round(node.World));
        Run(.2f);
        Assert.Equal(new(12, 12), Round(node.World));
        Run(.2f);
        Assert.Equal(new(14, 0), node.World);
    }

    [Theory]
    // value after 1.25 rounds of 0 > 10, and at the end of 3 rounds
    [InlineData(Loops.Restart, 2.5f, 10)]
    [InlineData(Loops.Back, 7.5f, 10)]
    [InlineData(Loops.Add, 12.5f, 30)]
    public void A_repeated_tween_begins_again_turns_back_or_goes_on(Loops loops, float second, float end)
    {
        node.MoveX(10, 1).Ease(Ease.Linear).Loop(3, loops);
        var sequence = new Node();
        // The sequence has to repeat just as the single tween does, so both are held to the same
        // numbers.
        new Sequence(sequence).Then(sequence.TurnBy(10, 1).Ease(Ease.Linear)).Loop(3, loops);

        // A quarter into the second round Restart is at 2.5, Back at 10 - 2.5 = 7.5 and Add at 10
        // + 2.5 = 12.5. The third round of Back runs forwards again and so ends at 10.
        Run(1.25f);
        Assert.Equal((second, second), (MathF.Round(node.Place.X, 3), MathF.Round(sequence.Angle, 3)));
        Run(2);
        Assert.Equal((end, end), (MathF.Round(node.Place.X, 3), MathF.Round(sequence.Angle, 3)));
    }

    [Fact]
    public void Turns_add_up_beyond_a_full_circle()
    {
        node.Angle = 5;
        node.TurnBy(380, 1);
        Run(1);

        // The angle is not brought back into 0 to 360: 5 + 380 stays 385.
        Assert.Equal(385, node.Angle);
    }

    [Fact]
    public void A_sequence_hands_left_over_time_to_its_next_part()
    {
        new Sequence(node)
            .Then(.05f)
            .Then(node.MoveX(10, .05f).OnEnd(() => Tell("moved")))
            .With(node.Grow(2, .02f).OnEnd(() => Tell("grown")))
            .Then(() => Tell("called"))
            .Then(node.MoveX(0, .1f).Ease(Ease.Linear))
            .OnStart(() => Tell("start"))
            .OnEnd(() => Tell("end"));
        Loop.TimeScale = 9; // 0.15 s a frame

        // The first .15 s are spent as .05 on the pause, .05 on the way to 10 and .05 on half of
        // the way back, hence 5. The whole sequence lasts .2 s and ends in the second frame.
        Loop.Frame();
        Assert.Equal(5, node.Place.X, 3);
        Loop.Frame();

        Assert.Equal(["start 0", "moved 10", "grown 10", "called 10", "end 0"], log);
    }

    [Fact]
    public void An_endless_sequence_calls_in_every_round()
    {
        // A round lasts .2 s with the call in its middle, so .5 s hold calls at .1, .3 and .5. X
        // is 0 in each of them because a new round puts the node back to its start.
        new Sequence(node).Then(.1f).Then(() => Tell("call")).Then(node.MoveX(10, .1f)).Loop();
        Run(.5f);

        Assert.Equal(["call 0", "call 0", "call 0"], log);
    }

    [Fact]
    public void Completing_a_sequence_in_its_pause_leaves_out_the_calls_inside()
    {
        new Sequence(node)
            .Then(1)
            .Then(() => Tell("call"))
            .Then(node.MoveX(10, 1).OnEnd(() => Tell("part")))
            .OnEnd(() => Tell("end"));
        Run(.5f);

        // Passing true brings the node to its end at 10 and calls the sequence's own OnEnd, but
        // neither the call nor the OnEnd of the part. The second Stop finds nothing left to end,
        // so "end" is logged once.
        Tween.Stop(node, true);
        Tween.Stop(node, true);
        Run(3);

        Assert.Equal(["end 10"], log);
    }

    [Fact]
    public void Stopping_a_picture_leaves_its_object_moving()
    {
        var image = node.Add<Picture>();
        image.FadeTo(0, 1);
        var walk = node.MoveX(10, 1).OnEnd(() => Tell("end"));
        Run(.5f);

        // The fade belongs to the component and the walk to the node, so this ends the fade alone.
        // StopAll on the node then ends the walk as well.
        Tween.Stop(image);
        var alpha = image.Colour.A;
        Run(.2f);
        var x = node.Place.X;
        Tween.StopAll(node);
        Run(1);

        Assert.Equal((alpha, x), (image.Colour.A, node.Place.X));
        Assert.InRange(x, 8, 9.9f);
        // A stopped tween counts as over, although its OnEnd was not called.
        Assert.True(walk.Over);
        Assert.Empty(log);
    }

    [Fact]
    public void Awaited_tweens_go_on_when_they_end_or_stop_and_are_cancelled_with_their_object()
    {
        var second = new Node("second");
        var third = new Node("third");
        Follow(node).Forget();
        Follow(second).Forget();
        Follow(third).Forget();
        Run(.5f);

        Tween.Stop(second);
        third.Destroy();
        Run(1);

        Assert.Equal(["second", "third is gone", "node"], log);

        async Task Follow(Node n)
        {
            try
            {
                // OnEnd may run for the first node only, the one whose tween reaches its end.
                // After Stop the await simply goes on, and after Destroy it throws
                // OperationCanceledException.
                await n.MoveX(10, 1).OnEnd(() => Assert.Equal(node, n));
                log.Add(n.Name);
            }
            catch (OperationCanceledException)
            {
                log.Add($"{n.Name} is gone");
            }
        }
    }

    [Fact]
    public void Running_tweens_make_no_garbage()
    {
        for (var i = 0; i < 50; i++)
            new Sequence(node).Then(node.Jump(new(5, 5), 1, .1f)).With(node.TurnBy(9, .1f)).Loop(-1, Loops.Back);
        // The first second takes up what is allocated once; after it the endless sequences must
        // run without a single byte.
        Run(1);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(1);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// An easing is given by name or as points of time and value. The value may go beyond 1 on the
    /// way, as with OutBack, but it has to begin at 0 and end at 1.
    /// </summary>
    [Theory]
    [InlineData("OutQuad", .75f)]
    [InlineData("InQuad", .25f)]
    [InlineData("InOutSine", .5f)]
    [InlineData("OutBack", 1.0877f)]
    [InlineData("0 0, .5 1.2, 1 1", 1.2f)]
    public void Easings_are_named_or_drawn(string text, float half)
    {
        var ease = Ease.Parse(text);

        Assert.Equal((0, half, 1), (ease.At(0), MathF.Round(ease.At(.5f), 4), ease.At(1)));
    }

    static void Run(float seconds)
    {
        // Rounding keeps a product that falls just short of a whole number from losing a frame.
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--)
            Loop.Frame();
    }

    static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3));

    void Tell(string what) => log.Add($"{what} {node.Place.X}");

    sealed class Maker : Component
    {
        public Action? Make;

        protected override void Update()
        {
            Make?.Invoke();
            // Make is cleared after the call, so later updates do not start further tweens.
            Make = null;
        }
    }

    sealed class Picture : Graphic
    {
        public override void Draw(Pen pen) { }
    }
}
