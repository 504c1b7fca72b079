/*
 * Checks that the game's state survives saving, loading, damaged saves and a changed balance. Play
 * is one run of the game: it starts on a dictionary of files, lets a test act on the state, saves
 * and copies the files back, so a second Play with the same dictionary is the next start. Start
 * brings up the features for it, and PlayLong fills the state with changes. Tests about a single
 * part take a Home instead and hand JSON straight to that part. Read makes saves comparable by
 * writing protected numbers as plain ones.
 */
using System.Text.Json.Nodes;
using Vendral.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.Game.Tests.Meta;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.Shell;

namespace Vendral.Game.Tests.App;

/// <summary>What the game knows of its player, over several starts.</summary>
public sealed class StateTests
{
    [Fact]
    public void Every_part_comes_back_as_it_was_saved()
    {
        var files = new Dictionary<string, byte[]>();
        var fresh = Play([]);
        var played = Play(files, PlayLong);
        // Finds the parts of the save that PlayLong left as in a new game. Only "time" may be
        // among them, so a part added to the state fails here until PlayLong changes it; otherwise
        // the comparison below would prove nothing about it.
        var unchanged = played.Where(p => p.Value is JsonObject && Read(p.Value) == Read(fresh[p.Key]));
        Assert.Equal(["time"], unchanged.Select(p => p.Key));

        // Starts from the saved files and changes nothing, so whatever differs was lost or altered
        // by loading.
        var again = Play(files);

        Assert.Equal(Read(played), Read(again));
    }

    [Fact]
    public void Nothing_that_today_saves_counts_as_a_newer_versions()
    {
        var files = new Dictionary<string, byte[]>();
        var saved = Play(files, PlayLong);

        Play(
            files,
            state =>
            {
                foreach (var part in PartsOf(state))
                {
                    // The part first takes in its own save, so that the one it then creates holds
                    // the same data.
                    part.ReadSave(saved[part.Key]);
                    // Find must answer null, which means that the part left nothing unread.
                    // Anything else is turned into JSON so that a failure shows what it was.
                    Assert.Null(UnreadParts.Find(saved[part.Key], part.CreateSave())?.ToJsonString());
                }
            }
        );
    }

    [Fact]
    public void A_part_that_begins_anew_has_nothing_left_of_the_old_one()
    {
        var files = new Dictionary<string, byte[]>();
        Play(files, PlayLong);

        // Both sides hand null to the parts, once in a new game and once after a long one. A value
        // that ReadSave(null) does not reset makes the two lists differ.
        Assert.Equal(BeginAnew([]), BeginAnew(files));

        static List<string> BeginAnew(Dictionary<string, byte[]> files)
        {
            List<string> parts = [];
            Play(
                files,
                state =>
                {
                    foreach (var part in PartsOf(state))
                    {
                        part.ReadSave(null);
                        // the player stays himself on the servers
                        if (part is not PlayerState)
                            parts.Add($"{part.Key}: {Read(part.CreateSave())}");
                    }
                }
            );
            return parts;
        }
    }

    [Fact]
    public void Quests_that_were_replaced_by_others_do_not_come_back()
    {
        var files = new Dictionary<string, byte[]>();
        List<string> first = [],
            second = [],
            third = [];
        Play(
            files,
            state =>
            {
                // The quests are drawn in this first run, and the files then hold that draw.
                state.ActivitiesState.Storyline.SetPassedLocation(0, false);
                state.QuestsState.InitQuests();
                first = Drawn(state);
            }
        );
        Play(
            files,
            state =>
            {
                // A new draw may hit the same quests again, so it is repeated until the list
                // differs from the first. Only then can the third start show which of the two was
                // saved.
                while ((second = Drawn(state)).SequenceEqual(first))
                    state.QuestsState.Renew([QuestPeriodType.Daily]);
            }
        );

        Play(files, state => third = Drawn(state));

        Assert.Equal(second, third);

        // The ids keep the order of AllQuests, so two draws are equal only if the order agrees
        // too.
        static List<string> Drawn(GameState state) =>
            [.. state.QuestsState.AllQuests().Where(quest => quest.Task.IsStarted).Select(quest => quest.Id)];
    }

