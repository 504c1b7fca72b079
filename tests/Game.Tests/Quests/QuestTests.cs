using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Quests;
using Vendral.Game.Tests.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Quests;

public sealed class QuestTests
{
    const int Day = 86400;

    /// <summary>A category of the castle's upgrades.</summary>
    const string Economy = "cb42490c4b2a404c846c902f43631b42";

    [Fact]
    public void Quests_begin_with_the_act_that_the_balance_names()
    {
        var shipped = File.ReadAllText(Path.Combine(new Setup().Content, "balance/quests_config.json"));
        var balance = QuestsConfig.FromJson(shipped)!;
        balance.QuestsParameters!.ConditionOpenLocation = 1;
        using var home = new Home(quests: balance);
        var quests = new QuestsManager();
        new KillEnemyEventModule().OnEvent(false);
        Assert.DoesNotContain(home.State.QuestsState.AllQuests(), quest => quest.Task.IsStarted);

        home.State.ActivitiesState.Storyline.SetPassedLocation(0, false);
        quests.ExecuteQuests(null);
        Assert.Contains(home.State.QuestsState.AllQuests(), quest => quest.Task.IsStarted);
    }

    [Fact]
    public void Of_the_battle_whose_win_opens_the_quests_only_achievements_count()
    {
        var shipped = File.ReadAllText(Path.Combine(new Setup().Content, "balance/quests_config.json"));
        var balance = QuestsConfig.FromJson(shipped)!;
        balance.QuestsParameters!.TakeCountWeekly = balance.WeeklyQuests!.Count;
        balance.QuestsParameters.TakeCountDaily = balance.DailyQuests!.Count;
        using var home = new Home(quests: balance);
        var quests = new QuestsManager();
        var kills = new KillEnemyEventModule();
        var battles = Fight(home, act: 0);
        kills.OnEvent(false);
        Assert.NotEqual(0, Progress("EVER"));
        Assert.Empty(quests.Furthered);
        home.State.ActivitiesState.Storyline.SetLocationState(0, 2);
        battles.CountForQuests();
        kills.OnEvent(false);
        Assert.Equal(0, Progress("WEEK"));
        Assert.Equal([0], BattlesOfTheirLimit());

        battles.EndBattle();
        battles.StartBattle(0);
        kills.OnEvent(false);
        Assert.NotEqual(0, Progress("WEEK"));

        IEnumerable<int> BattlesOfTheirLimit() =>
            home
                .State.QuestsState.AllQuests()
                .Select(quest => quest.CreateSave().ToJsonString())
                .SelectMany(save => Regex.Matches(save, "(?<=\"battle_control\":)[0-9]+"))
                .Select(match => int.Parse(match.Value))
                .Distinct();

        float Progress(string period) =>
            home
                .State.QuestsState.AllQuests()
                .Where(q => q.Id.Contains($"KILLS_{period}"))
                .Sum(q => q.Task.GetProgress);
    }

    [Fact]
    public void A_newcomer_gets_three_new_quests_a_day_but_none_about_the_mine_that_is_to_come()
    {
        using var home = new Home();
        home.State.ActivitiesState.Storyline.CurrentLocation.SetCurrentWave(2);
        var quests = new QuestsManager();

        var draws = new HashSet<string>();
        for (var day = 0; day < 40; day++)
        {
            var daily = Active(home, QuestPeriodType.Daily);
            Assert.Equal((3, 2, 1), (daily.Count, Count(QuestPeriodType.Weekly), Count(QuestPeriodType.Monthly)));
            draws.Add(string.Join(' ', daily));
            Assert.DoesNotContain(daily, quest => quest.Contains("MINED"));
            home.Clock.Pass(Day + 1);
            quests.ExecuteQuests(null);
        }
        Assert.InRange(draws.Count, 10, 35);

        int Count(QuestPeriodType period) => Active(home, period).Count;
    }

