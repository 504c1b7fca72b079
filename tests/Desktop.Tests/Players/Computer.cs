using Vendral.Desktop.Tours;
using Vendral.Game.State;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Desktop.Tests.Players;

/// <summary>One player's folder and clock, on which the game is started again and again.</summary>
sealed class Computer : IDisposable
{
    readonly TempFolder user = new();
    readonly ServerClock clock = new();
    int seed;

    /// <param name="prepare">Makes a veteran of the player, at the first start.</param>
    public Computer(int seed, Action<GameState>? prepare = null)
    {
        this.seed = seed * 1000;
        Start(prepare);
    }

    public Visit Visit { get; private set; } = null!;
    public Stage Stage => Visit.Stage;

    /// <summary>The player has chosen to leave the game.</summary>
    public bool HasQuit { get; private set; }

    /// <summary>Returns before the curtain of the new start has risen.</summary>
    /// <param name="isKilled">The game gets no chance to save.</param>
    public void Restart(int secondsLater, bool isKilled = false)
    {
        if (!isKilled)
            Device.Quit();
        Assert.Empty(Stage.Errors);
        Visit.Dispose();
        clock.Seconds += secondsLater;
        Start(null);
    }

    public void Minimise(int seconds)
    {
        var later = Loop.SinceBoot + seconds;
        Loop.Pause();
        clock.Seconds += seconds;
        Loop.UseBootClock(() => later);
        Loop.Resume();
        // until the server has answered the game goes by the computer's real clock, which lags behind this one
        Stage.Until(() => TimeModule.IsValid, 60);
    }

    public void Dispose()
    {
        // a save that is still being written would bring the folder back
        Device.Quit();
        Visit.Dispose();
        user.Dispose();
    }

    void Start(Action<GameState>? prepare)
    {
        (Visit, HasQuit) = (new(seed: seed += 50, user: user), false);
        Servers.Open(clock);
        Loop.At(FrameStep.Input, () => clock.Seconds += Loop.Step);
        Loop.Quitting += () => HasQuit = true;
        Visit.Start(prepare);
        Stage.Until(() => DInjector.HasRootWithTag("core") && DI.Get<TutorialController>("core") != null, 60);
    }

    sealed class ServerClock : TimeProvider
    {
        readonly DateTimeOffset begun = DateTimeOffset.UtcNow;

        public double Seconds { get; set; }

        public override DateTimeOffset GetUtcNow() => begun.AddSeconds(Seconds);
    }
}
