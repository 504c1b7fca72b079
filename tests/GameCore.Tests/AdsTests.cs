using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;

namespace Vendral.GameCore.Tests;

public sealed class AdsTests : IDisposable
{
    const string Everywhere = """{"default":{"mediation_sdk":1}}""";

    readonly Stage stage = new();
    readonly Service service = new();
    readonly Statistics statistics = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(Everywhere, true, "success", "ads_rew_start ads_10_watched ads_rew_view ads_view")]
    [InlineData(Everywhere, false, "skip", "ads_rew_start ads_rew_skip")]
    [InlineData(Everywhere, null, "7", "ads_rew_start ads_rew_error")]
    [InlineData("""{"fr":{"mediation_sdk":1}}""", true, "-1", "ads_rew_error")]
    [InlineData("""{"DE":{},"default":{"mediation_sdk":1}}""", true, "-2", "ads_rew_no_tap_n_reload")]
    public void A_show_has_one_outcome(string distribution, bool? isRewarded, string outcome, string events)
    {
        var manager = Start(distribution);
        (manager.AnalyticsAdapter, manager.State.ViewCounter) = (statistics, 9);
        service.Outcome = isRewarded is { } reward ? new(reward) : new(7, "");
        var told = new List<string>();

        manager.ShowRewarded(
            null,
            _ => told.Add("success"),
            () => told.Add("skip"),
            null,
            (c, _) => told.Add($"{c}"),
            ""
        );

        Assert.Equal([outcome], told);
        Assert.Equal($"ads_rew_request {events}", string.Join(' ', statistics.Events));
        Assert.Equal(distribution == Everywhere, manager.IsRewardedAdsAvailable);
    }

    [Fact]
    public void Failed_loads_are_repeated_and_told_once_statistics_listen()
    {
        service.LoadErrors = new([5, -103, 6]);
        var manager = Start(Everywhere);
        stage.Run(8.9f);
        Assert.False(manager.IsRewardedAdsAvailable);
        stage.Run(.3f);
        Assert.True(manager.IsRewardedAdsAvailable);

        manager.AnalyticsAdapter = statistics;
        Assert.Equal(["mediation_sdk_fail_load", "mediation_sdk_fail_load"], statistics.Events);
    }

    [Fact]
    public void Nobody_waits_for_ever_for_a_silent_service()
    {
        service.IsSilent = true;
        var load = Start(Everywhere).TryToLoadRewardedAdsAsync();
        stage.Until(() => load.IsCompleted, 11);
        Assert.True(load is { Result: false });
    }

    AdsManager Start(string distribution)
    {
        var parameters = new JsonObject
        {
            ["rewarded_distribution"] = JsonNode.Parse(distribution),
            ["mediation_sdk"] = new JsonObject(),
        };
        var defaults = RemoteParameters.Read<AdsDefaults>(parameters);
        var manager = new AdsManager(defaults.GetRewardedDistribution("de"), defaults.CreateModules(service));
        manager.ActivateModules(service).Forget();
        return manager;
    }

    sealed class Service : IMediationSdk, IAppTrackingStatusProvider
    {
        public Queue<long> LoadErrors = [];
        public AsyncResult<bool> Outcome;
        public bool IsSilent;
        bool isReady;

        public bool AuthorizationRequestedEarlier => false;

        public Task<AppTrackingStatus> GetStatusAsync() => Task.FromResult(AppTrackingStatus.Undefined);

        public void Start(string sdkKey) { }

        public bool IsReady(string unitId) => isReady;

        public Task<AsyncResult> Load(string unitId)
        {
            if (IsSilent)
                return new TaskCompletionSource<AsyncResult>().Task;
            isReady = !LoadErrors.TryDequeue(out var error);
            return Task.FromResult(new AsyncResult(error, null));
        }

        public Task<AsyncResult<bool>> Show(string unitId, Block onClick)
        {
            isReady = false;
            return Task.FromResult(Outcome);
        }
    }

    sealed class Statistics : IAnalyticsAdapter
    {
        public readonly List<string> Events = [];

        public void PostEvent(string eventName, Dictionary<string, object?> data, AdditionalProps additionalProps) =>
            Events.Add(eventName);

        public void AddUserProfileCounter(string attributeKey, double delta) { }

        public void AddStringToUserProfile(string key, string value) { }

        public void AddBoolToUserProfile(string key, bool value) { }

        public void AddNumberToUserProfile(string key, double number) { }
    }
}
