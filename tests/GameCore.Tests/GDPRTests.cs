/*
 * Checks when GDPRFeature asks a player for consent and when it shows the advertisers' consent
 * flow again. Feature builds a whole set of features around a given flow and runs the stage until
 * the one under test is initialised. The country lookup is answered by a fake HTTP handler, and
 * time is moved by loading it into the shared clock, so the tests set the place and the moment
 * themselves.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GDPR;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class GDPRTests : IDisposable
{
    readonly Stage stage = new();
    readonly ChronometerFeature clock = new(new(), new AppEvents());

    public GDPRTests() => GameCoreContent.Register();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// With player 7 a found country is remembered, so the second start needs no lookup. It is kept
    /// outside the feature object, which is new each time. The last case finds no country and
    /// therefore looks again.
    /// </summary>
    [Theory]
    [InlineData("""{"countryCode":"de"}""", "", "asked, asked")] // nobody to remember it for
    [InlineData("""{"countryCode":"RU"}""", "7", "free, free without a look")]
    [InlineData("""{"countryCode":"RU"}""", "", "free, free")]
    [InlineData("""{"message":"wrong key"}""", "7", "free, free")] // then the computer's own region counts
    public void Players_are_asked_where_the_law_wants_it(string answer, string player, string expected)
    {
        var server = new Country(answer);
        Network.Handler = server;

        Assert.Equal(expected, $"{Start()}, {Start()}");

        string Start()
        {
            server.Asked = false;
            var feature = Feature(null);
            // Two checks at once must both end with the one click.
            var (check, other) = (feature.CheckForGDPR(player), feature.CheckForGDPR(player));
            stage.Run(.5f);
            if (!check.IsCompleted)
            {
                stage.Click("signUpButton");
                stage.Run(2);
                return check.IsCompleted && other.IsCompleted ? "asked" : "stuck";
            }
            return server.Asked ? "free" : "free without a look";
        }
    }

    [Fact]
    public void Advertisers_ask_again_after_a_long_time_and_until_it_works()
    {
        Network.Handler = new NoServer();
        var flow = new Flow();
        var feature = Feature(flow);
        // At exactly 304 days, 26265600 s, the flow is not yet shown, but 60 s later it is. The
        // failed answer -5 brings it back at the next check, and after that success it stays away.
        var days = 304 * 86400L;

        foreach (var (time, answer) in new[] { (0L, 0), (days, 0), (days + 60, -5), (days + 61, 0), (days + 62, 0) })
        {
            clock.PrepareFromSave(new JsonObject { ["tt"] = new PLong(time).ToString() });
            flow.Answer = new(answer, null);
            Assert.True(feature.CheckForGDPR("7").IsCompleted);
            // The time is logged after the check, so a -1 from the flow stands before the time at
            // which it was shown.
            flow.Log.Add(time);
        }

        Assert.Equal([0, days, -1, days + 60, -1, days + 61, days + 62], flow.Log);
    }

    GDPRFeature Feature(IConsentFlow? flow)
    {
        var alerts = new AlertsFeature
        {
            Root = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas").AlertsRoot,
        };
        var feature = new GDPRFeature(new(), flow);
        var defaults = new CoreDefaultsFeature(new(), new AppEvents());
        var features = new FeatureStorage(alerts, clock, new TRZAFilesFeature(), defaults, feature);
        features.Initialize(new()).Forget();
        stage.Until(() => feature.InitState == InitializeState.Initialized);
        return feature;
    }

    sealed class Flow : IConsentFlow
    {
        public readonly List<long> Log = [];
        public AsyncResult Answer;

        public bool IsInGDPRRegion => true;

        public Task<AsyncResult> ShowForExistingUser()
        {
            Log.Add(-1);
            return Task.FromResult(Answer);
        }
    }

    sealed class Country(string answer) : HttpMessageHandler
    {
        public bool Asked;

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            // The flag stays set until Start clears it, so a later request to another path does
            // not hide the lookup.
            Asked |= request.RequestUri!.AbsolutePath == "/json/";
            return Task.FromResult(new HttpResponseMessage { Content = new StringContent(answer) });
        }
    }
}
