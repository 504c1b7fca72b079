using System.Reflection;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Store;

namespace Vendral.GameCore.Tests;

public sealed class AnalyticsTests : IDisposable
{
    const int Day = DateUtils.SecondsInDay;

    readonly Stage stage = new();
    readonly ChronometerFeature clock;
    readonly CoreDefaultsFeature defaults;
    readonly AnalyticsFeature analytics;

    public AnalyticsTests()
    {
        var events = new AppEvents();
        Network.Handler = new NoServer();
        clock = new(new(), events);
        defaults = new(new(), events);
        analytics = new(new() { Analytics = [new FirebaseAnalytics(), new AppMetricaAnalytics()] }, events);
        var features = new FeatureStorage(analytics, clock, defaults);
        features.Initialize(new()).Forget();
        stage.Until(() => analytics.InitState == InitializeState.Initialized);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Each_service_gets_what_it_can_take_and_nobody_a_proof_of_purchase()
    {
        Connect();
        var data = new Dictionary<string, object?>
        {
            ["text"] = "a",
            ["half"] = .5,
            ["count"] = 3,
            ["large"] = 4L,
            ["on"] = true,
            ["none"] = null,
            ["receipt"] = "secret",
            ["inner"] = new Dictionary<string, object?> { ["signature"] = "secret" },
        };

        analytics.PostEvent("look", data, new(true, true, false));

        Assert.Equal(
            [
                """{"text":"a","half":0.5,"large":4,"none":"null","receipt":"…","player_id":"7","config_version":"1","day":"0","session":1}""",
                """{"text":"a","half":0.5,"count":3,"large":4,"on":true,"none":null,"receipt":"…","inner":{"signature":"…"},"player_id":"7","config_version":"1","day":"0","session":1}""",
            ],
            Told("look").Select(l => l["parameters"]!.ToJsonString(relaxed))
        );
    }

    [Theory]
    [InlineData(Day - 1, "[]", "[]")]
    [InlineData(Day, "[]", "[1]")]
    [InlineData(4 * Day, "[1]", "[1]")]
    [InlineData(7 * Day + 5, "[1]", "[1,7]")]
    [InlineData(7 * Day + 5, "[1,7]", "[1,7]")]
    public void A_return_on_certain_days_is_told_once(long played, string before, string after)
    {
        clock.PrepareFromSave(new JsonObject { ["tt"] = new PLong(played).ToString() });
        analytics.PrepareFromSave(new JsonObject { ["cnvrsn_ds"] = JsonNode.Parse(before) });

        Connect();
        stage.Run(.1f);

        Assert.Equal(after, analytics.GenerateSaveData()!["cnvrsn_ds"]!.ToJsonString());
        Assert.Equal(before == after ? 0 : 2, Told($"open_game_in_{played / Day}_days").Count());
    }

    [Fact]
    public void A_player_without_an_id_is_told_of_without_one()
    {
        defaults.ConnectWithGame(DispatchProxy.Create<IGameAdapter, GameOfNobody>(), analytics);

        analytics.PostEvent("look", [], default);

        Assert.Equal("""{"config_version":"1"}""", Told("look").First()["parameters"]!.ToJsonString());
    }

    [Theory]
    [InlineData(5, 2)]
    [InlineData(1e13, 1)]
    [InlineData(double.MaxValue, 1)]
    public void A_price_that_no_service_can_take_stops_no_sale(double equivalent, int told)
    {
        var item = new TRZAShopItem { IapName = "crown", DollarEquivalent = equivalent };

        analytics.ReportBeginCheckoutEcommerce(item.ToCommerceOrder());
        analytics.SendEventSynchoniously("checkout", null);

        Assert.Equal(2, Told("checkout").Count());
        Assert.Equal(told, 1 + Lines().Count(line => line["checkout"] != null));
    }

    public class GameOfNobody : Game
    {
        protected override object? Invoke(MethodInfo? method, object?[]? args) =>
            method!.Name == "get_PlayerId" ? "" : base.Invoke(method, args);
    }

    [Fact]
    public void Counters_are_told_once_and_all_else_with_every_profile()
    {
        analytics.AddUserProfileCounter("fights", 1);
        analytics.AddStringToUserProfile("side", "tin");

        analytics.OnAppPaused();
        analytics.OnAppPaused();

        Assert.Equal([2, 1], Lines().Where(l => l["profile"] != null).Select(l => l["profile"]!.AsArray().Count));
    }

    static readonly System.Text.Json.JsonSerializerOptions relaxed = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    void Connect() => defaults.ConnectWithGame(DispatchProxy.Create<IGameAdapter, Game>(), analytics);

    static IEnumerable<JsonNode> Told(string name) => Lines().Where(l => l.Text("event") == name);

    static IEnumerable<JsonNode> Lines() =>
        (Files.ReadText("analytics.log") ?? "")
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Select(l => JsonNode.Parse(l)!);
}

/// <summary>A game that knows its player and nothing else.</summary>
public class Game : DispatchProxy
{
    protected override object? Invoke(MethodInfo? method, object?[]? args) =>
        method!.Name switch
        {
            "get_PlayerId" => "7",
            "get_ConfigVersion" => "1",
            _ => null,
        };
}

sealed class NoServer : HttpMessageHandler
{
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
        throw new HttpRequestException("There is no server.");
}