    [Fact]
    public void An_advertisement_brings_other_quests_but_no_more_time()
    {
        using var home = Later();
        var quests = new QuestsManager();
        foreach (var period in new[] { QuestPeriodType.Monthly, QuestPeriodType.Weekly, QuestPeriodType.Daily })
            for (var time = 0; time < 5; time++)
            {
                var had = Active(home, period);
                quests.ResetQuestsByAds(period);
                Assert.Empty(had.Intersect(Active(home, period)));
            }
        var end = End();
        home.Clock.Pass(100);

        quests.ResetQuestsByAds(QuestPeriodType.Daily);

        Assert.Equal((3, end), (Active(home, QuestPeriodType.Daily).Count, End()));
        Assert.False(quests.IsAvailableResetAds(QuestPeriodType.Daily));
        home.Clock.Pass(4 * 3600 + 1);
        Assert.True(quests.IsAvailableResetAds(QuestPeriodType.Daily));

        long End() => home.State.QuestsState.QuestsInfosByPeriod[QuestPeriodType.Daily].Max(q => q.GetEndTime());
    }

    [Fact]
    public void Phases_are_paid_one_after_the_other_and_saved()
    {
        using var home = Later(
            """{"quest_type": 2, "count": [3, 5], "rewards": [{"amount": 10}, {"amount": 20}, {"currency": 1, "amount": 5}]}"""
        );
        _ = new QuestsManager();
        var kills = new KillEnemyEventModule();
        var quest = home.State.QuestsState.AllQuests().Single();
        Fight(home);
        Repeat(2, () => kills.OnEvent(false));
        Assert.False(quest.TryTakeRewards(out _));
        Repeat(2, () => kills.OnEvent(true));
        Assert.Equal("3/3", quest.Task.GetProgressText);
        Assert.True(quest.TryTakeRewards(out _));
        Assert.False(quest.TryTakeRewards(out _));
        Assert.Equal(("1/5", 110), (quest.Task.GetProgressText, home.Has(CurrencyType.Soft)));

        Restart(home);
        quest = Only(home);
        Assert.Equal("1/5", quest.Task.GetProgressText);

        Repeat(9, () => kills.OnEvent(false));
        Assert.True(quest.TryTakeRewards(out var last));
        Assert.Equal((2, 130, 55), (last.Count, home.Has(CurrencyType.Soft), home.Has(CurrencyType.Hard)));
        Assert.False(quest.IsActiveQuest);
    }

    [Fact]
    public void A_battle_does_not_further_a_stay_that_is_long_enough()
    {
        using var home = Later("""{"quest_type": 12, "count": [3], "rewards": [{"amount": 10}]}""");
        var quests = new QuestsManager();
        home.Clock.Pass(4 * Day);
        Fight(home);
        new KillEnemyEventModule().OnEvent(false);
        Assert.True(Only(home).IsAvailableTakeRewards);
        Assert.Empty(quests.Furthered);
    }

