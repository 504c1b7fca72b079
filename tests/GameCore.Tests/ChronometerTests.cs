/*
 * Checks how ChronometerFeature adds up played and absent time from a server's signed time, the
 * time since boot and its own saved entry. Each call of Clock stands for a launch: it builds a new
 * feature and waits until it is initialized. A test that spans launches takes GenerateSaveData
 * from the old clock, changes the server or the boot time, and hands the save to the next clock
 * through PrepareFromSave. TimeServer answers the requests in place of the network, and all
 * launches of a test share it, Loop and sinceBoot.
 */
using System.Net;
using System.Text.Json.Nodes;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class ChronometerTests : IDisposable
{
    readonly Stage stage;
    readonly AlertsFeature alerts = new();
    readonly TimeServer server = new();
    /// <summary>
    /// Feeds both the boot clock and, through Watch, the computer's wall clock. Both therefore read
    /// 1000 at first, which is also the ActualTime expected when no server is believed.
    /// </summary>
    double sinceBoot = 1000;

    public ChronometerTests()
    {
        stage = new(Stage.SetupOf(1, null, null, null, null) with { Clock = new Watch(() => sinceBoot) });
        GameCoreContent.Register();
        Network.Handler = server;
        Loop.UseBootClock(() => sinceBoot);
        alerts.Root = new("alerts", Scenes.Current);
        alerts.Root.Add<Canvas>();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The limit lies at 120 seconds: a pause of 119 counts in full with no new request. At 120 the
    /// clock that may work without internet asks again and still counts the pause, while the strict
    /// one turns invalid and counts nothing. What is counted arrives as a single offline tick.
    /// </summary>
    [Theory]
    [InlineData(true, 119, 119, true, 1)]
    [InlineData(true, 120, 120, true, 2)]
    [InlineData(false, 119, 119, true, 1)]
    [InlineData(false, 120, 0, false, 1)]
    public void A_pause_counts_as_play_time_and_a_long_one_needs_the_server_again(
        bool withoutInternet,
        int pause,
        int counted,
        bool valid,
        int requests
    )
    {
        var clock = Clock(withoutInternet);
        var ticks = new List<TickEventArgs>();
        clock.Ticked.Subscribe(ticks.Add);

        Loop.Pause();
        sinceBoot += pause;
        Loop.Resume();
        stage.Run(.1f);

        Assert.Equal((counted, counted, valid), (clock.TotalTime, clock.AfterResumeTime, clock.IsValid));
        Assert.Equal(requests, server.Requests);
        Assert.Equal(counted > 0 ? [(counted, true)] : [], ticks.Select(t => ((int)t.DeltaSeconds, t.OfflineTick)));
    }

    /// <summary>
    /// The rows "soon", "0" and the huge numbers carry a correct signature, so they fail by their
    /// value alone. 253402300800 is one second more than DateTimeOffset can hold. The lone quote
    /// breaks the JSON of the answer itself.
    /// </summary>
    [Theory]
    [InlineData("{time}", "{KEY}", 200, true)]
    [InlineData("{time}", "{KEY}", 500, false)]
    [InlineData("{time}", "0123456789abcdef0123456789abcdef", 200, false)]
    [InlineData("soon", "{KEY}", 200, false)]
    [InlineData("0", "{KEY}", 200, false)]
    [InlineData("253402300800", "{KEY}", 200, false)]
    [InlineData("9223372036854775807", "{KEY}", 200, false)]
    [InlineData("-9223372036854775808", "{KEY}", 200, false)]
    [InlineData("\"", "", 200, false)]
    public void Only_a_signed_time_is_believed(string time, string key, int status, bool valid)
    {
        // Has to be written before Clock, because TimeServer signs with the secret found in these
        // settings during the request.
        Files.Write("servers.json", """{"time": {"address": "https://time.example", "secret": "hush"}}""");
        (server.Time, server.Key, server.Status) = (time.Replace("{time}", $"{TimeServer.Start}"), key, status);

        var clock = Clock();

        Assert.Equal(valid, clock.IsValid);
        if (valid)
            Assert.Equal(TimeServer.Start + 10, clock.ActualTime);
        else
            Assert.Equal(1000, clock.ActualTime);
    }

    /// <summary>
    /// The server's difference counts only if it was reached at both launches and did not go
    /// backwards, and then up to 365 days. Otherwise the 70 seconds of the boot clock count. A boot
    /// clock that fell from 1000 to 200 means a restart, so the 200 seconds since then are counted.
    /// </summary>
    [Theory]
    [InlineData(true, true, 5000, 70, 5000)]
    [InlineData(true, true, -5000, 70, 70)]
    [InlineData(true, true, int.MaxValue, 70, 365 * 24 * 3600)]
    [InlineData(true, false, 5000, 70, 70)]
    [InlineData(false, true, 5000, 70, 70)]
    [InlineData(false, false, 5000, -800, 200)]
    [InlineData(false, false, 5000, 0, 0)]
    public void The_time_between_two_launches_counts(
        bool onlineBefore,
        bool onlineAfter,
        int server,
        int boot,
        int counted
    )
    {
        // The parameter named server hides the field, hence the "this." wherever the fake server
        // is meant.
        this.server.Status = onlineBefore ? 200 : 500;
        var saved = Clock().GenerateSaveData();

        this.server.Time = $"{TimeServer.Start + server}";
        this.server.Status = onlineAfter ? 200 : 500;
        sinceBoot += boot;
        Loop.UseBootClock(() => sinceBoot);
        var next = Clock();
        next.PrepareFromSave(saved);

        Assert.Equal(counted, next.TotalTime);
    }

    /// <summary>
    /// Only hours beyond the latest one seen count: after 8, the steps 0, 3 and 6 add nothing and
    /// 10 adds 2. A fall from 1000 to 0 does not block the clock for 1000 hours, though: the rise
    /// to 26 holds back 24 and adds 2.
    /// </summary>
    [Theory]
    [InlineData(new[] { 8, 0, 8, 0, 8 }, 8)]
    [InlineData(new[] { 8, 0, 3, 6, 10 }, 10)]
    [InlineData(new[] { -20, 0, 5 }, 5)]
    [InlineData(new[] { -96_000, 5 }, 5)]
    [InlineData(new[] { 1000, 0, 24 + 2 }, 1002)]
    public void Hours_that_a_turned_clock_shows_again_count_once(int[] hoursAtStarts, int counted)
    {
        var clock = Clock();
        foreach (var hours in hoursAtStarts)
        {
            var saved = clock.GenerateSaveData();
            server.Time = $"{TimeServer.Start + hours * 3600}";
            clock = Clock();
            clock.PrepareFromSave(saved);
        }
        Assert.Equal(counted * 3600, clock.TotalTime);
    }

    [Fact]
    public void While_the_computer_runs_its_clock_can_be_set_to_anything()
    {
        Loop.Boot = "this morning";
        var clock = Clock();
        // Loop.Boot stays the same over all launches, so the boot clock outweighs the server: each
        // of the five adds its 600 seconds, whatever hour the server claims.
        foreach (var hours in new[] { 8, 0, 9000, -96_000, 0 })
        {
            var saved = clock.GenerateSaveData();
            server.Time = $"{TimeServer.Start + hours * 3600}";
            sinceBoot += 600;
            Loop.UseBootClock(() => sinceBoot);
            clock = Clock();
            clock.PrepareFromSave(saved);
        }
        Assert.Equal(5 * 600, clock.TotalTime);
    }

    /// <summary>Each has run for another time, which says nothing about the absence.</summary>
    [Theory]
    [InlineData("this morning")]
    [InlineData(null)]
    public void Two_computers_with_one_save_lend_each_other_no_hours(string? boot)
    {
        (Loop.Boot, Loop.Computer) = (boot, "laptop");
        var clock = Clock();
        for (var minutes = 10; minutes <= 40; minutes += 10)
        {
            var saved = clock.GenerateSaveData();
            server.Time = $"{TimeServer.Start + minutes * 60}";
            (sinceBoot, Loop.Computer) = minutes % 20 == 0 ? (1000 + minutes * 60, "laptop") : (2_000_000, "tower");
            // A new boot name at every launch, or none at all, leaves the boot clocks
            // incomparable. Going from 1000 on the laptop to 2,000,000 on the tower must add the
            // server's 600 seconds and not the difference of 1,999,000.
            Loop.Boot = boot == null ? null : boot + minutes;
            Loop.UseBootClock(() => sinceBoot);
            clock = Clock();
            clock.PrepareFromSave(saved);
        }
        Assert.Equal(40 * 60, clock.TotalTime);
    }

    [Fact]
    public void Frames_that_come_late_make_no_second_longer()
    {
        var clock = Clock();
        // Ten frames of 1.5 seconds must give 15: dropping the half second of each would give 10,
        // rounding each up 20.
        for (var pictures = 0; pictures < 10; pictures++)
        {
            sinceBoot += 1.5;
            Loop.Advance(1.5f);
        }
        Assert.Equal(15, clock.TotalTime);
        Assert.Equal(1, server.Requests);
    }

    [Fact]
    public void A_damaged_entry_sets_no_timer_back()
    {
        var clock = Clock();
        // Gives the clock a total that differs from zero, so that a reset by the unreadable entry
        // would show.
        clock.CountFrom(5000);
        clock.PrepareFromSave(new JsonObject { ["tt"] = "what?" });
        Assert.Equal(5000, clock.TotalTime);
    }

    /// <summary>
    /// A missing "stofft" takes the stored total of 500, while a stored value is kept as it is,
    /// even -1.
    /// </summary>
    [Theory]
    [InlineData(null, 500)]
    [InlineData(-1, -1)]
    [InlineData(20, 20)]
    public void An_entry_without_the_last_sight_of_a_server_counts_from_now(int? stored, long since)
    {
        var clock = Clock();
        var entry = new JsonObject { ["tt"] = new PLong(500).ToString() };
        if (stored != null)
            entry["stofft"] = stored;
        clock.PrepareFromSave(entry);
        Assert.Equal(since, clock.GenerateSaveData().Long("stofft"));
    }

    [Fact]
    public void Who_played_long_without_a_server_has_to_reach_it_first()
    {
        var clock = Clock();
        Assert.True(clock.CheckOffline().IsCompleted);
        var saved = clock.GenerateSaveData();

        server.Status = 500;
        sinceBoot += 172_800;
        Loop.UseBootClock(() => sinceBoot);
        clock = Clock();
        clock.PrepareFromSave(saved);
        var check = clock.CheckOffline();
        // The check stays open until a click on the button finds a working server. The status is
        // set before each click, so the first retry meets 500 and the second 200.
        for (var i = 0; i < 2; i++)
        {
            stage.Run(1);
            Assert.False(check.IsCompleted);
            server.Status = i == 0 ? 500 : 200;
            stage.Click("acceptButton");
        }
        stage.Run(1);

        Assert.True(check.IsCompletedSuccessfully);
    }

    ChronometerFeature Clock(bool withoutInternet = true)
    {
        var config = new ChronometerFeatureConfig
        {
            TimeModuleParams = new() { WorkWithoutInternet = withoutInternet },
        };
        var clock = new ChronometerFeature(config, new AppEvents());
        // The task is not awaited because initialization needs the stage to move on; Until runs it
        // until the state is reached.
        clock.Initialize(new(), new FeatureStorage(alerts, clock)).Forget();
        stage.Until(() => clock.InitState == InitializeState.Initialized);
        return clock;
    }
}

/// <summary>A computer's clock that goes right, from the first second of its age on.</summary>
sealed class Watch(Func<double> seconds) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(seconds());
}

/// <summary>Signs the time as a real server does.</summary>
sealed class TimeServer : HttpMessageHandler
{
    public const long Start = 1_800_000_000;

    public string Time = $"{Start}";
    public string Key = "{KEY}";
    public int Status = 200;
    public int Requests;

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
    {
        // Counted before the status is looked at, so failed answers count as requests too.
        Requests++;
        var salt = request.RequestUri!.Query.Split('=')[1];
        var signed = Security.GetMD5Hash(Time + salt + ServerSettings.Of("time").Secret, MD5Format.Upper);
        var key = Key.Replace("{KEY}", signed);
        // Time goes in unescaped, which lets a test break the document with a quote.
        var body = $$"""{"response": {"time": "{{Time}}", "out_key": "{{key}}"} }""";
        return Task.FromResult(new HttpResponseMessage((HttpStatusCode)Status) { Content = new StringContent(body) });
    }
}
