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
    [InlineData("""{"DE":[],"default":{"mediation_sdk":1}}""", true, "-2", "ads_rew_no_tap_n_reload")]
    [InlineData("""{"DE":{},"default":{"mediation_sdk":1}}""", true, "-2", "ads_rew_no_tap_n_reload")]
    public void A_show_has_one_outcome(string distribution, bool? isRewarded, string outcome, string events)
    {
        var manager = Start(distribution);
        (manager.AnalyticsAdapter, manager.State.ViewCounter) = (statistics, 9);
        service.Outcome = isRewarded is { } reward ? new(reward) : new(7, "");
        var told = new List<string>();

        _ = manager.Show(
            AdKind.Rewarded,
            null,
            _ => told.Add("success"),
            () => told.Add("skip"),
            null,
            (c, _) => told.Add($"{c}"),
            ""
        );

        Assert.Equal([outcome], told);
        Assert.Equal($"ads_rew_request {events}", string.Join(' ', statistics.Events));
        Assert.Equal(distribution == Everywhere, manager.IsAvailable(AdKind.Rewarded));
    }

    [Fact]
    public void Failed_loads_are_repeated_and_told_once_statistics_listen()
    {
        service.LoadErrors = new([5, -103, 6]);
        var manager = Start(Everywhere);
        stage.Run(8.9f);
        Assert.False(manager.IsAvailable(AdKind.Rewarded));
        stage.Run(.3f);
        Assert.True(manager.IsAvailable(AdKind.Rewarded));

        manager.AnalyticsAdapter = statistics;
        Assert.Equal(["mediation_sdk_fail_load", "mediation_sdk_fail_load"], statistics.Events);
    }

    [Fact]
    public void Nobody_waits_for_ever_for_a_silent_service_and_it_is_asked_again()
    {
        service.IsSilent = true;
        var manager = Start(Everywhere);
        var load = manager.TryToLoad(AdKind.Rewarded);
        stage.Until(() => load.IsCompleted, 11);
        Assert.True(load is { Result: false });

        service.IsSilent = false;
        stage.Run(4);
        Assert.True(manager.IsAvailable(AdKind.Rewarded));
    }

    [Theory]
    [InlineData(Everywhere, "interval", false, "success", "ads_int_start ads_int_view ads_view")]
    [InlineData(Everywhere, "interval", null, "7", "ads_int_start ads_int_error")]
    [InlineData(Everywhere, "", true, "-2", "ads_int_no")]
    [InlineData("""{"default":{"mediation_sdk":-1}}""", "interval", true, "-2", "ads_int_no")]
    public void An_interstitial_has_one_outcome(
        string rewarded,
        string unit,
        bool? stays,
        string outcome,
        string events
    )
    {
        var manager = Start(rewarded, unit);
        manager.AnalyticsAdapter = statistics;
        service.Outcome = stays is { } stayed ? new(stayed) : new(7, "");
        var told = new List<string>();

        _ = manager.Show(
            AdKind.Interstitial,
            null,
            _ => told.Add("success"),
            null,
            null,
            (c, _) => told.Add($"{c}"),
            ""
        );

        Assert.Equal([outcome], told);
        Assert.Equal($"ads_int_request {events}", string.Join(' ', statistics.Events));
    }

    [Theory]
    [InlineData("""{"mediation_sdk":10000,"google":50}""", 2, 600, 600)]
    [InlineData("""{"google":10000,"mediation_sdk":20000}""", 2, 600, 600)]
    [InlineData("""{"mediation_sdk":0,"google":-1,"unheard_of":5}""", 1, 600, 600)]
    [InlineData("""{"huawei":1,"mediation_sdk":3}""", 2, 470, 530)]
    public void Priorities_decide_how_often_a_network_is_asked_first(
        string priorities,
        int serving,
        int least,
        int most
    )
    {
        var distribution = new Distribution(JsonNode.Parse(priorities));
        var (order, firsts) = (new List<string>(), 0);
        for (var i = 0; i < 600; i++)
        {
            distribution.PrioritizeAds(order);
            firsts += order[0] == "mediation_sdk" ? 1 : 0;
        }
        Assert.Equal(serving, order.Count);
        Assert.InRange(firsts, least, most);
    }

    [Theory]
    [InlineData("engine_ads")]
    [InlineData("sdk_classic")]
    [InlineData("ironsrc")]
    [InlineData("google")]
    [InlineData("huawei")]
    [InlineData("social_ads")]
    public async Task An_inert_network_is_started_but_never_chosen(string name)
    {
        var defaults = Serving(name);
        var manager = new AdsManager(defaults, "de", defaults.CreateModules(service));
        await manager.ActivateModules(service);

        Assert.Equal(name, Assert.Single(manager.Modules).Name);
        Assert.DoesNotContain(Enum.GetValues<AdKind>(), manager.IsAvailable);
        Assert.Equal(-2, (await manager.ShowOfferWall()).ErrorCode);
    }

    [Fact]
    public async Task Credits_of_an_offer_wall_add_up_until_they_are_taken()
    {
        Assert.Equal(-1, (await Start(Everywhere).ShowOfferWall()).ErrorCode);
        var wall = new Wall();
        var manager = new AdsManager(Serving(wall.Name), "de", [wall]);
        await manager.ActivateModules(service);
        Assert.Equal(wall.Name, (await manager.ShowOfferWall()).Result);
        var sums = new List<double>();

        wall.Pay(3);
        manager.OfferWallCreditsReceived += sums.Add;
        wall.Pay(-1);
        wall.Pay(2);
        manager.Restore(new() { ReceivedCredits = 4 });

        Assert.Equal([3, 5], sums);
        Assert.Equal((9, 0), (manager.TakeOfferWallCredits(), manager.TakeOfferWallCredits()));
    }

    static AdsDefaults Serving(string network)
    {
        var table = new JsonObject { ["default"] = new JsonObject { [network] = 1 } };
        return RemoteParameters.Read<AdsDefaults>(
            new()
            {
                ["rewarded_distribution"] = table,
                ["offerwall_distribution"] = table.DeepClone(),
                [network] = new JsonObject(),
            }
        );
    }

    AdsManager Start(string distribution, string interstitialUnit = "")
    {
        var parameters = new JsonObject
        {
            ["rewarded_distribution"] = JsonNode.Parse(distribution),
            ["interstitial_distribution"] = JsonNode.Parse(Everywhere),
            ["mediation_sdk"] = new JsonObject { ["interstitial_placement_id_android"] = interstitialUnit },
        };
        var defaults = RemoteParameters.Read<AdsDefaults>(parameters);
        var manager = new AdsManager(defaults, "de", defaults.CreateModules(service));
        manager.ActivateModules(service).Forget();
        return manager;
    }

    sealed class Wall() : AdsNetModule("ironsrc", new())
    {
        public void Pay(double credits) => TellCredits(credits);

        public override bool IsAvailable(AdKind kind) => kind == AdKind.OfferWall;

        public override void Activate(bool loadAdsOnActivation) { }

        public override Task<bool> TryToLoad(AdKind kind) => Task.FromResult(false);

        public override Task<AsyncResult<bool>> Show(AdKind kind, Block onClick) =>
            Task.FromResult<AsyncResult<bool>>(new(true));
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

        public Task<AsyncResult<bool>> Show(string unitId, AdKind kind, Block onClick)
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
