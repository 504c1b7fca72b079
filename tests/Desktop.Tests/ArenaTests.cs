using System.Text.Json;
using Vendral.Clans.Badges;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.PVPArena;
using static Vendral.Desktop.Tours.ArenaTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests;

public sealed class ArenaTests
{
    const string Commands = "game/pvp-arena";

    static ArenaManager Manager => Visit.Get<ArenaManager>();

    [Theory]
    [InlineData("kept")]
    [InlineData("lost")]
    [InlineData("damaged")]
    public void An_old_save_keeps_its_points_and_its_way_into_battle_whatever_became_of_the_servers_file(string fate)
    {
        using var user = new TempFolder();
        foreach (var file in Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "OldFolder")))
            File.Copy(file, Path.Combine(user, Path.GetFileName(file)));
        if (fate == "lost")
            File.Delete(Path.Combine(user, "server.db"));
        if (fate == "damaged")
            File.WriteAllText(Path.Combine(user, "server.db"), new('x', 5000));
        using var visit = new Visit(user: user);
        visit.Start();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        AssertPoints(visit, 560);

        Manager.GoToArenaScreen().Forget();
        visit.Stage.Until(() => visit.Stage.Find("place/ownMark") != null, what: "His own row");
        Manager.EndBattle(isWin: true);

        AssertPoints(visit, 590);
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData("lp_pid", "nobody")]
    [InlineData("lp_pid", 1e300)]
    [InlineData("lp_privk", "")]
    public void Who_has_lost_his_id_or_key_gets_another_account_and_keeps_his_points(string member, object value)
    {
        using var visit = new Visit(profile: Profiles.Everything);
        var saved = LivedSave.Read();
        saved["gm"]!["save"]![0]!["data"]!["player_state"]![member] = JsonSerializer.SerializeToNode(value);
        LivedSave.Put(saved);
        visit.Start();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        AssertPoints(visit, 996);
        HubTour.DismissPopups(visit);

        visit.EnterBattle();

        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(Profiles.Everything)]
    public void A_result_that_missed_the_server_reaches_it_later_and_once(string? profile)
    {
        using var visit = new Visit(profile: profile);
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 500);
        var points = 500;
        foreach (var fault in Enum.GetValues<ServerFault>().Except([ServerFault.None]))
        {
            var isWin = fault != ServerFault.Refusing;
            if (profile != null)
                visit.State.PlayerState.ArenaEnemy = Await(visit, Arena.StartBattleAsync(true)).Result!.Players[0].Id;
            visit.Server.Fail(fault, Commands);

            Manager.EndBattle(isWin);
            visit.Stage.Run(fault is ServerFault.Silent or ServerFault.AnswerLost ? ServerLine.Patience + 1 : .3f);

            points += isWin ? 30 : -15;
            Assert.Equal(
                (fault, points, 1),
                (fault, Manager.GetPlayerPoints(), visit.State.PlayerState.ArenaOwed.Count)
            );
            visit.Server.Mend();
            AssertPoints(visit, points);
        }
        Assert.Equal(profile == null ? 0 : 5, Arena.SeasonState.VictoryCount);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void At_the_end_of_the_last_league_a_win_tells_what_it_added()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 6190);

        int[] told = [.. new[] { true, true, false }.Select(Manager.EndBattle)];

        Assert.Equal([10, 0, 25], told);
    }

    [Fact]
    public void A_bad_server_at_the_start_keeps_nobody_from_fighting_and_costs_no_points()
    {
        using var visit = new Visit();
        visit.Server.Fail(ServerFault.Nonsense, "game/player/activate-leagues");
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 770);

        foreach (var fault in new[] { ServerFault.Nonsense, ServerFault.Silent })
        {
            visit.Server.Fail(fault);
            visit.Stage.Click("startBattleButton");
            visit.Stage.Until(
                () => visit.Stage.Find("okButton") != null,
                5,
                "The question whether to fight all the same"
            );
            visit.Stage.Run(.5f);
            visit.Stage.Click(fault == ServerFault.Silent ? "okButton" : "cancelButton");
            visit.Stage.Run(.5f);
        }
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Stage.Run(1);
        Finish(visit, BattleResult.Win);
        Assert.Equal((1, 800), (visit.State.PlayerState.ArenaOwed.Count, Manager.GetPlayerPoints()));
        visit.Server.Mend();
        // the last try still waits for its answer
        visit.Stage.Run(ServerLine.Patience);
        VNGC.Localization.CurrentLanguageCode = "ru";
        visit.EnterBattle();

        AssertPoints(visit, 800);
        Assert.Matches("^[А-я ёЁ]+$", visit.Stage["enemyNickname"].Need<Label>().Text);
        // who leaves a battle by ending the program has lost it, once, and is told when he sees the main menu
        visit.Stage.Run(.2f);
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        visit.Stage.Run(.2f);
        Kill(visit);
        AssertPoints(visit, 782);
        visit.Stage.Until(() => visit.Stage.Find("acceptButton") != null, what: "The word about the lost battle");
        Kill(visit);
        AssertPoints(visit, 782);
    }

    [Fact]
    public void Killed_after_each_take_and_purchase_the_player_has_it_once()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 200);
        var crystals = Crystals(visit);

        // results: the first reaches the server unheard, the others not at all
        visit.Server.Fail(ServerFault.AnswerLost, $"{Commands}/finish");
        for (var i = 0; i < 3; i++)
            Manager.EndBattle(isWin: true);
        Kill(visit);
        AssertPoints(visit, 290);
        Assert.Equal(3, Arena.SeasonState.VictoryCount);

        // the answer to a start is lost, and he tries again
        var energy = Energy(visit);
        visit.Server.Fail(ServerFault.AnswerLost, $"{Commands}/start");
        Assert.False(Await(visit, Arena.StartBattleAsync(isClansVersusEvent: false)).Success);
        visit.Server.Mend();
        Await(visit, Arena.StartBattleAsync(isClansVersusEvent: false));
        Assert.Equal(energy - 1, Energy(visit));

        // a league's reward, and the chest
        var cards = Cards(visit);
        visit.EnterArena();
        Arena.RequestLeagueRewardScreen(2);
        Arena.RequestLeagueRewardScreen(2);
        Assert.Equal(crystals + 5, Crystals(visit));
        visit.Stage.Click("takeRewardButton");
        (cards, var before, crystals) = (Cards(visit), cards, Crystals(visit));
        Kill(visit);
        Arena.RequestLeagueRewardScreen(2);
        Assert.True(cards > before);
        Assert.Equal((cards, crystals), (Cards(visit), Crystals(visit)));
        Assert.Equal((0, true), (Arena.SeasonState.VictoryCount, Arena.WinChestTimerActive));

        // energy for crystals is paid only when it comes
        OpenOffers(visit);
        visit.Server.Fail(ServerFault.Refusing, $"{Commands}/buy-energy");
        Step(visit, "currencyItem/button");
        Assert.Equal((0, crystals), (Energy(visit), Crystals(visit)));
        visit.Server.Mend();
        // and then also where the first answer is lost
        visit.Server.LoseNext($"{Commands}/buy-energy");
        Step(visit, "currencyItem/button");
        visit.Stage.Run(ServerLine.Patience);
        Assert.Equal((5, crystals - 10), (Energy(visit), Crystals(visit)));

        // for an advertisement, whose answer is lost
        OpenOffers(visit);
        visit.Server.Fail(ServerFault.AnswerLost, $"{Commands}/buy-energy");
        visit.Stage.Click("adsItem/button");
        visit.Stage.Run(6);
        Step(visit, "playbill/rewardButton");
        Kill(visit);
        Assert.Equal((2, crystals - 10), (Energy(visit), Crystals(visit)));

        // for money, while the server is away
        OpenOffers(visit);
        Assert.Matches(@"^00:29:\d\d$", visit.Stage["adsItem/priceText"].Need<Label>().Text);
        visit.Server.Fail(ServerFault.Unreachable, $"{Commands}/buy-energy");
        Step(visit, "shopItem/button");
        if (visit.Stage.Find("wayToPay") != null)
            Step(visit, "wayToPay/continueButton");
        Step(visit, "boxOffice/payButton");
        visit.Stage.Until(() => Arena.IsEnergyOwed, what: "The delivery");
        Kill(visit);
        Assert.Equal((5, false), (Energy(visit), Arena.IsEnergyOwed));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_server_that_has_lost_its_file_does_not_pay_a_league_again()
    {
        using var user = new TempFolder();
        using (var visit = new Visit(user: user, profile: Profiles.Everything))
        {
            visit.OpenHub(state => state.PlayerState.ArenaPoints = 500);
            visit.EnterArena();
            Arena.RequestLeagueRewardScreen(2);
            Kill(visit);
            Assert.Equal((true, false), (Arena.IsLeagueRewardPending(3), Arena.IsLeagueRewardPending(2)));
        }
        File.Delete(Path.Combine(user, "server.db"));

        using var again = new Visit(user: user, profile: Profiles.Everything);
        again.Start();
        again.WaitFor(RoutKeys.Hub.hubBattlePage);
        AssertPoints(again, 500);
        Assert.Equal((true, false), (Arena.IsLeagueRewardPending(3), Arena.IsLeagueRewardPending(2)));
        Assert.Empty(again.Errors);
    }

    [Fact]
    public void No_battle_begins_with_an_empty_place_and_a_slow_server_is_waited_for_under_a_cover()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        visit.EnterArena();
        var slot = visit.State.SlotsState.HeroesSlots[0];
        (var hero, slot.Key) = (slot.Key, "");
        Step(visit, "attackButton");
        Assert.Equal((false, 5), (Visit.Get<BattleManager>().IsBattle, Energy(visit)));

        slot.Key = hero;
        visit.Server.Fail(ServerFault.Silent, $"{Commands}/start");
        Step(visit, "attackButton");
        Assert.False(Players.Reach.Hits(visit.Stage["secondLeaguesButton"]));
        for (var presses = 0; presses < 2; presses++)
        {
            visit.Stage.Press(Key.Escape);
            visit.Stage.Run(.5f);
        }
        Assert.NotNull(visit.Stage.Find("attackButton"));
        Assert.False(VNGC.Features.Alerts().HasAlertInSight);
        visit.Stage.Run(2 * ServerLine.Patience);
        visit.Server.Mend();
        visit.Attack();

        Assert.Equal(4, Energy(visit));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void An_attack_that_could_not_begin_holds_back_no_news()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 140);
        visit.EnterArena();
        var slot = visit.State.SlotsState.HeroesSlots[0];
        (var hero, slot.Key) = (slot.Key, "");
        Step(visit, "attackButton");
        slot.Key = hero;

        Manager.EndBattle(isWin: true);

        visit.Stage.Until(() => visit.Stage.Find("leagueChanged") != null, what: "The word about the new league");
    }

    [Fact]
    public void A_promotion_whose_reward_nobody_took_goes_with_its_season()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 140);
        visit.EnterArena();
        Manager.EndBattle(isWin: true);
        visit.Stage.Until(() => visit.Stage.Find("leagueChanged/rewardContainer") != null, what: "The promotion");

        visit.Pass(TimeSpan.FromDays(8));
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));

        visit.Stage.Until(() => visit.Stage.Find("leagueChanged") == null, 2, "Its end");
    }

    [Fact]
    public void A_clock_that_is_put_back_stops_neither_the_season_nor_bought_energy_nor_the_rivals()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        visit.Pass(TimeSpan.FromDays(20));
        DrainEnergy(visit);
        visit.TurnClock(TimeSpan.FromDays(-15));
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
        var top = Arena.ActualState!.Top!.PlayersOf(5).ToList();

        visit.EnterArena();
        Await(visit, Arena.PurchaseEnergyAsync(2, PVPArenaEnergyPurchaseSource.RealPurchase));
        Assert.Equal(2, Energy(visit));
        visit.Pass(TimeSpan.FromHours(3));

        Assert.Equal(5, Energy(visit));
        Assert.NotEqual(top, Arena.ActualState.Top!.PlayersOf(5));
    }

    /// <summary>The battery of the computer's clock is dead, and there is no network.</summary>
    [Fact]
    public void A_clock_that_begins_anew_at_each_start_ends_the_season_all_the_same()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var evening = TimeSpan.FromHours(20);
        for (var start = 0; start < 9; start++)
        {
            visit.Pass(evening);
            Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
            visit.TurnClock(-evening);
            visit.Restart();
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));

        Assert.Equal(2, Arena.ActualState?.Season);
    }

    [Fact]
    public void A_clock_that_falls_back_in_the_last_hour_of_a_season_pays_no_league_again()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 200);
        Synchronize();
        Arena.RequestLeagueRewardScreen(2);
        var crystals = Crystals(visit);
        visit.Pass(TimeSpan.FromSeconds(Arena.ActualState!.EndTime!.Value - TimeModule.ActualTime - 1800));
        Synchronize();

        visit.TurnClock(TimeSpan.FromMinutes(-1));
        Synchronize();
        Arena.RequestLeagueRewardScreen(2);
        Assert.Equal(crystals, Crystals(visit));

        visit.Pass(TimeSpan.FromHours(1));
        Synchronize();
        Arena.RequestLeagueRewardScreen(2);
        Assert.Equal((2, crystals + 5), (Arena.ActualState.Season, Crystals(visit)));

        // the server moves its season, the game hears of it, and then looks what the leagues pay
        void Synchronize()
        {
            for (var i = 0; i < 3; i++)
                Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
        }
    }

    [Theory]
    [InlineData(-500, 0)]
    [InlineData(int.MaxValue, 6200)]
    public void An_absurd_total_is_bounded_and_of_a_crowded_league_only_the_first_are_listed(int points, int kept)
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        var id = Visit.Get<PlayerManager>().PlayerId;
        var crowd = Enumerable.Range(1001, 20_000).Select(other => $"{other}").Append(id).ToList();
        var players = crowd.Select(player => $$"""{"player_id":"{{player}}","score":9,"place":1}""");
        visit.Server.Fail(
            ServerFault.Nonsense,
            $"{Commands}/info",
            $$"""
            {"season":1,"end_time":{{TimeModule.ActualTime + 9999}},"player_league":1,"player_points":{{points}},
             "top_data":[{"league":1,"players":[{{string.Join(',', players)}}]}]}
            """
        );

        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));

        Assert.Equal(kept, Manager.GetPlayerPoints());
        Assert.Equal(
            [.. crowd.Take(100), id],
            Arena.RowsOf(Arena.ActualState.Needed(), 1).Select(player => player.PlayerId)
        );
    }

    [Fact]
    public void A_season_ends_once_with_its_badges_and_battles_while_away_count_once()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 5500);
        var (badges, shown) = (new Badges(), new List<Alert>());
        Arena.Badges = badges;
        VNGC.Features.Alerts().OnAlertShow += shown.Add;

        visit.Pass(TimeSpan.FromHours(17));
        Look();
        var offline = Arena.ActualState!.BattlesHistory;
        Assert.Equal([false, false], offline.Select(battle => battle.AttackInitiator));
        AssertPoints(visit, 5500 + offline.Sum(battle => battle.ScoreChange));
        visit.Pass(TimeSpan.FromDays(7));
        Look();
        Look();

        Assert.Equal(
            [typeof(ArenaBattlesAlert), typeof(PVPArenaSeasonEndedWithBadgeAlert), typeof(PVPArenaTopLeagueBadgeAlert)],
            // a week with the troupe earns a badge, too
            shown.Where(alert => alert is not NewPlayerBadgeAlert).Select(alert => alert.GetType())
        );
        Assert.Equal(["season 1", "top"], badges.Given);
        Assert.Equal(Enumerable.Range(2, 9), Arena.SeasonState.PendingLeagueRewards);

        void Look()
        {
            visit.EnterArena();
            for (; visit.Stage.Find("leftBlockController") != null; visit.Stage.Run(.7f))
                visit.Stage.Press(Key.Escape);
        }
    }

    [Fact]
    public void A_season_promises_a_badge_only_if_it_has_one()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 5500);
        var (season, ended) = (1, new List<(int, bool)>());
        VNGC.Features.Alerts().OnAlertShow += alert =>
        {
            if (alert is PVPArenaSeasonEndedWithBadgeAlert end)
                ended.Add((end.Season, end is not PVPArenaSeasonEndedWithoutBadgeAlert));
        };
        foreach (var (next, hasBadge) in new[] { (8, true), (9, false), (30, false) })
        {
            visit.Pass(TimeSpan.FromDays(7 * (next - season)));
            season = next;
            visit.EnterArena();
            for (visit.Stage.Run(1); visit.Stage.Find("alertsRoot/okButton") != null; visit.Stage.Run(1))
                Step(visit, "alertsRoot/okButton");
            var mark = visit.Stage.Find("badgeMark") != null;
            Step(visit, "secondLeaguesButton");
            Assert.Equal((season, hasBadge, hasBadge), (season, mark, visit.Stage.Find("badgeButton") != null));
            for (; visit.Stage.Find("leftBlockController") != null; visit.Stage.Run(.7f))
                visit.Stage.Press(Key.Escape);
        }
        Assert.Equal([(1, true), (8, true), (9, false)], ended);
    }

    [Fact]
    public void A_season_that_begins_before_the_players_eyes_offers_its_rewards_at_once()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        visit.EnterArena();
        visit.Pass(TimeSpan.FromSeconds(Arena.ActualState!.EndTime!.Value - TimeModule.ActualTime - 2));
        visit.Stage.Until(() => Arena.ActualState.EndTime <= TimeModule.ActualTime);
        Arena.SynchronizeStateAsync(isCut: false, force: true).Forget();

        visit.Stage.Until(() => visit.Stage.Find("seasonEnded") != null);
        visit.Stage.Run(1);

        Assert.NotNull(visit.Stage.Find("leftBlockController"));
        Assert.Equal([2, 3, 4], Arena.SeasonState.PendingLeagueRewards);
    }

    [Fact]
    public void Those_who_ask_at_once_share_a_request_and_a_fresh_state_needs_none()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var (before, order) = (visit.Server.Asked.Count, new List<string>());
        Arena.ArenaSynchronized += (_, _) => order.Add("event");

        Arena.SynchronizeStateAsync(isCut: false, force: false).ReportTo(_ => order.Add("kept"), null);
        Arena.SynchronizeStateAsync(isCut: true, force: true).ReportTo(_ => order.Add("first"), null);
        Arena.SynchronizeStateAsync(isCut: false, force: true).ReportTo(s => order.Add($"cut {s.Incomplete}"), null);
        visit.Stage.Run(.2f);

        Assert.Equal(["kept", "first", "cut True", "event"], order);
        Assert.Equal([$"{Commands}/info"], visit.Server.Asked.Skip(before));
    }

    [Fact]
    public void The_server_bounds_a_total_and_answers_the_commands_that_no_screen_sends()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 500);
        var connection = VNGC.Features.Need<GameServerFeature>().Connection;

        Assert.Equal(530, Await(visit, Arena.EndBattleWithInfiniteEnergyAsync(true, 6000)).Result!.PlayerPoints);
        Assert.Equal(515, Await(visit, Arena.EndBattleWithInfiniteEnergyAsync(false, -5)).Result!.PlayerPoints);
        Assert.Equal(515, Await(visit, Arena.EndBattleAsync("3", PVPArenaBattleResult.Win, 0, 0)).Result!.PlayerPoints);
        Assert.False(Await(visit, Arena.ActivateLeaguesAsync(6000)).Result!.IsSuccess);
        var first = Await(visit, Arena.StartBattleAsync(false)).Result!.Players;
        var next = Await(visit, Arena.RollEnemiesAsync()).Result!.Players;
        Assert.Equal(6, first.Concat(next).DistinctBy(rival => rival.Id).Count());
        Assert.True(Await(visit, Arena.TakeRewardAsync()).Success);
        Assert.Equal("Not success", Await(visit, Arena.TakeRewardAsync()).ErrorMessage);
        var league = Await(visit, connection.GetLeague(visit.State.PlayerState.Id)).Result!;
        Assert.Equal((3, 16, 400), (league.LeagueNum, league.PlayersList.Count, league.LeagueBoundaries[2].StartBound));
        var linked = new LocalPlayer(visit.State.PlayerState) { Networks = { new(SocialNetworkData.vkNetwork, "7") } };
        Assert.True(Await(visit, connection.UpdatePlayer(linked, "", "", 0)).Success);
        Assert.Equal([], Await(visit, connection.GetPlayersBySocialIds(SocialNetworkData.vkNetwork, ["7"])).Result!);
    }

    [Fact]
    public void Rivals_move_the_same_however_often_they_are_asked_and_no_league_empties()
    {
        var (start, seldom, often) = (TopAfter(0), TopAfter(144), TopAfter(1, 23, 120));

        Assert.Equal(seldom, often);
        Assert.True(start.Zip(seldom).All(league => league.First != league.Second && league.Second.Length > 30));
        // nobody takes rivals for people who all have round points
        Assert.All(start, league => Assert.Contains(league.Split(' '), points => !points.EndsWith('0')));

        static List<string> TopAfter(params int[] hours)
        {
            using var visit = new Visit();
            visit.OpenHub();
            foreach (var pause in hours)
            {
                visit.Pass(TimeSpan.FromHours(pause));
                Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
            }
            return [.. Arena.ActualState!.Top!.Leagues.Select(l => string.Join(' ', l.Players.Select(p => p.Points)))];
        }
    }

    [Fact]
    public void Rivals_fight_a_few_at_a_time_and_the_top_shows_how_they_pass_the_player()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 60);
        visit.EnterArena();
        var (before, shown, hasFallen) = (Points(), OwnRow(), false);
        for (var minutes = 0; minutes < 90; minutes++)
        {
            visit.Pass(TimeSpan.FromMinutes(1));
            Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
            visit.Stage.Run(.3f);
            var now = Points();
            Assert.InRange(now.Count(rival => before.GetValueOrDefault(rival.Key, rival.Value) != rival.Value), 0, 4);
            Assert.Equal(Arena.ActualState!.Top!.PlayersOf(1).Single(p => p.PlayerId == Own()).Place, OwnRow() + 1);
            hasFallen |= OwnRow() > shown;
            (before, shown) = (now, OwnRow());
        }
        Assert.True(hasFallen);

        string Own() => visit.State.PlayerState.Id;
        int OwnRow() =>
            visit.Stage["leftBlockController"].Below<PlayerRow>().ToList().FindIndex(row => row.PlayerId == Own());
        static Dictionary<string, int> Points() =>
            Arena.ActualState!.Top!.PlayersOf(1).ToDictionary(player => player.PlayerId, player => player.Points);
    }

    [Fact]
    public void A_season_pays_each_league_once_also_when_a_turned_clock_brings_it_again()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        foreach (
            var (turned, days, paid) in new[]
            {
                (0, 0, 60),
                (8, 0, 0),
                (70, 0, 0),
                (-78, 0, 0),
                (3, 8, 60),
                (0, 7, 60),
                (-4000, 8, 60),
                (4000, 8, 60),
            }
        )
        {
            visit.TurnClock(TimeSpan.FromDays(turned));
            visit.Restart(TimeSpan.FromDays(days));
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            // the first state begins a season, the next one finds its leagues reached
            for (var states = 0; states < 2; states++)
                Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
            var before = Crystals(visit);
            Assert.Equal(paid > 0, Arena.CanTakeLeagueReward);
            foreach (var league in Enumerable.Range(1, 10).SelectMany(league => new[] { league, league }))
                Arena.TakeLeagueReward(league);
            Assert.Equal((turned, days, paid), (turned, days, Crystals(visit) - before));
        }
    }

    [Fact]
    public void No_reward_is_announced_that_the_arena_of_a_server_does_not_pay()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        for (var states = 0; states < 2; states++)
            Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
        Assert.True(Arena.CanTakeLeagueReward);
        const string Leagues = """
            {"leagues": [{"league": 1, "points": 700, "win_points": 30}, {"league": 2, "points": 900, "win_points": 30}]}
            """;
        visit.Send(new Dictionary<string, string> { ["arena_defaults.json"] = Leagues });
        for (var starts = 0; starts < 2; starts++)
            visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        visit.EnterArena();
        Assert.Equal((2, null), (Arena.Configuration.LeagueCount, visit.Stage.Find("leagueRewardMark")));
    }

    /// <summary>In the save and on the server, once nothing is owed.</summary>
    static void AssertPoints(Visit visit, int points)
    {
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true));
        visit.Stage.Until(() => visit.State.PlayerState.ArenaOwed.Count == 0, what: "The report");
        Assert.Equal((points, points), (Manager.GetPlayerPoints(), Arena.ActualState?.PlayerPoints));
    }

    static void Kill(Visit visit)
    {
        visit.Stage.Run(.2f);
        visit.Restart(isKilled: true);
        visit.Server.Mend();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(.5f);
    }

    static void OpenOffers(Visit visit)
    {
        if (visit.Stage.Find("leftBlockController") == null)
            visit.EnterArena();
        DrainEnergy(visit);
        visit.Stage.Run(1);
        Step(visit, "buyEnergyButton");
    }

    static int Energy(Visit visit) =>
        Await(visit, Arena.SynchronizeStateAsync(isCut: false, force: true)).Result!.EnergyState!.CurrentEnergy;

    static double Crystals(Visit visit) => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);

    static int Cards(Visit visit) => visit.State.HeroesState.HeroesOpen.Sum(hero => hero.CardsCount + 1);

    sealed class Badges : IPVPArenaBadges
    {
        public List<string> Given { get; } = [];
        public bool TopLeagueBadgeUnlocked => Given.Contains("top");
        public AddressableSprite? TopLeagueBadgeIcon => null;

        public bool HasSeasonBadge(int season) => true;

        public void UpdatePVPArenaSeasonProgress(int season) => Given.Add($"season {season}");

        public void UpdatePVPArenaTopLeagueProgress() => Given.Add("top");
    }
}