    /// <summary>What each kind of task counts: g gold, i iron, m mined gold, k kill, b boss, e end of a battle, s start of the next, a advertisement, u upgrade of the castle, h of a card, d day.</summary>
    [Theory]
    [InlineData(1, "[2]", "s s", "2/2")]
    [InlineData(2, "[3]", "k b g", "2/3")]
    [InlineData(2, "[-3]", "k", "0/0")]
    [InlineData(3, "[[3, 1]]", "k e k k", "3/3")]
    [InlineData(3, "[[3, 1]]", "k e k e k", "1/3")]
    [InlineData(11, "[[2, 5]]", "k b", "1/2")]
    [InlineData(4, "[[200, 1]]", "g i e g", "200/200")]
    [InlineData(5, "[[200, 1]]", "g i m", "100/200")]
    [InlineData(6, "[200]", "g i m", "100/200")]
    [InlineData(7, "[2000]", "g i m", "200/2k")]
    [InlineData(8, "[2]", "a", "1/2")]
    [InlineData(9, "[2]", "u u u", "2/2")]
    [InlineData(10, "[[\"damage\", 3]]", "u u", "2/3")]
    [InlineData(12, "[3]", "d d", "2/3")]
    [InlineData(13, "[3]", "d d d", "0/3")]
    [InlineData(14, "[[\"3bcb7779cb104f86b00bcb3948fad56a\", \"attack_1\"]]", "u", "0/1")]
    [InlineData(15, "[[3, \"3bcb7779cb104f86b00bcb3948fad56a\"]]", "u", "1/3")]
    [InlineData(15, "[[3, \"cb42490c4b2a404c846c902f43631b42\"]]", "u", "0/3")]
    [InlineData(17, "[5]", "h", "2/5")]
    [InlineData(18, "[2]", "k b", "1/2")]
    [InlineData(19, "[200]", "g i m", "100/200")]
    [InlineData(20, "[200]", "g i m", "100/200")]
    public void Every_kind_of_task_counts_its_own(int kind, string count, string events, string progress)
    {
        using var home = Later($$"""{"quest_type": {{kind}}, "count": {{count}}, "rewards": [{"amount": 1}]}""");
        var quests = new QuestsManager();
        home.Wallet.AddCurrency(CurrencyType.Soft, 1e6);
        home.Heroes.AddCards("rime", 2);
        var battles = Fight(home);
        foreach (var e in events.Split(' '))
            Happen(e);

        var task = home.State.QuestsState.AllQuests().Single().Task;
        Assert.Equal(progress, task.GetProgressText);
        Assert.DoesNotContain("QUEST_", task.GetDescription("en"));
        Assert.DoesNotContain("{", task.GetDescription("ru"));
        Assert.Empty(home.Errors);

        void Happen(string what)
        {
            switch (what)
            {
                case "k" or "b":
                    new KillEnemyEventModule().OnEvent(what == "b");
                    break;
                case "g" or "i":
                    var money = what == "g" ? CurrencyType.Soft : CurrencyType.Battle;
                    new TakeBattleCurrencyEventModule().OnEvent(money, 100);
                    break;
                case "m":
                    new TakeCurrencyMineEventModule().OnEvent(CurrencyType.Soft, 100);
                    break;
                case "e" or "s":
                    battles.CountForQuests();
                    battles.EndBattle();
                    battles.StartBattle(1);
                    break;
                case "a":
                    new ViewAdsEventModule().OnEvent();
                    break;
                case "u":
                    home.Upgrades.Upgrade(UnitPropertyKeys.damage, "", 1, false);
                    break;
                case "h":
                    home.Purchases.TryBuy(home.Heroes.NextLevel("rime"));
                    break;
                case "d":
                    home.Clock.Pass(Day);
                    quests.ExecuteQuests(EventKeys.viewAds);
                    break;
            }
        }
    }

    [Fact]
    public void A_failed_task_pays_nothing_twice_after_a_restart()
    {
        using var home = Later(
            """{"quest_type": 4, "count": [[10, 1], [99, 1]], "rewards": [{"amount": 7}, {"amount": 1}]}"""
        );
        var quests = new QuestsManager();
        var gold = new TakeBattleCurrencyEventModule();
        gold.OnEvent(CurrencyType.Soft, 10);
        Assert.True(Only(home).TryTakeRewards(out _));
        Repeat(2, () => quests.ExecuteQuests(EventKeys.endBattle));
        Assert.Equal("0/10", Only(home).Task.GetProgressText);

        Restart(home);
        gold.OnEvent(CurrencyType.Soft, 10);

        Assert.False(Only(home).TryTakeRewards(out _));
        Assert.Equal(107, home.Has(CurrencyType.Soft));
    }