    [Fact]
    public void The_time_away_is_made_up_once()
    {
        var files = new Dictionary<string, byte[]>();
        var away = new List<(long Player, float Mine)>();
        // The first start has no save and so no time away. The second comes 3600 later by the boot
        // clock and counts that for both. In the third the clock has not moved, so the player was
        // away for 0, while the mine still has the 3600 from its save and must not add them again.
        foreach (var sinceBoot in new[] { 1000, 4600, 4600 })
            Play(files, s => away.Add((s.TimeState.OfflineTime, s.MineState.AccumulatedTick)), sinceBoot);

        Assert.Equal([(0, 0), (3600, 3600), (0, 3600)], away);
    }

    [Fact]
    public void A_map_that_has_grown_takes_up_old_progress()
    {
        using var home = new Home();
        var activities = home.State.ActivitiesState;

        // The save knows a single location, from a time with fewer of them; the others have to be
        // filled in from the game's data.
        activities.ReadSaveData(
            JsonNode.Parse("""{"stln":{"loc_s":[{"wv_indx":2,"lst_psed_indx":1}],"lst_loc_indx":0}}""")!
        );

        var locations = activities.Storyline.Locations;
        Assert.Equal(7, locations.Length);
        // The current wave is kept as saved, but the last passed one becomes the number of waves,
        // not the saved 1, since the save names location 0 as the last one won.
        Assert.Equal((2, locations[0].Data.Waves.Count), (locations[0].CurrentWave, locations[0].LastPassedWave));
        Assert.Equal((locations[1], 0), (activities.Storyline.CurrentLocation, locations[1].CurrentWave));
    }

    [Fact]
    public void An_act_that_has_lost_waves_can_still_be_played()
    {
        using var home = new Home();
        var activities = home.State.ActivitiesState;

        // The wave index is far beyond the waves that the act has. It must lead to the last wave
        // and not out of the list.
        activities.ReadSaveData(JsonNode.Parse("""{"stln":{"loc_s":[{"wv_indx":999}]}}""")!);

        var act = activities.Storyline.CurrentLocation;
        Assert.Equal(act.Data.Waves[^1], act.Data.Waves[act.SelectedWave]);
    }

    [Fact]
    public void Bought_levels_outlast_a_balance_that_lacks_their_property()
    {
        using var home = new Home();
        var (meta, saved, again) = (home.State.MetaState, new JsonObject(), new JsonObject());
        meta.CreateSaveData(saved);
        // Adds a property that the balance does not have. Reading may not drop it: it has to be in
        // the next save with its level, or the player would lose it for good should the property
        // return.
        saved[SaveKeys.Properties]!.AsArray().Add(new JsonObject { [SaveKeys.Key] = "gone", [SaveKeys.Level] = 3 });

        meta.ReadSaveData(saved);
        meta.CreateSaveData(again);

        Assert.Equal(Read(saved[SaveKeys.Properties]), Read(again[SaveKeys.Properties]));
    }

    [Fact]
    public void What_is_earned_while_away_adds_up()
    {
        var offline = new OfflineState();
        var card = new RandomCardReward();

        offline.AddRewards(new SoftCurrencyReward { Amount = 10 });
        offline.AddRewards(new CurrencyReward(CurrencyType.Keys, 1));
        offline.AddRewards(card);
        offline.AddRewards(new SoftCurrencyReward { Amount = 15 });
        offline.AddRewards(new CurrencyReward(CurrencyType.Keys, 2));

        // The card stands first although it was added third. Rewards of the same kind are joined
        // into one, 10 + 15 = 25 and 1 + 2 = 3, instead of being listed twice.
        Assert.Equal(card, offline.CurrentRewards[0]);
        Assert.Equal(25, ((SoftCurrencyReward)offline.CurrentRewards[1]).Amount);
        Assert.Equal(3, ((CurrencyReward)offline.CurrentRewards[2]).Amount);
    }

    [Fact]
    public void Who_has_lost_the_number_of_his_act_still_has_it_by_the_acts_that_he_won()
    {
        using var home = new Home();
        var storyline = home.State.ActivitiesState.Storyline;
        storyline.SetPassedLocation(0, false);
        storyline.SetPassedLocation(1, false);
        // Acts 0 and 1 are won and act 2 is at wave 5, which is the state to be found again below.
        storyline.SetLocationState(2, 5);
        var saved = storyline.CreateSave();

        // Puts text where a number belongs. The next act then has to follow from the records of
        // the single acts, which are still whole.
        saved["lst_loc_indx"] = "weather";
        storyline.ReadSave(saved);

        Assert.Equal((2, 5), (storyline.GetNextLocation(), storyline.CurrentLocation.CurrentWave));
    }

