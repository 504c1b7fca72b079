using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Offline;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

/// <summary>Quests, mine and takings in the running game.</summary>
public sealed class EarningsTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;
    List<Quest> DailyQuests =>
        visit.State.QuestsState.QuestsInfosByPeriod[QuestPeriodType.Daily].FindAll(quest => quest.IsActiveQuest);
    static IMineManager Mine => Visit.Get<IMineManager>();
    static OfflineManager Takings => Visit.Get<OfflineManager>();

    public void Dispose()
    {
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Every_shipped_quest_counts_its_deed_and_pays_what_its_row_shows()
    {
        visit.OpenHub(state =>
        {
            EarningsTour.WinNineBattles(state);
            var act = state.ActivitiesState.Storyline;
            act.SetLocationState(1, act.CurrentLocation.Data.Waves.Count - 1);
            act.CurrentLocation.Data.Waves[^1].Steps.RemoveAll(step => step.Type != ClassType.Boss);
            var rules = Visit.Get<QuestsConfig>().QuestsParameters!;
            rules.TakeCountDaily = rules.TakeCountWeekly = rules.TakeCountMonthly = 99;
            state.QuestsState.ReadSaveData(new JsonObject());
        });
        visit.Pass(TimeSpan.FromDays(3));
        var quests = visit.State.QuestsState.AllQuests().ToList();
        var wallet = Visit.Get<MetaCurrencyManager>();
        wallet.AddCurrency(CurrencyType.Soft, 900_000);
        var heroes = Visit.Get<HeroesManager>();
        foreach (var key in visit.State.SlotsState.HeroesSlots.Select(s => s.Key).Distinct())
        {
            heroes.AddCards(key, 90_000);
            while (Visit.Get<Purchases>().TryBuy(heroes.NextLevel(key))) { }
        }
        Open("castleButton", RoutKeys.Hub.hubCastlePage);
        Stage.Click("upgradePropertyButton");
        Leave();
        Open("openMine", RoutKeys.Hub.mining);
        EarningsTour.WatchAdvertisement(visit);
        Leave();
        visit.EnterBattle();
        Stage.Until(() => CardTable.World.Having<BossTag>().Any());
        var (table, boss) = (new CardTable(visit), CardTable.World.Having<BossTag>().First());
        for (var card = 0; card < 40 && boss.Exists && !boss.Has<DeadTag>(); card++)
        {
            table.Mana = 10;
            table.Hold(table.Hand.First(), CardTable.OnScreen(boss.Get<Position>()));
            table.Release();
            Stage.Run(1);
        }
        visit.Decide(BattleResult.Win);
        Assert.Empty(quests.Where(quest => quest.Task.GetProgress <= 0).Select(quest => quest.Task.Id).ToList());

        Stage.Run(2);
        visit.Leave();
        // the long ones would need many such battles
        foreach (var quest in quests.Where(q => !q.IsAvailableTakeRewards))
            quest.GetLastPhase.Value = (true, 0);
        Stage.Run(1);
        Assert.Equal("9", Stage["questsButton/counter/counter"].Need<Label>().Text);

        Open("questsButton", RoutKeys.Hub.quests);
        CoverAndReturn(RoutKeys.Hub.quests);
        foreach (var (period, all) in visit.State.QuestsState.QuestsInfosByPeriod)
        {
            Stage.Click($"{period}");
            foreach (var quest in all)
            {
                Stage["cellScroller"].Need<VerticalInfiniteController>().ToIndex(IndexOf(quest, all));
                Stage.Run(.1f);
                var (shown, before) = (Stage[$"{quest.Task.Id}/rewardsRoot/amount"].Need<Label>().Text, Wealth());
                Stage.Click($"{quest.Task.Id}/takeButton");
                Stage.Click($"{quest.Task.Id}/takeButton");
                Assert.Equal($"{quest.Id}: {shown}", $"{quest.Id}: {Wealth() - before}");
                Stage.Run(1.2f);
            }
        }

        static double Wealth() => Has(CurrencyType.Soft) + Has(CurrencyType.Hard);

        static int IndexOf(Quest quest, List<Quest> all) =>
            all.Where(q => q.IsActiveQuest).OrderByDescending(q => q.IsAvailableTakeRewards).ToList().IndexOf(quest);
    }

    [Fact]
    public void Daily_quests_promise_no_more_points_to_who_has_climbed_the_pass()
    {
        visit.OpenHub(EarningsTour.WinNineBattles);
        Open("questsButton", RoutKeys.Hub.quests);
        Assert.NotNull(Stage.Find("additionalReward"));

        foreach (var pass in VNGC.Features.BattlePass()!.BattlePassInstances.Values)
            pass.AddPoints(100_000);
        Leave();
        Open("questsButton", RoutKeys.Hub.quests);

        Assert.Null(Stage.Find("additionalReward"));
    }

    /// <summary>The mine digs 36 gold an hour in the second act, and the till takes 10 each half hour.</summary>
    [Fact]
    public void Mine_and_takings_count_every_hour_once_and_a_kill_keeps_a_take_whole_or_not_at_all()
    {
        visit.OpenHub(EarningsTour.WinNineBattles);
        visit.Pass(TimeSpan.FromHours(1));
        Assert.Equal((36, 2, 100), Held());
        Restart(TimeSpan.FromMinutes(30));
        Assert.Equal((54, 3, 100), Held());

        Mine.TakeReward(ads: false);
        Takings.TakeRewards(isAds: false);
        Restart(isKilled: true);
        Assert.Equal((54, 3, 100), Held());

        Open("openMine", RoutKeys.Hub.mining);
        CoverAndReturn(RoutKeys.Hub.mining);
        Stage.Click("takeButton");
        Stage.Click("takeButton");
        Leave();
        Open("openTakings", RoutKeys.Alerts.offlineAlert);
        Stage.Click("takeButton");
        Stage.Click("takeButton");
        Stage.Press(Key.Escape);
        Stage.Run(.5f);
        Assert.True(visit.IsAt(RoutKeys.Alerts.offlineAlert));
        Restart(isKilled: true);
        Assert.Equal((0, 0, 184), Held());

        visit.Restart(TimeSpan.FromHours(30));
        visit.WaitFor(RoutKeys.Alerts.offlineAlert);
        Stage.Run(.5f);
        Assert.Equal((288, 16, 184), Held());
        EarningsTour.WatchAdvertisement(visit);
        Assert.Equal((184 + 2 * 130, 3 + 2), (Has(CurrencyType.Soft), Has(CurrencyType.Keys)));
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        Assert.DoesNotContain(visit.Router.CurrentRouts, screen => screen.Is(RoutKeys.Alerts.offlineAlert));

        // the computer's clock is set back: nothing is lost or paid, and time goes on from there
        visit.TurnClock(TimeSpan.FromHours(-20));
        Restart();
        Assert.Equal((288, 0, 444), Held());
        visit.Pass(TimeSpan.FromMinutes(30));
        Assert.Equal((288, 1, 444), Held());

        // and forward again: those hours have been paid
        Mine.TakeReward(ads: false);
        var dayEnds = DailyQuests[0].GetEndTime();
        visit.TurnClock(TimeSpan.FromHours(20));
        Restart();
        Assert.Equal((0, 1, 732), Held());
        Assert.Equal(dayEnds, DailyQuests[0].GetEndTime());
        Restart(TimeSpan.FromMinutes(31));
        Assert.Equal((18, 2, 732), Held());

        (int Mine, int Ticks, double Gold) Held() =>
            ((int)Mine.SoftCurrent, visit.State.OfflineState.LastTick, Has(CurrencyType.Soft));
    }

    [Fact]
    public void A_patron_whose_days_end_beside_mine_or_takings_can_take_without_an_advertisement()
    {
        visit.OpenHub(EarningsTour.WinNineBattles);
        visit.Pass(TimeSpan.FromHours(1));
        foreach (
            var (button, page) in new[]
            {
                ("openMine", RoutKeys.Hub.mining),
                ("openTakings", RoutKeys.Alerts.offlineAlert),
            }
        )
        {
            Visit.Get<ShoppingManager>().GiveSubscription(days: 1);
            Open(button, page);
            Assert.Null(Stage.Find("takeButton"));
            Visit.Get<ShoppingManager>().GiveSubscription(days: 0);
            Stage.Click("takeButton");
            if (page == RoutKeys.Hub.mining)
                Leave();
        }
    }

    [Fact]
    public void A_kill_keeps_a_quests_gold_points_and_mark_together_or_none_of_them()
    {
        visit.OpenHub(state =>
        {
            EarningsTour.WinNineBattles(state);
            var rules = Visit.Get<QuestsConfig>().QuestsParameters!;
            rules.TakeCountDaily = rules.TakeCountWeekly = rules.TakeCountMonthly = 99;
            state.QuestsState.ReadSaveData(new JsonObject());
        });
        new ViewAdsEventModule().OnEvent();
        Restart();
        Assert.Equal((100, 0, true), Held());

        Assert.True(Quest().TryTakeRewards(out _));
        Restart(isKilled: true);
        Assert.Equal((100, 0, true), Held());

        Open("questsButton", RoutKeys.Hub.quests);
        Stage.Click("QUEST_ADS/takeButton");
        Stage.Run(Loop.Step);
        Restart(isKilled: true);
        Assert.Equal((200, 20, false), Held());

        Quest Quest() => DailyQuests.Single(quest => quest.Task.Id == "QUEST_ADS");

        (double Gold, long Points, bool IsDue) Held() =>
            (Has(CurrencyType.Soft), Visit.Get<LiveEvents>().Passes.Present!.Points, Quest().IsAvailableTakeRewards);
    }

    [Fact]
    public void The_entries_make_no_garbage_while_nothing_changes()
    {
        visit.OpenHub(EarningsTour.WinNineBattles);
        Stage.Run(2);
        var least = Enumerable
            .Range(0, 20)
            .Min(_ =>
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                Loop.Frame();
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });
        Assert.Equal(0, least);
    }

    static double Has(CurrencyType type) => Visit.Get<MetaCurrencyManager>().GetCurrency(type);

    void Restart(TimeSpan later = default, bool isKilled = false)
    {
        visit.Restart(later, isKilled);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(1);
    }

    void Open(string button, RoutKey screen)
    {
        Stage.Click(button);
        visit.WaitFor(screen);
        Stage.Run(.5f);
    }

    /// <summary>As when the player looks into the shop from there.</summary>
    void CoverAndReturn(RoutKey screen)
    {
        visit.Router.GoTo(RoutKeys.Hub.hubCastlePage);
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Stage.Press(Key.Escape);
        visit.WaitFor(screen);
        Stage.Run(.2f);
    }

    void Leave()
    {
        Stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(.2f);
    }
}