    /// <summary>After each event: e is the end of a battle, r a restart, g all the gold, t the reward taken.</summary>
    [Theory]
    [InlineData("e r e e", "3 2 2 1 3")]
    [InlineData("e g e e e", "3 2 3 3 3 3")]
    [InlineData("e g t e e", "3 2 3 4 3 2")]
    public void A_task_in_a_hurry_says_how_many_battles_are_left_for_it(string events, string left)
    {
        using var home = Later(
            """{"quest_type": 4, "count": [[10, 2], [99, 4]], "rewards": [{"amount": 7}, {"amount": 1}]}"""
        );
        var quests = new QuestsManager();
        quests.ExecuteQuests(null);
        List<string> told = [Left()];
        foreach (var e in events.Split(' '))
        {
            if (e == "e")
                quests.ExecuteQuests(EventKeys.endBattle);
            else if (e == "r")
                Restart(home);
            else if (e == "g")
                new TakeBattleCurrencyEventModule().OnEvent(CurrencyType.Soft, 10);
            else
                Assert.True(Only(home).TryTakeRewards(out _));
            told.Add(Left());
        }

        Assert.Equal(left, string.Join(' ', told));

        string Left() => Regex.Match(Only(home).Task.GetDescription("en"), "(?<=: )[0-9]+").Value;
    }

    [Theory]
    [InlineData(""", "rewards": [{"reward_type": 3}, {"amount": 20}]""", 100)]
    [InlineData("", 100)]
    [InlineData(""", "rewards": [{"amount": 20}]""", 120)]
    public void A_phase_pays_its_own_reward_and_battles_are_counted_anew(string rewards, double gold)
    {
        using var home = Later($$"""{"quest_type": 1, "count": [2, 5]{{rewards}}}""");
        var quests = new QuestsManager();
        Repeat(4, () => quests.ExecuteQuests(EventKeys.startBattle));

        Assert.True(Only(home).TryTakeRewards(out _));

        Assert.Equal((gold, "0/5"), (home.Has(CurrencyType.Soft), Only(home).Task.GetProgressText));
        Assert.Empty(home.Errors);
    }

    /// <param name="first">The second of the first launch.</param>
    [Theory]
    [InlineData(12, 0)]
    [InlineData(13, 10)]
    public void Days_count_from_the_first_launch_and_a_missed_one_is_forgiven(int kind, int first)
    {
        using var home = Later($$"""{"quest_type": {{kind}}, "count": [7], "rewards": [{"amount": 1}]}""");
        home.Clock.Pass(first);
        var quests = new QuestsManager();
        home.Clock.Pass(3 * Day);

        Restart(home);
        quests.ExecuteQuests(EventKeys.startApp);

        Assert.Equal("3/7", Only(home).Task.GetProgressText);
    }

    [Fact]
    public void A_launch_takes_no_day_back_from_a_task_that_began_in_mid_game()
    {
        using var home = new Home(
            quests: QuestsConfig.FromJson(
                """
                {"quests_parameters": {"condition_open_location": 1},
                 "achievements_quests": [{"id": "it", "available_triggers": {"tasks": [{"id": "do", "quest_type": 12, "count": [3, 7]}]}}]}
                """
            )
        );
        var quests = new QuestsManager();
        home.State.ActivitiesState.Storyline.SetPassedLocation(0, false);
        quests.ExecuteQuests(null);

        Assert.Equal("2/3", ComeBack());
        Assert.Equal("3/3", ComeBack());
        Assert.True(Only(home).TryTakeRewards(out _));
        Assert.Equal("0/7", Only(home).Task.GetProgressText);

        string ComeBack()
        {
            home.Clock.Pass(2 * Day);
            Restart(home);
            quests.ExecuteQuests(EventKeys.startApp);
            return Only(home).Task.GetProgressText;
        }
    }