    [Fact]
    public void What_has_opened_outlasts_the_storylines_record_and_the_posts_come_with_their_first_cards()
    {
        using var home = new Home();
        var conditions = new CommonConditionManager(home.State);
        var storyline = home.State.ActivitiesState.Storyline;
        // Shut at first, so the check after the grant shows that the building reward is what
        // opened the posts.
        Assert.False(conditions.IsOpen(Attraction.WatchPosts));
        home.Granter.Grant(RewardCause.Pass, new BuildingReward(home.State.BuildingsState.BuildingsOpen[0].Key, 6));
        Assert.True(conditions.IsOpen(Attraction.WatchPosts));

        storyline.SetPassedLocation(1, isCode: true);
        // Makes sure that the almanac was open before the storyline is emptied; without this the
        // last check could not tell what it had outlasted.
        Assert.True(conditions.IsOpen(Attraction.Almanac));
        // An empty object takes the passed acts away from the storyline, so the opening has to be
        // remembered elsewhere.
        storyline.ReadSaveData(new JsonObject());

        Assert.True(conditions.IsOpen(Attraction.Almanac));
    }

    [Fact]
    public void A_card_that_has_lost_its_level_is_one_of_the_first_and_can_rise()
    {
        using var home = new Home();
        var heroes = home.State.HeroesState;
        var saved = heroes.CreateSave();
        // The level is no number and the tier is 0. Reading must turn both into values that the
        // balance knows, or the hero would have no stats and no next level.
        var damaged = saved["heroes_open"]![0]!;
        (damaged["lvl_hero"], damaged["tier_hero"]) = ("weather", 0);

        heroes.ReadSave(saved);

        var hero = heroes.HeroesOpen[0];
        var cards = DI.Need<HeroesManager>();
        Assert.NotEmpty(cards.GetStats(hero.Key, 0));
        Assert.True(cards.HasNextLevel(hero, out _));
    }

