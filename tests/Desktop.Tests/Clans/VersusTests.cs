using Vendral.Clans.Core;
using Vendral.Clans.Versus;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Events;
using Vendral.Server.Clans;

namespace Vendral.Desktop.Tests.Clans;

public sealed class VersusTests : IDisposable
{
    const string Start = "clan/battle/start";
    const string Finish = "clan/battle/finish";
    const string Grab = "clan/battle/grab-reward";
    const int Boss = 9;
    const int BossStars = 3;

    readonly Visit visit = new(profile: Profiles.Everything);

    static ClanCore Core => ClanCore.Current;
    static VersusEvent Versus => VersusEvent.Current.Needed();
    double Keys => visit.State.CurrenciesState.GetCurrency(CurrencyType.Keys);

    public void Dispose() => visit.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_calendar_tells_its_days_to_members_and_to_who_has_no_clan(bool isMember)
    {
        visit.OpenHub(PassTour.ActsWon(2));
        if (isMember)
            visit.JoinClan();
        for (var day = 0; day < 4; day++)
        {
            var events = VNGC.Features.Events().Needed().GetEvents();
            var listed = events
                .CurrentEvents.Concat(events.FutureEvents)
                .Single(item => item.EventType == Versus.EventTypeId);
            var now = Device.Clock.GetUtcNow().ToUnixTimeSeconds();
            var round = Contest.At(now, 0);
            var next = now < round.VersusEnd ? round : Contest.At(round.NextStart, 0);
            Assert.Equal(next.VersusEnd, listed.EndDate);
            visit.Pass(TimeSpan.FromDays(1));
        }
        if (isMember)
            return;
        HubTour.DismissPopups(visit);
        visit.Stage.Click("eventsButton");
        visit.Stage.Run(1);
        visit.Stage.Click("event_0");
        visit.Stage.Until(() => Core.IsClansShowed, what: "The way to a clan");
    }

