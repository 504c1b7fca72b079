/*
 * Checks how CoreDefaultsFeature tells its listeners of the connection and when it counts a new
 * session. A DispatchProxy takes the place of the game, and a Stage drives the frames. The session
 * test joins the feature to a ChronometerFeature through the same AppEvents, with a time server
 * and a boot clock that the test moves by hand.
 */
using System.Reflection;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Tests;

public sealed class CoreDefaultsTests
{
    /// <summary>
    /// Only the first call throws. The connection then reports a failure although sound was still
    /// called, and TellOfConnection repeats shaky alone.
    /// </summary>
    [Fact]
    public void A_listener_that_fails_holds_up_no_other_and_is_the_only_one_called_again()
    {
        using var stage = new Stage();
        var defaults = new CoreDefaultsFeature(new(), new AppEvents());
        List<string> calls = [];
        defaults.OnGameConnectedToCore += () =>
        {
            calls.Add("shaky");
            if (calls.Count == 1)
                throw new IOException();
        };
        defaults.OnGameConnectedToCore += () => calls.Add("sound");

        Assert.False(defaults.ConnectWithGame(DispatchProxy.Create<IGameAdapter, Game>(), null).Success);
        Assert.True(defaults.TellOfConnection().Success);

        Assert.Equal(["shaky", "sound", "shaky"], calls);
    }

    /// <summary>Shorter pauses leave the clock valid, longer ones wait for the server. Both count from the save.</summary>
    [Theory]
    [InlineData(100, 1)]
    [InlineData(300, 1)]
    [InlineData(301, 2)]
    public void Who_was_away_for_long_begins_a_new_session(int pause, int sessions)
    {
        using var stage = new Stage();
        var server = new TimeServer();
        Network.Handler = server;
        var sinceBoot = 1000.0;
        // The lambda reads the local variable anew at each call, so raising sinceBoot later moves
        // the clock.
        Loop.UseBootClock(() => sinceBoot);
        var events = new AppEvents();
        var clock = new ChronometerFeature(new(), events);
        var defaults = new CoreDefaultsFeature(new(), events);
        new FeatureStorage(clock, new TRZAFilesFeature(), defaults).Initialize(new()).Forget();
        stage.Until(() => defaults.InitState == InitializeState.Initialized);
        defaults.ConnectWithGame(DispatchProxy.Create<IGameAdapter, Game>(), null);

        Loop.Pause();
        // The save must come before the clocks move, because the pause is measured from it.
        clock.GenerateSaveData();
        sinceBoot += pause;
        server.Time = $"{TimeServer.Start + pause}";
        Loop.Resume();
        stage.Run(.1f);

        // 300 seconds still continue the session and 301 begin a second one. SessionTime then
        // starts again at 0, while OnlineTime keeps the pause in both cases.
        Assert.Equal(sessions, defaults.SessionsCount);
        Assert.Equal(sessions == 1 ? pause : 0, clock.SessionTime);
        Assert.Equal(pause, clock.OnlineTime);
    }
}