    /// <summary>Changes all that can be kept of a game.</summary>
    internal static void PlayLong(GameState state)
    {
        state.ShopState.ShopItems[0].SetPurchasedState(true);
        state.ShopState.KeysStorageInfo.Add(3);
        state.ShopState.KeysBoxInfo.Add(99);
        state.ShopState.SubscriptionInfo.SetDays(2);
        state.ShopState.FreeInfo.Execute();
        state.HubState.Meet("minePlace");
        state.LiveState.PassBattle = 111;
        var storyline = state.ActivitiesState.Storyline;
        // Wins acts 0 to 2 and leaves act 3 half played, so the save holds finished and unfinished
        // acts.
        for (var location = 0; location < 3; location++)
            storyline.SetPassedLocation(location, false);
        storyline.SetLocationState(3, 4);
        storyline.Locations[3].SetLastPassedWave(3);
        storyline.Locations[3].ShowedNewEnemies();
        (storyline.IsBattleGoing, storyline.BattleCount, storyline.Version) = (true, 70, "1.0.0");
        storyline.LastAdvice = "DEFEAT_TIME_TIP";
        // This loop and the next go over what the state holds, so a category or property added
        // later is changed as well.
        foreach (var category in state.MetaState.CategoriesInfo.Categories.Values)
            category.Upgrade(1);
        foreach (var property in state.MetaState.PropertiesInfo.Properties.Values)
            property.Upgrade(3);
        state.MetaState.OpenActionState.UpdateOrderOpens(state.MetaState.PropertiesInfo.GetOrderOpensKeysFromConfig());
        state.MetaState.BattleSpeedInfo.AddTimeValue(600);
        state.MetaState.BattleSpeedInfo.SetSpeedState(true);
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 123_456_789.25);
        state.CurrenciesState.SetCurrency(CurrencyType.Battle, 4);
        (state.MineState.SoftCurrent, state.MineState.AccumulatedTick) = (12.5f, 30);
        foreach (var card in state.HeroesState.HeroesAvailable)
        {
            state.HeroesState.AddCards(card.Key, 20);
            // Cards are added first, because Upgrade works on the hero's save data, which has to
            // exist by then.
            state.HeroesState.Upgrade(state.HeroesState.GetSaveData(card.Key)!, 5);
            state.BuildingsState.SetCards(card.Key, 7);
        }
        state.SlotsState.AddHeroInSlot(state.HeroesState.HeroesOpen[^1].Key, 3);
        state.SlotsState.SelectDeck(Deck.Two, () => { });
        state.BuildingsState.AddBuildingInSlot(2, state.BuildingsState.BuildingsOpen[^1].Key);
        state.OffersState.SetOfferViewed("hat");
        state.OffersState.InitTriggerSaveData(new CounterTriggerState("wins") { Counter = 3 });
        state.ObstaclesState.AddObstacle(ObstacleType.Ruins, 1, 3, 40.5f);
        state.ManaState.UpgradeLevel();
        (state.OfflineState.LastTick, state.OfflineState.TimeStartTick) = (5, 1000);
        state.ChestsState.Chests.Add(new(3, ChestStatus.Opening, false, 0) { StartOpenTime = 0 });
        state.TutorialState.Complete();
        // Draws quests, so that this part too differs from a new game's.
        state.QuestsState.InitQuests();
        state.PlayerState.Id = "7";
        // The quotes have to be escaped in JSON, and the name has letters beyond ASCII.
        state.PlayerState.Nick = "Финч \"|\"";
        state.PlayerState.UpdateScore(250.5);
        state.PlayerState.UpdateWeeklyScore(DateUtils.SecondsInDay * 20_000L);
        state.PlayerState.ActiveBadge = new("star", 2);
        state.PlayerState.AbandonedPoints = 12;
        state.PlayerState.UnlockedBadges.Add(new("star") { Level = 2 });
        state.PlayerState.Networks.Add(new("fb", "70"));
    }

    /// <summary>Starts the game with the player's files, and answers what is saved in the end.</summary>
    static IEnumerable<ISaveObserver> PartsOf(GameState state) =>
        typeof(GameState).GetProperties().Select(p => p.GetValue(state)).OfType<ISaveObserver>();

    /// <summary>
    /// Files is both input and output: its content is written out before the start, and the files
    /// found after saving are put back into it. The answer is the saved data, one entry for each
    /// part by its key.
    /// </summary>
    static JsonObject Play(Dictionary<string, byte[]> files, Action<GameState>? play = null, int sinceBoot = 1)
    {
        SaveFeature save = null!;
        // The function that Home receives also sets save, so save can be used only after Home has
        // called it.
        using var home = new Home(saves: () => (save = Start(files, sinceBoot)).SaveManager!);
        play?.Invoke(home.State);
        save.Save(new() { OnExit = true });
        // The files are copied while home still lives, since it is disposed of when the method
        // returns.
        foreach (var file in Files.List())
            files[file] = Files.Read(file)!;
        // A clone has no parent, so the part of the save can be used apart from the document
        // around it.
        return save.GenerateSave().Manager!["save"]![0]!["data"]!.DeepClone().AsObject();
    }

    /// <summary>
    /// Clock, files, content and network handler are set before the features are built and started,
    /// so that the start already works with them.
    /// </summary>
    static SaveFeature Start(Dictionary<string, byte[]> files, int sinceBoot)
    {
        Loop.UseBootClock(() => sinceBoot);
        foreach (var (name, content) in files)
            Files.Write(name, content);
        GameCoreContent.Register();
        // No test may reach a real server; requests fail as they would without a connection.
        Network.Handler = new NoServer();
        ClansContent.Register();
        VNGC.InternalInit(new FeatureStorageBuilder(GCConfig.Read(new("config")), VNGC.AppEvents).Build());
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas");
        // The start is not awaited, because it goes on only while frames run, and the loop below
        // runs them.
        VNGC.Initialize(new() { ScreensFeatureInitOptions = new(canvas.ClansRoot, canvas.CoreRoot) }).Forget();
        var save = VNGC.Features.GetFeature<SaveFeature>()!;
        // Stops after 600 frames at the latest, so a start that never finishes ends in a failing
        // test and not in a hanging one.
        for (var frames = 0; save.InitState != InitializeState.Initialized && frames < 600; frames++)
            Loop.Frame();
        return save;
    }

    /// <summary>Protected numbers look different each time.</summary>
    static string Read(JsonNode? node) =>
        node switch
        {
            JsonObject o => $"{{{string.Join(", ", o.Select(m => $"{m.Key}: {Read(m.Value)}"))}}}",
            JsonArray a => $"[{string.Join(", ", a.Select(Read))}]",
            _ => PLong.TryParse(node.Scalar(), out var number) ? $"{number.Value}" : $"{node}",
        };

    /// <summary>
    /// Throws at once, so callers meet the same kind of exception that HttpClient gives when no
    /// connection can be made.
    /// </summary>
    sealed class NoServer : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            throw new HttpRequestException("There is none.");
    }
}