    [Fact]
    public void A_kill_at_any_step_of_a_fight_loses_no_star_and_no_energy_twice()
    {
        (string What, ServerFault Fault, string Command, bool IsFought, int Stars, int Energy)[] steps =
        [
            ("the start never reached the server", ServerFault.Silent, Start, false, 0, 0),
            ("the answer to the start was lost", ServerFault.AnswerLost, Start, false, 0, 1),
            ("in the battle, for which that start has paid", ServerFault.None, "", false, 0, 0),
            ("the result never reached the server", ServerFault.Silent, Finish, true, BossStars, 1),
            ("the answer to the result was lost", ServerFault.AnswerLost, Finish, true, BossStars, 1),
            ("all was told", ServerFault.None, "", true, BossStars, 1),
        ];
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        foreach (var (what, fault, command, isFought, stars, energy) in steps)
        {
            var before = Look();
            var asked = visit.Server.Asked.Count;
            visit.Server.Fail(fault, command);
            var start = Versus.StartBattle(Boss);
            if (command == Start)
                visit.Stage.Until(() => fault == ServerFault.Silent ? HasAsked() : start.IsCompleted, atMost: 15);
            else
            {
                visit.WaitFor(RoutKeys.Battle.main);
                Assert.Equal(BossStars - 1, GetDeckLead());
                if (isFought)
                    visit.Decide(BattleResult.Win);
                if (command == Finish)
                    visit.Stage.Until(HasAsked);
                visit.Stage.Run(fault == ServerFault.Silent ? .1f : 1);
            }
            visit.Server.Mend();
            visit.Restart(isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            var after = Look();

            Assert.Equal((what, stars, energy), (what, after.Stars - before.Stars, before.Energy - after.Energy));

            bool HasAsked() => visit.Server.Asked.Skip(asked).Contains(command);
        }

        // in rows of the enemies' decks, before that which the player's points ask for
        int GetDeckLead()
        {
            var (decks, points) = (DI.Need<DeckEnemiesConfig>().Decks, visit.State.PlayerState.ArenaPoints);
            return decks.IndexOf(visit.State.BattleState.EnemyDeck)
                - decks.FindLastIndex(deck => deck.Scores <= points);
        }

        (int Stars, int Energy) Look()
        {
            var data = Ask();
            return (data.UserTotalPoints[Core.Game.PlayerId], Versus.State.EnergyState.CurrentEnergy);
        }
    }

    [Fact]
    public void A_kill_at_any_step_of_the_claim_loses_and_doubles_no_chest()
    {
        (ServerFault Fault, bool IsRoundGone, Func<Task, bool> KillWhen)[] steps =
        [
            (ServerFault.None, false, _ => true),
            (ServerFault.Silent, false, _ => visit.Server.Asked[^1] == Grab),
            (ServerFault.AnswerLost, false, claim => claim.IsCompleted),
            (ServerFault.AnswerLost, true, claim => claim.IsCompleted),
            (ServerFault.None, false, claim => claim.IsCompleted),
        ];
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        foreach (var (i, (fault, isRoundGone, killWhen)) in steps.Index())
        {
            Await(Core.Connection.VersusEventBattleStart(Core.Game.PlayerId, canDecreaseEnergy: false));
            Await(Core.Connection.VersusEventBattleFinish(Core.Game.PlayerId, win: true, Boss, score: 100));
            visit.Pass(TimeSpan.FromHours(13));
            Assert.Equal(EventRewardStatus.RewardAvailable, Ask().RewardStatus);
            var (before, chest) = (Keys, KeysOf(Versus.GetCurrentPlaceByClan()));
            visit.Server.Fail(fault, Grab);
            var claim = Versus.GetReward();
            visit.Stage.Until(() => killWhen(claim), atMost: 90);
            visit.Server.Mend();
            visit.Restart(isRoundGone ? TimeSpan.FromDays(3) : default, isKilled: true);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            visit.Stage.Until(() => Core.State.Claims.Open("versus").Count == 0);

            // only the first kill comes before the note, so that he has to ask again
            Ask();
            Assert.Equal(i == 0, Await(Versus.GetReward()).Success);
            Assert.Equal((i, before + chest), (i, Keys));
            Await(Core.Saves.ForceSaveAsync());
            visit.Pass(TimeSpan.FromDays(isRoundGone ? .5 : 3.5));
        }
    }

    [Fact]
    public void Who_looks_at_the_calendar_when_the_event_ends_takes_his_chest_there()
    {
        WinUntilShortlyBeforeTheEnd();
        visit.Stage.Click("eventsButton");
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find("event_0/takeButton"));

        visit.Stage.Until(() => visit.Stage.Find("event_0/takeButton") != null, atMost: 30);
        var before = Keys;
        visit.Stage.Drag("events/scroll", new(0, 500));
        visit.Stage.Run(1);
        visit.Stage.Click("event_0/takeButton");
        visit.Stage.Until(() => visit.Stage.Find("versusChest") != null);
        Assert.Equal(before + KeysOf(Versus.GetCurrentPlaceByClan()), Keys);
        Assert.Null(visit.Stage.Find("event_0/takeButton"));
    }

    [Fact]
    public void Who_comes_to_the_next_event_finds_the_chest_of_the_last_one_and_then_fights_on()
    {
        WinUntilShortlyBeforeTheEnd();
        visit.Pass(TimeSpan.FromDays(2));
        Ask();
        PlayerTour.Step(visit, "eventsButton");
        PlayerTour.Step(visit, "event_0");
        PlayerTour.Step(visit, "mentionAlert/okButton");
        VersusTour.EnterMap(visit);
        PlayerTour.Step(visit, "versusTutorial/okButton");
        PlayerTour.Step(visit, "afterEndTakeRewardButton");
        var before = Keys;
        PlayerTour.Step(visit, "takeRewardButton");
        Assert.Equal(before + KeysOf(place: 1), Keys);
        PlayerTour.Step(visit, "versusChest/okButton");

        Versus.StartBattle(Boss).Forget();
        visit.WaitFor(RoutKeys.Battle.main);
    }

