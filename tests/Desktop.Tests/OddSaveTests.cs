using System.Text.Json.Nodes;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tests;

/// <summary>Whatever another version has left in a save, after two starts at most the player has his game.</summary>
public sealed class OddSaveTests
{
    [Fact]
    public void A_player_of_today_finds_all_his_progress()
    {
        using var visit = new Visit();
        LivedSave.Put(LivedSave.Read());

        visit.Start();
        visit.WaitForGame();

        var (state, storyline) = (visit.State, visit.State.ActivitiesState.Storyline);
        Assert.Equal(
            (2, 5, 57, 996),
            (
                storyline.LastPassedLocation,
                storyline.CurrentLocation.CurrentWave,
                storyline.BattleCount,
                state.PlayerState.ArenaPoints
            )
        );
        Assert.Equal([1860, 82, 5], CurrenciesOf(state, CurrencyType.Soft, CurrencyType.Hard, CurrencyType.Keys));
        Assert.Equal(
            (20, 61),
            (state.HeroesState.HeroesOpen.Count, state.HeroesState.HeroesOpen.Sum(hero => hero.Level))
        );
        Assert.Equal([1, 3, 2], state.ChestsState.Chests.Select(chest => chest.Tier));
        Assert.Empty(visit.Errors);
    }

    /// <summary>Without a fault on the way to the main menu, at the very first start.</summary>
    /// <param name="members">What a file of the player's folder, or a part of his save, holds besides or instead.</param>
    [Theory]
    [InlineData("prefs.json", """{ "deviceId": "\ud83d" }""")]
    [InlineData("prefs.json", """{ "way_back": "{\"files_state\":null}" }""")]
    [InlineData("servers.json", """{ "clans": { "address": "http://\ud83d" } }""")]
    [InlineData("store.json", """{ "owned": ["\ud83d"] }""")]
    [InlineData(
        "ftrs",
        """{ "clns": { "clms": [{ "kind": "gift", "id": "{}" }, { "kind": "gift", "id": "null" }] } }"""
    )]
    [InlineData("game", """{ "sadfsdf": { "stln": { "lst_loc_indx": 2147483647 } } }""")]
    public void An_odd_file_or_note_costs_no_start(string place, string members)
    {
        using var visit = new Visit();
        var saved = LivedSave.Read();
        if (place.EndsWith(".json"))
            Files.Write(place, members);
        else
            BusyPlayer.Merge(place == "game" ? LivedSave.GameOf(saved) : saved[place]!, members);
        LivedSave.Put(saved);

        visit.Start();

        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_new_game_is_given_up_for_the_old_one_only_after_a_second_question()
    {
        using var visit = new Visit();
        var saved = LivedSave.Read();
        var version = saved["gm"]!["version"]!.GetValue<string>();
        saved["gm"]!["version"] = new PInt(9).ToString();
        LivedSave.Put(saved);
        visit.Start(state => state.TutorialState.Complete());
        visit.Stage.Until(() => visit.Stage.Find("alertsRoot/title") != null);
        visit.Stage.Run(1);
        visit.Stage.Click("acceptButton");
        visit.WaitForGame();
        visit.Pass(TimeSpan.FromMinutes(7));
        Device.Quit();

        // the version that wrote it is back
        saved["gm"]!["version"] = version;
        Files.Write("main.state.damaged", LivedSave.Encode(saved));
        visit.Restart();
        visit.Stage.Until(() => visit.Stage.Find("saveRestore/message") != null);
        visit.Stage.Run(1);
        Assert.Contains("the present one 0d 0h 7m", visit.Stage["saveRestore/message"].Need<Label>().Text);
        visit.Stage.Click("restoreButton");
        visit.Stage.Run(1);
        Assert.Contains("0d 0h 7m", visit.Stage["saveRestore/confirmation"].Need<Label>().Text);
        visit.Stage.Click("startOverButton");
        visit.WaitForGame();

        Assert.Equal(57, visit.State.ActivitiesState.Storyline.BattleCount);
    }

    [Theory]
    [InlineData(null, 180)]
    [InlineData(Profiles.Everything, 32)]
    public void No_odd_value_in_a_save_keeps_its_player_out(string? profile, int count)
    {
        var player = new BusyPlayer(profile);

        var found = new OddHunt(_ => true, Play).Run(OddHunt.Choose(player.OddOnes, count, seed: 1));

        Assert.True(found.Length == 0, found);

        void Play(IReadOnlyList<OddFile> odds)
        {
            using var visit = new Visit(profile: profile);
            player.Put(odds);
            Newcomer.LookAround(visit, hasSave: true);
        }
    }

    [Fact]
    public void What_only_a_newer_version_knows_is_there_again_for_it()
    {
        using var visit = new Visit();
        var saved = LivedSave.Read();
        string[] news =
        [
            """ "heroes_state":"herald","slot_state":3, """,
            """ "id_hero":"herald","tier_hero":3,"lvl_hero":3,"count_cards":9 """,
            """ "tier":6,"status":2 """,
            """ "id":"Daily_RAIN","quest":{"wet":true} """,
            """ "id":987,"prchd":true """,
            """ "lanterns":5 """,
            """ "999":{"current_level":4} """,
            """ "bridge":{"planks":7} """,
            """ "weather":{"rain":[1,2]} """,
        ];
        var game = LivedSave.GameOf(saved);
        Merge(game["slot_state"]!["heroes_select"]![2]!, news[0]);
        Add(game["heroes_state"]!["heroes_open"]!, news[1]);
        Merge(game["chests_state"]!["chests"]![0]!, news[2]);
        Add(game["quests_stte"]!["main"]!["quests"]!, news[3]);
        Add(game["str_stt_im"]!["shp_itms"]!, news[4]);
        Merge(game["hub"]!, news[5]);
        Merge(saved["ftrs"]!["bttlpss"]!, news[6]);
        Merge(saved["ftrs"]!["clns"]!, news[7]);
        Merge(saved["ftrs"]!, news[8]);
        LivedSave.Put(saved);

        Newcomer.LookAround(visit, hasSave: true);
        Device.Quit();

        var kept = LivedSave.ReadBack().ToJsonString();
        Assert.All(news, part => Assert.Contains(part.Trim(' ', ','), kept));
        Assert.Empty(visit.Errors);

        static void Merge(JsonNode record, string members)
        {
            foreach (var (name, value) in Json.Parse($"{{{members}}}"))
                record[name] = value?.DeepClone();
        }

        static void Add(JsonNode list, string members) => list.AsArray().Add(Json.Parse($"{{{members}}}"));
    }

    static IEnumerable<double> CurrenciesOf(GameState state, params CurrencyType[] types) =>
        types.Select(type => (double)state.CurrenciesState.GetCurrency(type));
}