    [Fact]
    public void Every_day_has_all_its_quests_behind_gates_too_and_bad_entries_cost_only_themselves()
    {
        const string gate = """{"id": "gate", "main_trigger_type": 1, "count": [0]}""";
        string[] entries =
        [
            .. new[] { 1, 2, 8, 9 }.Select(kind => Entry($"good{kind}", gate, kind)),
            Entry("shape", gate, 3),
            Entry("open", """{"id": "gate", "main_trigger_type": 1}""", 20),
            Entry("good1", gate, 19),
        ];
        using var home = new Home(
            quests: QuestsConfig.FromJson(
                $$"""{"quests_parameters": {"take_count_daily": 3}, "daily_quests": [{{string.Join(',', entries)}}]}"""
            )
        );
        var quests = new QuestsManager();
        var resets = new List<QuestPeriodType>();
        quests.OnResetQuests.Subscribe(resets.Add);

        for (var day = 0; day < 30; day++)
        {
            home.Clock.Pass(Day + 1);
            quests.ExecuteQuests(null);
            Assert.Equal(3, Active(home, QuestPeriodType.Daily).Count);
        }

        quests.ForceResetAllQuests();

        Assert.Equal(Enumerable.Repeat(QuestPeriodType.Daily, 31), resets);
        Assert.Equal((4, 3), (home.State.QuestsState.AllQuests().Count(), home.Errors.Count()));

        static string Entry(string id, string gate, int kind) =>
            $$$"""{"id": "{{{id}}}", "available_triggers": {"triggers": [{{{gate}}}], "tasks": [{"id": "do", "quest_type": {{{kind}}}, "count": [5]}]}}""";
    }

    [Fact]
    public void The_first_deed_after_a_night_counts_for_the_new_day()
    {
        using var home = Daily();
        _ = new QuestsManager();
        new ViewAdsEventModule().OnEvent();

        home.Clock.Pass(Day + 1);
        Assert.False(Only(home).IsAvailableTakeRewards);
        new ViewAdsEventModule().OnEvent();

        Assert.True(Only(home).IsAvailableTakeRewards);
    }

    [Theory]
    [InlineData($$"""{"id": "do", "quest_type": 15, "count": [[1, "{{Economy}}"]]}""")]
    [InlineData("""{"id": "do", "quest_type": 9, "count": [1]}""")]
    public void The_last_level_of_the_castle_still_counts_for_a_quest_and_then_none_asks_for_more(string task)
    {
        using var home = Daily(task);
        LeaveLevels(home, 1);
        var quests = new QuestsManager();

        home.Upgrades.Upgrade(UnitPropertyKeys.luckChance, "", 1, free: true);

        Assert.True(Only(home).IsAvailableTakeRewards);
        home.Clock.Pass(Day + 1);
        quests.ExecuteQuests(null);
        Assert.Empty(Active(home, QuestPeriodType.Daily));
    }

    /// <summary>One level first, and then two more.</summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(3, 1)]
    public void A_quest_whose_last_phase_could_not_be_done_does_not_begin(int levelsLeft, int quests)
    {
        using var home = Daily(
            $$"""{"id": "do", "quest_type": 15, "count": [[1, "{{Economy}}"], [2, "{{Economy}}"]]}"""
        );
        LeaveLevels(home, levelsLeft);

        home.Clock.Pass(Day + 1);
        new QuestsManager().ExecuteQuests(null);

        Assert.Equal(quests, Active(home, QuestPeriodType.Daily).Count);
    }

    [Fact]
    public void A_patron_is_not_asked_to_watch_advertisements()
    {
        using var home = Daily();
        var quests = new QuestsManager();
        Assert.Single(Active(home, QuestPeriodType.Daily));

        DI.Need<ShoppingManager>().GiveSubscription(days: 9);
        home.Clock.Pass(Day + 1);
        quests.ExecuteQuests(null);

        Assert.Empty(Active(home, QuestPeriodType.Daily));
    }

    [Fact]
    public void A_forced_reset_opens_a_whole_new_period()
    {
        using var home = Later();
        var quests = new QuestsManager();
        home.Clock.Pass(100);

        quests.ForceResetAllQuests();
        Restart(home);

        var daily = home.State.QuestsState.QuestsInfosByPeriod[QuestPeriodType.Daily].Where(q => q.IsActiveQuest);
        Assert.Equal([Day + 100, Day + 100, Day + 100], daily.Select(q => q.GetEndTime()));
    }

