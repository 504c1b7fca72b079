/*
 * Checks that AppEvents passes the pause and quit signals of Loop to its listeners from the lowest
 * priority up, and that one failing listener stops none after it. Each Listener writes into the
 * shared list told, whose order is the result.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class AppEventsTests : IDisposable
{
    readonly Context game = new();
    readonly List<int> told = [];

    public void Dispose() => game.Dispose();

    sealed class Listener(int priority, List<int> told) : IAppPauseListener, IAppQuitListener
    {
        public int Priority => priority;

        public void OnAppPaused()
        {
            // Noted before the throw, so the failing listener shows up in the order as well.
            told.Add(priority);
            if (priority == 0)
                throw new InvalidOperationException("broken");
        }

        public void OnAppQuit() => told.Add(priority * 10);
    }

    [Fact]
    public void Listeners_hear_by_priority_and_none_silences_the_rest()
    {
        Log.Written += _ => { };
        var events = new AppEvents();
        var late = new Listener(4, told);
        Assert.True(events.AddAppPauseListener(late));
        Assert.False(events.AddAppPauseListener(late));
        Assert.False(events.AddAppPauseListener(null));
        events.AddAppPauseListener(new Listener(-10, told));
        events.AddAppPauseListener(new Listener(0, told));
        events.AddAppQuitListener(late);

        Loop.Pause();
        Assert.Equal([-10, 0, 4], told);
        Assert.True(events.RemoveAppPauseListener(late));
        Assert.False(events.RemoveAppPauseListener(late));
        Loop.Resume();
        Loop.Pause();
        Loop.Quit();
        // The second pause lacks 4, but quitting still gives 4 * 10 = 40: removal from the pause
        // listeners leaves the quit registration alone.
        Assert.Equal([-10, 0, 4, -10, 0, 40], told);
    }
}
