using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class AppTrackingTests : IDisposable
{
    const int Played = 100;

    readonly Stage stage = new();
    readonly Phone phone = new();
    readonly Tracker tracker = new();
    readonly ChronometerFeature clock = new(new(), new AppEvents());
    readonly AppTrackingFeature tracking;
    readonly JsonArray patch = [];

    public AppTrackingTests()
    {
        GameCoreContent.Register();
        Network.Handler = new NoServer();
        var alerts = new AlertsFeature
        {
            Root = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas").AlertsRoot,
        };
        tracking = new(new(), phone) { Trackers = { tracker } };
        var features = new FeatureStorage(alerts, clock, new TRZAFilesFeature(), tracking);
        features.Initialize(new()).Forget();
        stage.Until(() => tracking.InitState == InitializeState.Initialized);
        var time = new PLong(Played).ToString();
        clock.PrepareFromSave(new JsonObject { ["tt"] = time, ["ssntm"] = time });
    }

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("Undefined", "allowButton", "Authorized", "AppTrackingAuthorized", true)]
    [InlineData("Undefined", "allowButton", "Denied", "AppTrackingDenied", false)]
    [InlineData("Undefined", "notNowButton", "Authorized", "AppTrackingDecisionDelayed", null)]
    [InlineData("Denied", "allowButton", "Authorized", "AppTrackingAuthorizedAfterSettings", true)]
    [InlineData("Denied", "allowButton", "Denied", "AppTrackingDeniedAfterSettings", false)]
    [InlineData("Restricted", null, "Authorized", "AppTrackingRestricted", null)]
    [InlineData("Authorized", null, "Authorized", "AppTrackingAuthorized", null)]
    public async Task The_player_is_asked_by_the_game_then_by_the_system(
        string before,
        string? pressed,
        string after,
        string outcome,
        bool? tracked
    )
    {
        Set("enabled", true);
        phone.Status = Enum.Parse<AppTrackingStatus>(before);
        phone.Next = Enum.Parse<AppTrackingStatus>(after);

        var request = tracking.TryToRequestAppTrackingAuthorization();
        stage.Run(.5f);
        if (pressed != null)
        {
            Assert.False(request.IsCompleted);
            stage.Click(pressed);
            stage.Run(1);
        }

        Assert.Equal(outcome, $"{await request}");
        Assert.Equal(tracked, tracker.Status);
        Assert.Null(stage.Find("allowButton"));
    }

    [Theory]
    [InlineData("min_online_time", Played, "AppTrackingAuthorized")]
    [InlineData("min_online_time", Played + 60, "NotEnoughOnlineTime")]
    [InlineData("min_offline_time", Played + 60, "NotEnoughOfflineTime")]
    [InlineData("min_session_time", Played + 60, "NotEnoughSessionTime")]
    [InlineData("enabled", 0, "Disabled")]
    public async Task He_is_left_alone_until_it_is_time(string parameter, int value, string outcome)
    {
        phone.Status = AppTrackingStatus.Authorized;
        Set("enabled", true);
        Set(parameter, parameter == "enabled" ? false : value);

        Assert.Equal(outcome, $"{await tracking.TryToRequestAppTrackingAuthorization()}");
    }

    [Fact]
    public async Task Who_puts_it_off_is_left_alone_for_a_while_also_at_the_very_beginning_of_a_game()
    {
        clock.PrepareFromSave(new JsonObject { ["tt"] = new PLong(0).ToString() });
        Set("enabled", true);
        Set("time_between_alerts", 60);
        var request = tracking.TryToRequestAppTrackingAuthorization();
        stage.Run(.5f);
        stage.Click("notNowButton");
        Assert.Equal("AppTrackingDecisionDelayed", $"{await request}");

        var second = tracking.TryToRequestAppTrackingAuthorization();

        Assert.True(second.IsCompleted);
        Assert.Equal("NotEnoughTimePassedFromPreviousAttempt", $"{await second}");
    }

    void Set(string parameter, JsonNode value)
    {
        patch.Add(
            new JsonObject
            {
                ["op"] = parameter == "enabled" ? "replace" : "add",
                ["path"] = parameter,
                ["value"] = value,
            }
        );
        Assert.True(tracking.ApplyConfigurationPatch(patch));
    }

    sealed class Tracker : IAppTracker
    {
        public bool? Status;

        public void SetTrackingStatus(bool status) => Status = status;
    }

    sealed class Phone : AppTrackingProvider
    {
        public AppTrackingStatus Status;
        public AppTrackingStatus Next;

        public override Task<AsyncResult<AppTrackingStatus>> GetAppTrackingStatusAsync() =>
            Task.FromResult(new AsyncResult<AppTrackingStatus>(Status));

        public override Task<AsyncResult<bool>> GetAdvertisingIdAvailability() =>
            Task.FromResult(new AsyncResult<bool>(false));

        public override Task<AsyncResult<string>> GetAdvertisingIdAsync() => throw new NotSupportedException();

        public override Task<AsyncResult<AppTrackingStatus>> RequestAppTrackingAuthorizationAsync()
        {
            Status = Next;
            return GetAppTrackingStatusAsync();
        }

        public override void RequestAppTrackingSystemSettings() => Status = Next;
    }
}
