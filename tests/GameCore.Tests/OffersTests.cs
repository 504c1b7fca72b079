using System.Text.Json.Nodes;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Offers;

namespace Vendral.GameCore.Tests;

public sealed class OffersTests
{
    const string Season =
        """{"type": 1, "start_date_time": "1970-01-01T00:01:40Z", "end_date_time": "1970-01-01T01:03:20+01:00"}""";

    [Theory]
    [InlineData(Season, 99, null, false)]
    [InlineData(Season, 100, null, true)]
    [InlineData(Season, 200, 5L, true)]
    [InlineData(Season, 201, null, false)]
    [InlineData("""{"type": 1, "start_date_time": "1970-01-01"}""", 100, null, null)]
    [InlineData("""{"type": 2, "offline_time": 60}""", 100, null, false)]
    [InlineData("""{"type": 2, "offline_time": 60}""", 100, 59L, false)]
    [InlineData("""{"type": 2, "offline_time": 60}""", 100, 60L, true)]
    [InlineData("""{"type": 3, "total_time": 100}""", 99, null, false)]
    [InlineData("""{"type": 3, "total_time": 100}""", 100, 1L, true)]
    [InlineData("""{"type": 10, "inner": [{"type": 3}, {"type": 5}, {"type": 2}]}""", 1, 1L, true)]
    [InlineData("""{"type": 10, "inner": [{"type": 3}, {"type": 2}]}""", 1, null, false)]
    [InlineData("""{"type": 10, "inner": []}""", 1, null, false)]
    [InlineData("""{"type": 10}""", 1, null, null)]
    [InlineData("""{"type": 12}""", 1, null, null)]
    public void A_built_in_trigger_fires_at_its_time(string json, long time, long? away, bool? fires)
    {
        TickTriggerEvent tick = away is { } seconds
            ? new OfflineTimeTriggerEvent(seconds, time, time)
            : new TickTriggerEvent(time, time);

        Assert.Equal(fires, new OfferTriggerFactory().Create(json)?.TriggersOnEvent(tick));
    }

    [Fact]
    public void A_composite_shows_every_event_to_a_trigger_of_the_game()
    {
        var counter = new Counter();
        var composite = new OfferTriggerFactory(counter).Create(
            """{"type": 10, "inner": [{"type": 2}, {"type": 12}]}"""
        );

        Assert.False(composite!.TriggersOnEvent(new TickTriggerEvent(0, 0)));
        Assert.Equal(1, counter.Seen);
    }

    [Theory]
    [InlineData("", "a")]
    [InlineData(""" "platforms": ["None"], "regions": ["RU"] """, "a")]
    [InlineData(""" "platforms": ["ios"] """, "WrongPlatform")]
    [InlineData(""" "platforms": ["ios"], "regions": ["ru"] """, "WrongRegion")]
    [InlineData(""" "items": [{"user_type": 6, "reward": 1}] """, "WrongUserType")]
    [InlineData(""" "description": "untranslated" """, "NoLocalization")]
    [InlineData(""" "duration": 0 """, "any")]
    public void An_offer_that_may_not_start_falls_back_by_its_last_reason(string obstacle, string started)
    {
        string[] reasons = ["WrongPlatform", "WrongRegion", "WrongUserType", "NoLocalization"];
        var fallbacks = reasons.Select(reason => $$"""{"offer_id": "{{reason}}", "reasons": ["{{reason}}"]}""");
        var offer = Entry("a", obstacle);
        offer["fallback_offers"] = JsonNode.Parse($$"""[{"offer_id": "any"}, {{string.Join(',', fallbacks)}}]""");
        var shop = new Shop([offer, .. reasons.Append("any").Select(id => Entry(id, """ "triggers": [] """))]);

        Assert.Equal($"+{started}", shop.Tick(0));
    }

    [Fact]
    public void Fallbacks_in_a_circle_end_and_a_broken_entry_costs_only_itself()
    {
        var shop = new Shop([
            Entry("a", """ "regions": ["DE"], "fallback_offers": [{"offer_id": "b"}] """),
            Entry("b", """ "regions": ["DE"], "fallback_offers": [{"offer_id": "a"}] """),
            Entry("c", """ "duration": "long" """),
            Entry("d"),
        ]);

        Assert.Contains("\"c\"", Assert.Single(shop.Faults));
        Assert.Equal("+d", shop.Tick(0));
    }

    [Theory]
    [InlineData("", "+a||expired a +a|")]
    [InlineData(""" "time_between_offers": 0 """, "+a||expired a|+a")]
    [InlineData(""" "one_time_activation": true """, "+a||expired a|")]
    [InlineData(""" "duration_on": false """, "+a|||")]
    [InlineData($""" "triggers": [{Season}], "duration": 5 """, "+a||expired a|")]
    public void An_offer_runs_out_and_comes_again_by_its_rules(string rule, string story)
    {
        var shop = new Shop([Entry("a", rule)]);

        Assert.Equal(story, string.Join('|', shop.Tick(140), shop.Tick(199), shop.Tick(200), shop.Tick(201)));
    }

