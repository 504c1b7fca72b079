/*
 * Checks quests, their chests and resets, and the calendar of events for a player who starts with
 * Profiles.Everything. Tests bring quests forward through battles, CountWins or UpdateQuest, take
 * rewards by click or by call, and move time with Pass, TurnClock or a restart. Progress and Goods
 * turn the state into strings, so that the moment before a restart can be compared with the moment
 * after it. The helpers look quests and blocks up by id at each call, because a reset or a restart
 * can put new objects in their place.
 */
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Quests.Views;
using Vendral.GameCore.Features.Rewards;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.ProgrammeTour;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class ProgrammeTests : IDisposable
{
    const string Main = "main_quests";
    const string Weekly = "week_pack";

    readonly Visit visit = new(profile: Profiles.Everything);

    /// <summary>
    /// xUnit builds a new instance for each test case, so each one begins at the hub with a visit
    /// of its own.
    /// </summary>
    public ProgrammeTests() => visit.OpenHub();

    Stage Stage => visit.Stage;
    /// <summary>
    /// A new list at each read: a copy kept by a test does not follow later resets.
    /// </summary>
    static List<IQuest> Active => [.. Quests.QuestsBlocks.SelectMany(block => block.ActiveQuests)];
    static IQuestBlockChest DailyChest => Block(Daily).QuestBlockChest.Needed();

    public void Dispose()
    {
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void The_calendar_of_events_has_the_list_of_its_server()
    {
        const string List = """{"future_events": [{"event_type": 9, "event_id": 1, "start_date": 86400}]}""";
        // The list has to be in place before the restart, which makes the game read it. Event type
        // 9 serves as the mark by which the entry is found again.
        visit.Send(new Dictionary<string, string> { [EventsFeatureConfig.MockFileName] = List });
        visit.Restart();
        visit.WaitForGame();

        Assert.Contains(VNGC.Features.Events()!.GetEvents().FutureEvents, item => item.EventType == 9);
    }

    [Fact]
    public void Every_quest_moves_by_a_won_battle_and_pays_what_its_row_shows()
    {
        // A lost battle comes first and must leave the progress of the active quests at 0.
        Battle(BattleResult.Defeat);
        Assert.All(Active, quest => Assert.Equal(0, quest.ProgressValue));
        HashSet<string> paid = [];
        // Blocks show a part of their quests at a time, so weeks pass until 14 different ones have
        // been paid. The limit of 20 weeks turns a quest that does not come up into a failure that
        // lists those that did.
        for (var week = 0; paid.Count < 14; week++)
        {
            Assert.True(week < 20, $"Only these came: {string.Join(", ", paid)}");
            // Quests that were paid in an earlier week may be drawn again; they are left out.
            if (Active.FindAll(quest => !paid.Contains(quest.Id)) is { Count: > 0 } fresh)
            {
                var gold = Battle(BattleResult.Win);
                Assert.True(gold > 0);
                // A quest of type "wave" counts the battle as 1, the others count the gold it
                // brought.
                Assert.All(fresh, quest => Assert.Equal(quest.Type == "wave" ? 1 : gold, quest.ProgressValue));
                // Adds 35 wins with 200 gold each, 7000 in total, to bring the fresh quests to
                // their goal before their rewards are taken.
                CountWins(35, goldOfEach: 200);
                Click("programmeButton");
                fresh.ForEach(TakeWhatIsShown);
                Click("programme/closeButton");
                paid.UnionWith(fresh.Select(quest => quest.Id));
            }
            visit.Pass(TimeSpan.FromDays(7));
            // Gives the running game a little over a second to renew its blocks before Active is
            // read again.
            Stage.Run(1.1f);
        }

        double Battle(BattleResult result)
        {
            var before = Owned(Soft);
            visit.EnterArena();
            // Qualified, because the bare name would find the class Fight of this namespace.
            ProgrammeTour.Fight(visit, result);
            return Owned(Soft) - before;
        }

        void TakeWhatIsShown(IQuest quest)
        {
            Click(Quests.QuestsBlocks.Single(block => block.ActiveQuests.Contains(quest)).Id, seconds: .1f);
            // A row holds several reward views of which one is active, so the search takes in
            // inactive nodes and then filters by the node's own state.
            var view = Stage[quest.Id].Below<BaseRewardController>(inactive: true).Single(view => view.Node.Active);
            var picture = view.Node.Below<Image>(inactive: true).Single(image => image.Node.Active).Sprite.Needed();
            var amount = view.Node.Below<Label>(inactive: true).Single().Text;
            // The balances are noted before the click, as the taking itself changes them.
            var (gold, crystals, tickets, goods) = (Owned(Soft), Owned(Hard), Owned(Soft2), Goods());
            Click($"{quest.Id}/actionButton", seconds: .1f);
            // A chest's content is up to chance, so it is enough that the picture fits the chest
            // type and that the goods changed. The chest screens must be gone through before the
            // next row can be clicked.
            if (view is IdRewardController)
            {
                Assert.EndsWith(quest.ChestType, picture.Name);
                Assert.NotEqual(goods, Goods());
                PassTour.SeeChests(visit);
                Stage.Run(.5f);
                return;
            }
            Assert.Equal(
                (Shown("gold"), Shown("crystal"), Shown("ticket")),
                (Owned(Soft) - gold, Owned(Hard) - crystals, Owned(Soft2) - tickets)
            );

            // Gives the amount for the currency whose icon is shown and 0 for the others. A gold
            // picture with "50" thus expects gains of (50, 0, 0), which also rules out a second
            // currency being paid.
            double Shown(string icon) => picture.Name.EndsWith(icon) ? double.Parse(amount) : 0;
        }
    }

    [Fact]
    public void Killed_after_each_take_and_reset_the_player_has_its_goods_exactly_once()
    {
        // Six wins finish "main_1" and the first daily quest, whose rewards are taken below.
        CountWins(6, goldOfEach: 200);
        Quests.Keys.AddKeys(Daily, 4);
        var daily = Block(Daily).ActiveQuests[0];
        // The 4 added keys plus those of the daily quest. Opening the chest uses up 5, and the
        // remainder must outlive the reset.
        int keys = 4 + daily.KeysAmount;
        // what is done; by how many crystals it leaves the player richer, where chance has no say; what holds afterwards
        (Action Step, int? Crystals, Func<bool> Holds)[] steps =
        [
            (() => Take("main_1"), 0, () => Block(Main).ActiveQuests is [{ Id: "main_2", ProgressValue: 0 }]),
            (() => Take(daily.Id), 0, () => !Quests.TakeReward(Quest(daily.Id)) && DailyChest.StoredKeysCount == keys),
            (
                () => Assert.True(Quests.TakeChestReward(DailyChest, Daily)),
                null,
                () => !Quests.TakeChestReward(DailyChest, Daily) && DailyChest.StoredKeysCount == keys - 5
            ),
            (
                ResetTwiceAtOnce,
                -10,
                () => Block(Daily).ActiveQuests.Sum(q => q.ProgressValue) == 0 && DailyChest.StoredKeysCount == keys - 5
            ),
        ];
        foreach (var (step, crystals, holds) in steps)
        {
            var before = (Crystals: Owned(Hard), Goods: Goods());
            step();
            // One short moment is all the game gets to store the step before it is killed.
            Stage.Run(.05f);
            var after = (Goods: Goods(), Quests: Progress());
            Restart(isKilled: true);
            // Runs before the comparison below on purpose: where it tries to take a reward a
            // second time, that must return false and also leave goods and progress as they were.
            Assert.True(holds());
            Assert.Equal(after, (Goods(), Progress()));
            // Guards against a step that does nothing and would therefore survive a restart
            // trivially.
            Assert.NotEqual(before.Goods, after.Goods);
            if (crystals != null)
                Assert.Equal(before.Crystals + crystals.Value, Owned(Hard));
        }

        static void Take(string id) => Assert.True(Quests.TakeReward(Quest(id)));

        // The second reset starts without waiting for the first, and the pair may cost 10 crystals
        // once. The old block is held in a variable so that its quest ids can be compared with
        // those of its successor; none may come again.
        static void ResetTwiceAtOnce()
        {
            var block = Block(Daily);
            Quests.ProcessResetBlock(block).Forget();
            Quests.ProcessResetBlock(block).Forget();
            Assert.Empty(Ids(block).Intersect(Ids(Block(Daily))));
        }

        static IEnumerable<string> Ids(IQuestBlock block) => block.ActiveQuests.Select(quest => quest.Id);
    }

    [Fact]
    public void Days_and_weeks_end_by_the_time_that_has_passed_and_not_by_the_computers_clock()
    {
        // One win with one gold brings quests of both kinds to exactly 1, which makes kept
        // progress easy to tell from a reset.
        CountWins(1, goldOfEach: 1);
        Quests.Keys.AddKeys(Daily, 2);
        // 23 hours on, the day has 24 - 23 = 1 hour left and the week 168 - 23 = 145.
        Restart(TimeSpan.FromHours(23));
        Holds(dayLeft: 1, weekLeft: 145, isNewDay: false);

        visit.Server.Fail(ServerFault.Unreachable);
        // With the server out of reach the clock is first 9 days ahead, then 9 days behind;
        // neither may end a block or lengthen it. The turn by 9 after the loop brings it back to
        // the start.
        foreach (var days in new[] { 9, -18 })
        {
            visit.TurnClock(TimeSpan.FromDays(days));
            Stage.Run(1.1f);
            Restart();
            Holds(dayLeft: 1, weekLeft: 145, isNewDay: false);
        }
        visit.TurnClock(TimeSpan.FromDays(9));
        visit.Server.Mend();

        // 25 hours have now passed. The week goes on with 168 - 25 = 143 hours, but the new day
        // starts in full at this launch and shows 24, not 23.
        Restart(TimeSpan.FromHours(2));
        Holds(dayLeft: 24, weekLeft: 143, isNewDay: true);
        Assert.All(Block(Weekly).ActiveQuests, quest => Assert.Equal(1, quest.ProgressValue));

        // Ends the week while the game is running. The new draw must be stored right away, since
        // the kill below may not change it.
        visit.Pass(TimeSpan.FromHours(143));
        Stage.Run(1.1f);
        var drawn = Progress();
        Restart(isKilled: true);
        Holds(dayLeft: 24, weekLeft: 168, isNewDay: true);
        Assert.Equal(drawn, Progress());
        // The main quests and the keys of the daily chest do not expire with the day or the week.
        Assert.Equal((1, 2), (Quest("main_1").ProgressValue, DailyChest.StoredKeysCount.Value));

        static void Holds(int dayLeft, int weekLeft, bool isNewDay)
        {
            Assert.Equal((dayLeft, weekLeft), (HoursLeft(Daily), HoursLeft(Weekly)));
            Assert.Equal((3, 2), (Block(Daily).ActiveQuests.Count, Block(Weekly).ActiveQuests.Count));
            Assert.All(Block(Daily).ActiveQuests, quest => Assert.Equal(isNewDay ? 0 : 1, quest.ProgressValue));
        }

        // The remaining time is in seconds; rounding to hours absorbs the few seconds that the
        // game itself has run.
        static int HoursLeft(string id) =>
            (int)Math.Round(Quests.GetQuestBlockExpireTime((IQuestTimeBlock)Block(id)) / 3600.0);
    }

    [Fact]
    public void The_page_sorts_previews_and_slides_and_its_reset_costs_nothing_unless_it_resets()
    {
        var quests = Block(Daily).ActiveQuests;
        var (half, done) = (quests[1], quests[2]);
        Quests.UpdateQuest(half.Id, new PLong((long)half.MaxProgressValue / 2));
        Quests.UpdateQuest(done.Id, new PLong((long)done.MaxProgressValue));
        Click("programmeButton", seconds: 2);
        // A finished quest comes first, then the one that is under way, then the untouched one.
        Assert.Equal([done.Id, half.Id, quests[0].Id], Rows());

        Click($"{half.Id}/showRewardsButton");
        // A click inside the open preview leaves it open, while a click on another row's button
        // closes it without opening a new one.
        Click($"{half.Id}/rewardsScroll");
        Assert.NotNull(Stage.Find($"{half.Id}/rewardsFade"));
        Click($"{done.Id}/showRewardsButton");
        Assert.Null(Stage.Find("rewardsFade"));

        var panel = Stage["chestController"].Need<QuestsArrowViewController>();
        // The row order holds while the page stays as it is, even after the reward is taken. The
        // chest panel slides out meanwhile and is back in between 3.8 and 4.2 seconds after the
        // click.
        Click($"{done.Id}/actionButton", seconds: 3.8f);
        Assert.Equal([done.Id, half.Id, quests[0].Id], Rows());
        Assert.True(panel.ChestRectOpened);
        Stage.Run(.4f);
        Assert.False(panel.ChestRectOpened);
        // Going to another block and back sorts the rows anew, which sends the paid quest to the
        // end.
        Click(Main, seconds: .1f);
        Click(Daily, seconds: 1);
        Assert.Equal([half.Id, quests[0].Id, done.Id], Rows());
        Stage.Drag("chestController/actionButton", new(0, 40));
        Assert.True(panel.ChestRectOpened);

        var crystals = Owned(Hard);
        Click("resetQuestsButtons");
        // The day ends while the question about the reset is open. The alert has to vanish by
        // itself, without taking crystals for quests that were renewed anyway.
        visit.Pass(TimeSpan.FromDays(1));
        Stage.Run(1.5f);
        Assert.Null(Stage.Find("resetAlert"));
        Assert.Equal(crystals, Owned(Hard));

        var block = Block(Daily);
        Assert.Equal(block.ActiveQuests.Select(quest => quest.Id).Order(), Rows().Order());
        // Leaves 9 crystals, one less than a reset costs, so the button leads to the offer of more
        // money.
        Assert.True(Visit.Get<MetaCurrencyManager>().Buy(new(Hard, crystals - 9), "test"));
        Click("resetQuestsButtons");
        Stage.Click("resetAlert/buyButton");
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        Click("window/closeButton", seconds: 2);
        Assert.True(Stage["resetAlert/buyButton"].Need<Button>().Interactable);
        // Comparing the block itself, not its quests, shows that no reset took place.
        Assert.Equal((block, 9), (Block(Daily), Owned(Hard)));

        List<string> Rows() =>
            [
                .. Stage["programme"]
                    .Below<ActiveQuestController>()
                    .OrderBy(row => row.Index)
                    .Select(row => row.Quest.Id),
            ];
    }

    [Fact]
    public void The_calendar_groups_events_by_their_day_and_an_event_tells_only_what_it_knows()
    {
        Click("eventsButton");
        Assert.Equal(["Today, 4 JANUARY: 3 events", "THURSDAY, 7 JANUARY: 1 event", "Over: 1 event"], Days());
        Click("event_3");
        // The third event opens the programme with the quest of another one, "event_1", as its
        // single row.
        Assert.Equal(["event_1"], Stage["programme"].Below<ActiveQuestController>().Select(row => row.Quest.Id));
        Stage.Press(Key.Escape);
        Stage.Run(1);
        // no pass runs for this player
        Click("event_2");
        Assert.NotNull(Stage.Find("events"));

        // The page stays open over midnight and has to rename its groups without being opened
        // again.
        visit.Pass(TimeSpan.FromDays(1));
        Stage.Run(.1f);
        Assert.StartsWith("Today, 5 JANUARY", Days().First());

        // A missing "got_reward" means that nothing can be taken, whereas an explicit false means
        // that a reward still waits. A missing date reads as 0.
        var read = new EventsData(JsonNode.Parse("""{"history": [{"start_date": 7}, {"got_reward": false}]}"""));
        Assert.Equal([(false, 7), (true, 0)], read.History.Select(item => (item.CanTakeReward, item.EndDate)));

        IEnumerable<string> Days() =>
            Stage["events"]
                .Below<EventsDateContainerController>()
                .Select(day => string.Join(": ", day.Node.Children[0].Below<Label>().Select(label => label.Text)));
    }

    /// <summary>
    /// Throws when the id is not active or is active twice, so a lookup also checks that the quest
    /// is there.
    /// </summary>
    static IQuest Quest(string id) => Active.Single(quest => quest.Id == id);

    /// <summary>
    /// Sorted, so that a different order of the quests after a restart does not count as a change.
    /// </summary>
    static string Progress() =>
        string.Join(
            ", ",
            Active.Select(quest => $"{quest.Id} {quest.ProgressValue} {quest.QuestRewardStatus}").Order()
        );

    /// <summary>
    /// The heroes' save is part of the string because a chest may bring something other than
    /// currency.
    /// </summary>
    string Goods() => string.Join(' ', Owned(Soft), Owned(Hard), Owned(Soft2), visit.State.HeroesState.CreateSave());

    void Click(string button, float seconds = .8f)
    {
        Stage.Click(button);
        Stage.Run(seconds);
    }

    void Restart(TimeSpan later = default, bool isKilled = false)
    {
        visit.Restart(later, isKilled);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }
}
