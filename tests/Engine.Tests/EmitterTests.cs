/*
 * Checks an emitter's lifetime by stepping Loop.Frame, 60 frames to the second, and reading
 * Playing and Flying. New builds the emitter and Run advances time. The helper Flying also calls
 * Simulate before it counts, so a test chooses whether anything simulates meanwhile.
 */
namespace Vendral.Engine.Tests;

public sealed class EmitterTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(1, 1.5f)]
    [InlineData(2, .75f)]
    public void An_emitter_that_nobody_draws_ends_on_time(float speed, float seconds)
    {
        var emitter = New();
        emitter.Speed = speed;

        Run(seconds - .05f);
        Assert.True(emitter.Playing);
        Run(.1f);
        Assert.False(emitter.Playing);
        Assert.Equal(0, emitter.Flying);
    }

    [Fact]
    public void Particles_come_at_once_and_by_and_by_and_die()
    {
        var emitter = New();

        // The samples are 10 + 5, then 10 + 10; after that the first ten are dead, leaving 10, 10,
        // 5 and 0.
        Assert.Equal([15, 20, 10, 10, 5, 0], Enumerable.Range(0, 6).Select(_ => Flying(emitter, .25f)));
    }

    [Fact]
    public void One_that_was_out_of_sight_for_long_comes_back_as_it_would_have_been()
    {
        var emitter = New();
        emitter.Loops = true;
        emitter.Count = 0;
        emitter.Play();
        Run(100);

        // No frame runs here, so one Simulate catches up on 100 seconds: 20 a second living half a
        // second makes 10.
        Assert.Equal(10, Flying(emitter, 0));
        emitter.Stop();
        Assert.Equal(5, Flying(emitter, .25f));
        emitter.Stop(true);
        Assert.Equal((0, false), (emitter.Flying, emitter.Playing));
    }

    /// <summary>Ten at once, then 20 a second for a second, each lasting half a second.</summary>
    static Emitter New()
    {
        // Inactive until configured, because activation starts the emitter with these settings.
        var node = new Node(active: false);
        var emitter = node.Add<Emitter>();
        (emitter.Count, emitter.Rate, emitter.Lasts) = (10, 20, new(.5f));
        node.Active = true;
        return emitter;
    }

    static int Flying(Emitter emitter, float after)
    {
        Run(after);
        emitter.Simulate();
        return emitter.Flying;
    }

    static void Run(float seconds)
    {
        // Rounding keeps a product just below a whole number from losing a frame in the cast.
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--)
            Loop.Frame();
    }
}