    [Fact]
    public void Views_closings_and_purchases_reach_only_their_offer_and_are_saved()
    {
        var shop = new Shop([Entry("a", """ "one_time_purchase": true """), Entry("b", """ "end_on_close": true """)]);
        shop.Tick(10);
        shop.CurrentTime = 25;
        shop.Storage.ProcessLifetimeEvent(new ViewOfferLifetimeEvent("a"));
        shop.Storage.ProcessLifetimeEvent(new CloseOfferLifetimeEvent("a"));
        shop.Storage.ProcessLifetimeEvent(new PurchaseLifetimeEvent("a"));
        shop.Storage.ProcessLifetimeEvent(new CloseOfferLifetimeEvent("b"));

        Assert.Equal("offer_view a 1 0 offer_purchase a 1 1 bought a stopped b +b", shop.Tick(30));
        Assert.Equal(
            """{"actvtns":[{"id":"b","strt_tm":30,"drtn_on":true,"drtn":60,"usr_tp":4,"vw_cnt":0}],"actvtn_hstrs":["""
                + """{"id":"a","actvtn_cnt":1,"vw_cnt":1,"prchs_cnt":1,"rcnt_end_tm":25},"""
                + """{"id":"b","actvtn_cnt":2,"vw_cnt":0,"prchs_cnt":0,"rcnt_end_tm":25}],"vrsn":1}""",
            SaveJson.Write(shop.State)!.ToJsonString()
        );
    }

    [Theory]
    [InlineData(0, "untimed")]
    [InlineData(1, "timed untimed")]
    public void A_start_ends_what_the_file_has_no_more_and_the_timed_offers_of_an_old_save(int version, string left)
    {
        var saved = JsonNode.Parse(
            $$"""{"vrsn": {{version}}, "actvtns": [{"id": "timed"}, {"id": "gone"}, {"id": "untimed"}]}"""
        );
        var shop = new Shop(
            [Entry("timed"), Entry("untimed", """ "duration_on": false """)],
            SaveJson.Read<OfferStorageState>(saved)
        );
        shop.Storage.RefreshActivations();

        Assert.Equal(left, string.Join(' ', shop.Storage.Activations.Select(activation => activation.Id)));
    }

    /// <summary>An offer of a minute that every tick triggers, but for what the members say.</summary>
    static JsonObject Entry(string id, string members = "")
    {
        var entry = Json.Parse(
            $$"""{"id": "{{id}}", "duration": 60, "triggers": [{"type": 3}], "items": [{"reward": 1}]}"""
        );
        foreach (var (key, value) in Json.Parse($"{{{members}}}"))
            entry[key] = value?.DeepClone();
        return entry;
    }

    sealed class Counter() : OfferTrigger(12), IOfferTriggerFactory
    {
        public int Seen { get; private set; }
        public int Priority => 1;

        public OfferTrigger Create(string triggerData) => this;

        public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) => ++Seen > 0;
    }

    /// <summary>All that surrounds the offers: a game without wishes, and a minnow in Russia.</summary>
    sealed class Shop
        : OfferBuilder<Offer, Shop>,
            IOfferFactory,
            IOfferRewardFactory,
            IOfferReward,
            IOfferLifetimeManager,
            IOfferUserTypeProvider,
            IPlatformTypeProvider,
            IRegionProvider,
            ITimeProvider,
            IAnalyticsAdapter
    {
        readonly List<string> told = [];

        public Shop(JsonNode[] offers, OfferStorageState? saved = null)
        {
            State = saved ?? new();
            var text = new JsonObject { ["offers"] = new JsonArray(offers) }.ToJsonString();
            Storage = new(
                OffersFile.Read(text, this, null, Faults.Add),
                State,
                new(this, this),
                new(this, this, this, this),
                new AnalyticsHelper(() => 1, this, this),
                key => key != "untranslated"
            );
            Storage.Lifetime.OfferActivated.Subscribe(offer => told.Add($"+{offer.Activation.Id}"));
            Storage.Lifetime.OfferExpired.Subscribe(offer => told.Add($"expired {offer.Activation.Id}"));
            Storage.Lifetime.OfferPurchased.Subscribe(offer => told.Add($"bought {offer.Activation.Id}"));
            Storage.Lifetime.OfferStopped.Subscribe(offer => told.Add($"stopped {offer.Activation.Id}"));
        }

        public OfferStorage Storage { get; }
        public OfferStorageState State { get; }
        public List<string> Faults { get; } = [];
        public long CurrentTime { get; set; }
        public long ActualTime => CurrentTime;
        public OfferUserType CurrentUserType => OfferUserType.Minnow;
        public OfferPlatformTypes CurrentPlatformTypes => OfferPlatformTypes.Android;
        public OfferRegion CurrentRegion => new("RU");

        /// <summary>Answers what was told since the last one.</summary>
        public string Tick(long time)
        {
            CurrentTime = time;
            using var timer = new OfferCheckTimer(Storage);
            timer.OnTick(new(1, time, time, OfflineTick: false));
            var story = string.Join(' ', told);
            told.Clear();
            return story;
        }

        public Offer? Create(string offerData) =>
            FromData(offerData).WithRewardFactory(this).WithTriggerFactory(new OfferTriggerFactory()).Build();

        IOfferReward IOfferRewardFactory.Create(string data) => this;

        public LifetimeCommand CheckActivation(Offer offer, OfferActivation activation) => default;

        public LifetimeCommand ProcessEvent(OfferLifetimeEvent? happened, Offer offer, OfferActivation activation) =>
            default;

        public void PostEvent(string eventName, Dictionary<string, object?> data, AdditionalProps additionalProps)
        {
            var (id, value) = data.Single();
            var fields = (Dictionary<string, object?>)value!;
            told.Add($"{eventName} {id} {fields["view_count"]} {fields["purchase_count"]}");
        }

        public void AddUserProfileCounter(string attributeKey, double delta) { }

        public void AddStringToUserProfile(string key, string value) { }

        public void AddBoolToUserProfile(string key, bool value) { }

        public void AddNumberToUserProfile(string key, double number) { }

        protected override Offer CreateOfferInstance() => new();
    }
}