    [Fact]
    public void Who_reads_a_places_list_when_the_event_ends_finds_his_chest()
    {
        WinUntilShortlyBeforeTheEnd();
        ClansTour.Enter(visit);
        VersusTour.EnterMap(visit);
        foreach (var button in new[] { "versusTutorial/okButton", "point_4", "expandController/button" })
            PlayerTour.Step(visit, button);

        visit.Stage.Until(() => visit.Stage.Find("afterEndTakeRewardButton") != null, atMost: 40);
    }

    [Fact]
    public void A_battle_that_cannot_begin_is_tried_again_for_its_point()
    {
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        Ask();
        var slot = visit.State.SlotsState.HeroesSlots[0];
        (var card, slot.Key) = (slot.Key, "nobody");
        Versus.StartBattle(Boss).Forget();
        visit.Stage.Until(() => visit.Stage.Find("okButton") != null);
        visit.Stage.Run(1);
        slot.Key = card;
        visit.Stage.Click("okButton");
        visit.WaitFor(RoutKeys.Battle.main);

        Assert.Equal(Boss, Versus.PointInBattle);
        visit.Decide(BattleResult.Win);
        var data = Ask();
        Assert.Equal(
            (BossStars, 4),
            (data.UserTotalPoints[Core.Game.PlayerId], Versus.State.EnergyState.CurrentEnergy)
        );
    }

    [Fact]
    public void A_clan_has_no_place_in_an_event_that_was_over_before_it_was_founded()
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        visit.Pass(TimeSpan.FromHours(13));
        HubTour.DismissPopups(visit);
        ClansTour.Enter(visit);
        MembersTour.Found(visit);
        visit.Stage.Until(() => visit.Server.Asked.Contains("clan/battle/get-info"));
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find("versusSection"));

        visit.Pass(TimeSpan.FromHours(24));
        visit.Stage.Until(() => visit.Stage.Find("versusSection") != null, atMost: 120);
    }

    [Fact]
    public void Who_loses_his_clan_on_the_map_takes_no_window_of_it_to_the_main_menu()
    {
        visit.OpenHub(PassTour.ActsWon(2));
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        ClansTour.Enter(visit);
        VersusTour.EnterMap(visit);
        var alerts = VNGC.Features.Alerts();
        Assert.True(alerts.IsHasAnyAlert);
        ann.Ask("clan/delete");
        Await(Core.Validate());
        visit.Stage.Until(() => visit.Stage.Find("mapControllerRoot") == null && !alerts.IsHasAnyAlert);
    }

    /// <summary>With a score that earns a chest, and 20 seconds left.</summary>
    void WinUntilShortlyBeforeTheEnd()
    {
        visit.OpenHub(PassTour.ActsWon(2));
        visit.JoinClan();
        Await(Core.Connection.VersusEventBattleStart(Core.Game.PlayerId, canDecreaseEnergy: false));
        Await(Core.Connection.VersusEventBattleFinish(Core.Game.PlayerId, win: true, Boss, score: 100));
        visit.Pass(TimeSpan.FromSeconds(Ask().EndTime - 20 - Device.Clock.GetUtcNow().ToUnixTimeSeconds()));
        HubTour.DismissPopups(visit);
    }

    VersusEventData Ask()
    {
        visit.Stage.Until(() => Core.State.Role.IsClanMember());
        return Await(Versus.GetMainInfo()).Result.Needed();
    }

    T Await<T>(Task<T> work)
    {
        visit.Stage.Until(() => work.IsCompleted, atMost: 50);
        return work.Result;
    }

    static double KeysOf(int place) => ((VersusChest)Versus.GameModule.GetChestByPlace(place)).Keys;
}
