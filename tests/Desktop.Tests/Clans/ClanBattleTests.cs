using System.Text.Json.Nodes;
using Vendral.Clans.Battles;
using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Kit;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class ClanBattleTests : IDisposable
{
    const string Grab = "clan/clan-user/grab-battle-reward";

    /// <summary>Enough to make the clan the first of the battle and the player the first of the clan.</summary>
    const int ManyWins = 40;

    readonly Visit visit = new();

    static ClanCore Core => ClanCore.Current;
    static BattleEvent Event => Core.State.EventsCore.Needed().Get<BattleEvent>();

    public void Dispose() => visit.Dispose();

    [Fact]
    public void Without_clan_events_the_page_of_the_battle_is_empty()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        const string file = "config/features/clans.json";
        var settings = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", file));
        Directory.CreateDirectory(Path.Combine(folder, "config/features"));
        File.WriteAllText(
            Path.Combine(folder, file),
            settings.Replace("\"eventsModuleEnable\": true", "\"eventsModuleEnable\": false", StringComparison.Ordinal)
        );
        using (var other = new Visit(profile: folder))
        {
            other.OpenHub();
            other.JoinClan();
            ClansTour.Enter(other);
            Assert.Null(Core.State.EventsCore);
            ((ILanding)ClanPanelsController.Current.CurrentPanel.Needed()).FragmentsSystem.ShowBattleEvent();
            other.Stage.Run(1);
            Assert.NotNull(other.Stage.Find("noStandingsNote"));
            Assert.Empty(other.Errors);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_won_battle_lifts_the_clans_bar_and_after_the_end_both_rewards_are_taken()
    {
        visit.OpenHub();
        EnterBattle();
        OpenPage();
        var before = OwnWins();
        MembersTour.Back(visit);
        MembersTour.Back(visit);
        ClanBattleTour.WinABattle(visit);
        OpenPage();
        Assert.Equal(before + 1, OwnWins());
        ClanBattleTour.Win(visit, ManyWins);

        visit.Restart(TimeSpan.FromDays(2));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        Assert.NotNull(visit.Stage.Find("clansButton/counter"));
        OpenPage();
        var purse = Purse();
        visit.Server.Fail(ServerFault.Unreachable, Grab);
        Step(visit, "rewards/takeButton");
        visit.Stage.Run(4);
        Assert.Equal((purse.Crystals + 10, purse.Keys), Purse());
        visit.Server.Mend();
        Step(visit, "newStickerAlert/acceptButton");
        Step(visit, "rewards/takeButton");
        visit.Stage.Run(4);
        Assert.Equal((purse.Crystals + 10, purse.Keys + 6), Purse());
        Assert.Null(visit.Stage.Find("rewards/takeButton"));
        Assert.Equal(CardState.CountDown, Event.State);

        var loading = Event.SynchronizeBattle(force: true);
        Await(Core.LeaveClan());
        Await(loading);
        visit.Stage.Run(1);
        Assert.Null(Event.Battle);
        Assert.Null(visit.Stage.Find("placePrizes"));
        Assert.False(Event.EventInProccess);
        Assert.Empty(visit.Errors);

        static int OwnWins() =>
            Scenes
                .Persistent.Below<StandingRow>()
                .Last(row => Core.State.IsUserClan(row.Clan))
                .Node.Below<Label>()
                .Select(label => int.TryParse(label.Text, out var wins) ? wins : 0)
                .Max();
    }

    [Fact]
    public void The_prizes_can_be_taken_in_the_moment_in_which_they_are_offered()
    {
        visit.OpenHub();
        EnterBattle();
        ClanBattleTour.Win(visit, ManyWins);
        // prizes that he took while his clock was far ahead
        var later = new PLong(Event.Battle.Needed().Id + 40).ToString();
        Event.FromJson(new JsonObject { ["rwrd_id"] = later, ["rwrd_top_key"] = later });
        visit.Pass(TimeSpan.FromSeconds(Event.Battle.Needed().EndDate - BattleEvent.Now - 15));
        OpenPage();
        var purse = Purse();
        visit.Stage.Until(() => visit.Stage.Find("rewards/takeButton") != null, atMost: 30);
        Step(visit, "rewards/takeButton");
        visit.Stage.Run(4);
        Assert.Equal((purse.Crystals + 10, purse.Keys + 6), Purse());
    }

    [Fact]
    public void A_lost_connection_is_told_once_until_it_was_there_again()
    {
        visit.OpenHub();
        EnterBattle();
        ClansTour.Enter(visit);
        for (var losses = 0; losses < 2; losses++)
        {
            visit.Server.Fail(ServerFault.Unreachable);
            visit.Stage.Until(() => visit.Stage.Find("error/repeatButton") != null, atMost: 200);
            Step(visit, "error/repeatButton");
            visit.Stage.Run(70);
            Assert.Null(visit.Stage.Find("error/repeatButton"));
            visit.Server.Mend();
            visit.Stage.Until(() => Event.IsSynchronizeSuccess, atMost: 40);
        }
    }

    [Fact]
    public void Final_standings_without_the_players_clan_hold_nothing_to_take()
    {
        visit.OpenHub();
        EnterBattle();
        visit.Pass(TimeSpan.FromDays(2));
        Synchronize();
        Assert.Equal(CardState.EndBattle, Event.State);
        var battle = Event.Battle!;

        battle.FromJson(
            new JsonObject
            {
                ["id"] = battle.Id,
                ["start_date"] = battle.StartDate,
                ["end_date"] = battle.EndDate,
            }
        );

        Assert.Equal(CardState.CountDown, Event.State);
    }

    [Fact]
    public void A_kill_at_any_step_of_the_taking_loses_and_doubles_nothing()
    {
        var asked = 0;
        (ServerFault Fault, Func<Task, bool> KillWhen)[] steps =
        [
            (ServerFault.None, _ => true),
            (ServerFault.Silent, _ => visit.Server.Asked.Skip(asked).Contains(Grab)),
            (ServerFault.AnswerLost, claim => claim.IsCompleted),
            (ServerFault.None, claim => claim.IsCompleted),
        ];
        visit.OpenHub();
        EnterBattle();
        foreach (var (fault, killWhen) in steps)
        {
            ClanBattleTour.Win(visit, ManyWins);
            visit.Pass(TimeSpan.FromDays(2));
            Synchronize();
            Assert.Equal(CardState.EndBattle, Event.State);
            Await(Core.Saves.ForceSaveAsync());
            var before = Purse();

            asked = visit.Server.Asked.Count;
            visit.Server.Fail(fault, Grab);
            Event.TakeBattleReward();
            var claim = Event.TakeTopReward();
            visit.Stage.Until(() => killWhen(claim), atMost: 15);
            visit.Server.Mend();
            visit.Restart(isKilled: true);
            visit.WaitForGame();
            Synchronize();
            for (var tries = 0; tries < 2; tries++)
            {
                Event.TakeBattleReward();
                Await(Event.TakeTopReward());
            }

            Assert.Equal((before.Crystals + 10, before.Keys + 6), Purse());
            visit.Pass(TimeSpan.FromDays(2));
            Synchronize();
        }
    }

    static (double Crystals, double Keys) Purse() => (Fight.Owned(CurrencyType.Hard), Fight.Owned(CurrencyType.Keys));

    /// <summary>As a member, an hour after it has begun. The news alone tell him.</summary>
    void EnterBattle()
    {
        visit.JoinClan();
        visit.Pass(TimeSpan.FromHours(37));
        Await(Core.ValidateUserInfo());
        visit.Stage.Until(() => Event.State == CardState.InBattle);
        HubTour.DismissPopups(visit);
    }

    void OpenPage()
    {
        ClansTour.Enter(visit);
        Step(visit, "battleCard");
        visit.Stage.Run(2);
    }

    void Synchronize()
    {
        visit.Stage.Until(() => Core.Game.PlayerId != "");
        Await(Core.Validate());
        Await(Event.SynchronizeBattle(force: true));
        visit.Stage.Run(.5f);
    }

    void Await(Task work) => visit.Stage.Until(() => work.IsCompleted);
}
