namespace Vendral.Engine.Tests;

public sealed class LoopTests : IDisposable
{
    readonly Context game = new();
    readonly List<string> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Advance_makes_up_at_most_six_steps_and_keeps_a_remainder()
    {
        Loop.TimeScale = 2;

        Assert.Equal(6, Loop.Advance(5));
        Assert.Equal(.1, Loop.Real.Now, 5);
        Assert.Equal(.2, Loop.Scaled.Now, 5);
        Assert.Equal(0, Loop.Advance(.01f));
        Assert.Equal(1, Loop.Advance(.01f));
    }

    [Fact]
    public void Ten_seconds_at_any_rate_are_six_hundred_steps()
    {
        for (var i = 0; i < 1440; i++)
            Loop.Advance(1 / 144f);

        Assert.InRange(Loop.Count, 599, 600);
    }

    [Fact]
    public void Real_waits_end_and_fixed_steps_run_while_the_time_scale_is_0()
    {
        Loop.TimeScale = 0;
        var steps = new Node().Add<Steps>();
        var scaled = Wait.Seconds(.1f);
        var real = Wait.Seconds(1, Loop.Real);

        for (var i = 0; i < 60; i++)
            Loop.Frame();

        Assert.False(scaled.IsCompleted);
        Assert.True(real.IsCompleted);
        Assert.Equal(60, steps.Count);
    }

    [Fact]
    public void Waiters_of_a_completion_go_on_in_order_before_Set_returns()
    {
        var value = new Completion<int>();
        for (var i = 1; i <= 3; i++)
            Follow(i).Forget();

        value.Set(7);
        log.Add("set");

        Assert.Equal(["1:7", "2:7", "3:7", "set"], log);

        async Task Follow(int who) => log.Add($"{who}:{await value}");
    }

    [Fact]
    public void What_a_battle_pass_completes_goes_on_in_the_next_frame()
    {
        var value = new Completion<bool>();
        Follow().Forget();
        var main = game.Part<MainThread>();

        main.Hold();
        value.Set(true);
        main.Release();
        Assert.Empty(log);
        Loop.Frame();

        Assert.Equal(["on"], log);

        async Task Follow()
        {
            await value;
            log.Add("on");
        }
    }

    [Fact]
    public void A_destroyed_component_ends_its_waits_in_silence()
    {
        Log.Written += line => log.Add(line.Text);
        var node = new Node();
        node.Add<Waiter>().Log = log;
        Loop.Frame();

        node.Destroy();

        Assert.Equal(["finally"], log);
    }

    [Fact]
    public void A_sleeping_computer_shows_as_a_pause()
    {
        var now = 100.0;
        Loop.UseBootClock(() => now);
        Loop.Paused += () => log.Add($"paused {Loop.SinceBoot}");
        Loop.Resumed += () => log.Add($"resumed {Loop.SinceBoot}");

        now = 160;
        Loop.Advance(60);

        Assert.Equal(["paused 100", "resumed 160"], log);
        Assert.Equal(6, Loop.Count);
    }

    [Fact]
    public void Minimised_games_run_no_frame_and_make_up_none()
    {
        Loop.Pause();
        Assert.Equal(0, Loop.Advance(60));
        Loop.Resume();

        Assert.Equal(1, Loop.Advance(.017f));
    }

    [Fact]
    public void Games_on_two_threads_do_not_touch_each_other()
    {
        Loop.Frame();
        var other = new Thread(() =>
        {
            using var second = new Context();
            Loop.TimeScale = 3;
            for (var i = 0; i < 10; i++)
                Loop.Frame();
        });
        other.Start();
        other.Join();

        Assert.Equal((1, 1), (Loop.Count, Loop.TimeScale));
    }

    sealed class Steps : Component
    {
        public int Count;

        protected override void FixedStep() => Count++;
    }

    sealed class Waiter : Component
    {
        public List<string> Log = null!;

        protected override void Started() => Run().Forget();

        async Task Run()
        {
            try
            {
                await Seconds(10);
            }
            finally
            {
                Log.Add("finally");
            }
        }
    }
}