    /// <summary>Else it is put back into each later save, and yesterday's quests return beside today's.</summary>
    /// <param name="level">The balance may have lost the phase that the player had reached.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    public void Nothing_of_a_days_quests_counts_as_unread_after_a_start(int level)
    {
        using var home = Daily();
        var state = home.State.QuestsState;
        state.InitQuests();
        var saved = JsonNode.Parse(state.CreateSave().ToJsonString().Replace("\"level\":0", $"\"level\":{level}"))!;

        state.ReadSaveData(saved);

        Assert.Null(UnreadParts.Find(saved, state.CreateSave()));
    }

    [Fact]
    public void A_quest_that_the_balance_lacked_for_a_while_ends_no_later_period()
    {
        const string Tasks = """{"tasks": [{"id": "do", "quest_type": 8, "count": [2]}]}""";
        using var home = new Home(
            quests: QuestsConfig.FromJson(
                $$"""
                {"quests_parameters": {"take_count_weekly": 2},
                 "weekly_quests": [{"id": "one", "available_triggers": {{Tasks}}}, {"id": "two", "available_triggers": {{Tasks}}}]}
                """
            )
        );
        _ = new QuestsManager();
        var state = home.State.QuestsState;
        state.InitQuests();
        var first = Save();
        home.Clock.Pass(7 * Day + 1);
        new ViewAdsEventModule().OnEvent();
        var last = Save();
        last["main"]!["quests"]![0] = first["main"]!["quests"]![0]!.DeepClone();

        state.ReadSaveData(last);
        state.InitQuests();

        Assert.Equal(["0/2", "1/2"], state.AllQuests().Select(quest => quest.Task.GetProgressText));

        JsonNode Save() => JsonNode.Parse(state.CreateSave().ToJsonString())!;
    }

    /// <summary>A player with one quest a day.</summary>
    static Home Daily(string task = """{"id": "do", "quest_type": 8, "count": [1]}""") =>
        new(
            quests: QuestsConfig.FromJson(
                $$$"""
                {"quests_parameters": {"take_count_daily": 1},
                 "daily_quests": [{"id": "it", "available_triggers": {"tasks": [{{{task}}}]}}]}
                """
            )
        );

    /// <summary>In the whole castle, to buy.</summary>
    static void LeaveLevels(Home home, int count)
    {
        var properties = home.State.MetaState.PropertiesInfo;
        foreach (var property in properties.Properties.Values)
            property.SetLevel(property.MaxLevel);
        var last = properties.GetProperty(UnitPropertyKeys.luckChance)!;
        last.SetLevel(last.MaxLevel - count);
    }

    static Quest Only(Home home) => home.State.QuestsState.AllQuests().Single();

    static void Restart(Home home)
    {
        var state = home.State.QuestsState;
        state.ReadSaveData(JsonNode.Parse(state.CreateSave().ToJsonString())!);
        state.InitQuests();
    }

    /// <summary>A player who has passed the first act.</summary>
    /// <param name="task">The only quest, an achievement.</param>
    static Home Later(string? task = null)
    {
        var quests =
            task == null
                ? null
                : QuestsConfig.FromJson(
                    $$$"""{"achievements_quests": [{"id": "it", "available_triggers": {"tasks": [{"id": "do", {{{task[1..]}}}]}}]}"""
                );
        var home = new Home(quests: quests);
        home.State.ActivitiesState.Storyline.SetPassedLocation(0, false);
        return home;
    }

    static BattleManager Fight(Home home, int act = 1)
    {
        var battles = new BattleManager(home.State);
        home.Heroes.SetStartHeroes();
        home.State.ActivitiesState.Storyline.Locations[act].Data.Obstacles = [];
        home.State.BattleState.CreateStorylineBattle(act, 0, home.State.SlotsState.HeroesSlots.ConvertAll(s => s.Key));
        battles.StartBattle(act);
        return battles;
    }

    static List<string> Active(Home home, QuestPeriodType period) =>
        [.. home.State.QuestsState.QuestsInfosByPeriod[period].Where(q => q.IsActiveQuest).Select(q => q.Id)];

    static void Repeat(int times, Action action)
    {
        for (; times > 0; times--)
            action();
    }
}
