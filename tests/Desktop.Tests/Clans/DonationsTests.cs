using Vendral.Clans.Core;
using Vendral.Clans.Donations;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Shell;
using static Vendral.Desktop.Tours.DonationsTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class DonationsTests : IDisposable
{
    const string GiveCommand = "clan/clan-user/give-resource";
    const string CheckCommand = "clan/clan-user/check-resource";
    const string GrabCommand = "clan/clan-user/grab-resources";
    const int Reward = 20;

    readonly Visit visit = new();

    static ClanCore Core => ClanCore.Current;
    static Warehouse Warehouse => Core.State.Warehouse.Needed();
    static GameResource GuardCard => Warehouse.GetResourceWithTypeById(0, 1).Needed();

    int Cards => visit.State.HeroesState.GetSaveData(CardKeys.Guard)!.CardsCount;
    double Gold => visit.State.CurrenciesState.GetCurrency(CurrencyType.Soft);

    public void Dispose() => visit.Dispose();

    [Fact]
    public void A_gift_reaches_the_others_screen_and_collection()
    {
        var ann = Begin(cards: 2);
        Ask(ann);
        ClansTour.Enter(visit);
        ClickGive(visit, ann);
        visit.Stage.Run(3);
        Assert.Equal(("1 / 6", 1, 1), (CountOf(ann.Id), GiftsTo(ann), Cards));

        visit.Stage.Click("requestButton");
        visit.Stage.Run(.7f);
        AskForFirst(visit);
        Assert.Equal("0 / 6", CountOf(Core.Game.PlayerId));
        Give(ann);
        Give(ann, cards: 2);
        visit.Stage.Run(61);
        Assert.Equal("3 / 6", CountOf(Core.Game.PlayerId));
        visit.Stage.Click("takeButton");
        visit.Stage.Run(.7f);
        visit.Stage.Click("takeActiveButton");
        var page = Scenes.Persistent.Below<ResourceTakeFragment>().Single();
        var cross = page.Node.Below<Button>().Single(button => button.Node.Name == "closeButton").Node.WorldRect.Centre;
        visit.Stage.Until(() => page.FragmentsController == null, what: "The way back to the chat");
        // meant for the page that is just leaving by itself
        for (var clicks = 0; clicks < 3; clicks++)
        {
            Input.Feed(new InputEvent.Pressed(cross));
            Loop.Frame();
            Input.Feed(new InputEvent.Released(cross));
            Loop.Frame();
        }
        Input.Feed(new InputEvent.KeyDown(Key.Escape));
        visit.Stage.Run(1);
        Assert.Equal(4, Cards);
        Assert.NotNull(visit.Stage.Find("requestLocked"));
        Assert.Empty(visit.Errors);

        static string CountOf(string playerId) =>
            Scenes
                .Persistent.Below<ResourceRequestMessage>()
                .Single(request => request.FeedItem.PlayerId == playerId)
                .Node.Below<Label>()
                .Single(label => label.Node.Name == "resourceCountText")
                .Text;
    }

    [Fact]
    public void The_main_menu_tells_of_a_gift_until_it_is_taken_which_needs_no_clan()
    {
        var ann = Begin(cards: 0);
        Await(Warehouse.RequestResource(GuardCard));
        Give(ann);
        visit.Stage.Run(65);
        Assert.Equal("1", visit.Stage["clansButton/counter/counter"].Need<Label>().Text);
        Await(Core.LeaveClan());
        ClansTour.Enter(visit);
        PlayerTour.Step(visit, "noClan/takeButton");
        PlayerTour.Step(visit, "takeActiveButton");
        visit.Stage.Until(() => visit.Stage.Find("takeInactiveButton") == null);
        MembersTour.Back(visit);
        visit.Stage.Run(1.1f);
        Assert.Equal(1, Cards);
        Assert.Null(visit.Stage.Find("clansButton/counter"));
    }

    [Fact]
    public void A_kill_at_any_step_of_a_gift_loses_and_doubles_nothing()
    {
        var asked = 0;
        (ServerFault Fault, Func<Task, bool> KillWhen, int Gifts)[] steps =
        [
            (ServerFault.None, _ => true, 0),
            (ServerFault.Silent, _ => visit.Server.Asked.Skip(asked).Contains(GiveCommand), 1),
            (ServerFault.AnswerLost, gift => gift.IsCompleted, 1),
            (ServerFault.None, gift => gift.IsCompleted, 1),
            (ServerFault.Refusing, gift => gift.IsCompleted, 0),
        ];
        var ann = Begin(cards: 10);
        foreach (var (fault, killWhen, gifts) in steps)
        {
            var asker = visit.AddPlayer("Bob");
            asker.Join(ann.ClanId);
            Ask(asker);
            var (cards, gold, request) = (Cards, Gold, NewestRequest());
            asked = visit.Server.Asked.Count;
            visit.Server.Fail(fault, GiveCommand);
            var gift = Warehouse.SendResource(request);
            visit.Stage.Until(() => killWhen(gift), atMost: 25);
            visit.Server.Mend();
            Kill();
            visit.Stage.Until(() => Core.State.Claims.Open("gift").Count == 0);

            Assert.Equal(gifts, GiftsTo(asker));
            Assert.Equal((cards - gifts, gold + gifts * Reward), (Cards, Gold));
            Await(Core.Saves.ForceSaveAsync());
        }
    }

    [Fact]
    public void A_kill_at_any_step_of_taking_gifts_loses_and_doubles_nothing()
    {
        (ServerFault Fault, string Command, bool Takes, int Frames)[] steps =
        [
            (ServerFault.AnswerLost, CheckCommand, false, 0),
            (ServerFault.Silent, GrabCommand, false, 0),
            (ServerFault.AnswerLost, GrabCommand, false, 0),
            (ServerFault.None, "", true, 0),
            (ServerFault.None, "", true, 2),
        ];
        var ann = Begin(cards: 0);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        Assert.True(Await(Warehouse.RequestResource(GuardCard)).Success);
        foreach (var (i, (fault, command, takes, frames)) in steps.Index())
        {
            Give(i < 3 ? ann : bob);
            visit.Server.Fail(fault, command);
            Await(Warehouse.ValidateWithServer());
            visit.Server.Mend();
            if (takes)
                Warehouse.SendAllIncomingDonationsToGame();
            for (var frame = 0; frame < frames; frame++)
                visit.Stage.Run(Loop.Real.Delta);
            Kill();
            Await(Warehouse.ValidateWithServer());
            Warehouse.SendAllIncomingDonationsToGame();

            Assert.Equal(i + 1, Cards);
            Assert.Empty(Warehouse.State.IncomingDonations);
            Await(Core.Saves.ForceSaveAsync());
        }
    }

    [Fact]
    public void Who_has_no_card_to_give_is_told_and_can_give_as_soon_as_he_has_one()
    {
        var ann = Begin(cards: 0);
        Ask(ann);
        ClansTour.Enter(visit);
        Assert.Same(Styles.Get("button.off"), GiveLook());

        ClickGive(visit, ann);
        visit.Stage.Run(2);
        Assert.Equal(
            VNGC.Localization.Get("CLANS_NOTIF_ERROR_RES_NOT_ENOUGH"),
            Scenes.Persistent.Below<CoreCanvasController>().Single().Toast.Node.Below<Label>().First().Text
        );
        visit.State.HeroesState.AddCards(CardKeys.Guard, 1);
        visit.Stage.Run(.1f);
        Assert.NotSame(Styles.Get("button.off"), GiveLook());
        ClickGive(visit, ann);
        // his last one is on its way
        visit.Stage.Run(.3f);
        Assert.NotSame(Styles.Get("button.off"), GiveLook());
        visit.Stage.Run(3);

        Assert.Equal((0, 1), (Cards, GiftsTo(ann)));

        Style? GiveLook() => visit.Stage["requestMessage/activeButton"].Need<Panel>().Style;
    }

    [Fact]
    public void A_request_that_a_gift_has_filled_takes_no_further_click()
    {
        const string Button = "requestMessage/activeButton";
        var ann = Begin(cards: 3);
        Ask(ann, cards: 1);
        ClansTour.Enter(visit);
        for (var place = visit.Stage[Button].WorldRect.Centre; visit.Stage.Find(Button) != null; )
            visit.Stage.ClickAt(place);

        Assert.Single(visit.Server.Asked, GiveCommand);
        Assert.Equal((2, 1), (Cards, GiftsTo(ann)));
    }

    [Fact]
    public void Who_gives_where_others_were_faster_sees_that_all_is_there_and_stays_where_he_was()
    {
        var ann = Begin(cards: 3);
        Ask(ann, cards: 1);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        for (var line = 0; line < 9; line++)
            ann.Say($"Line {line}");
        ClansTour.Enter(visit);
        ChatTour.Wheel(visit, 5);
        visit.Stage.Run(1);
        var request = visit.Stage["requestMessage"];
        var place = request.World;
        Give(bob);
        visit.Stage.Click("requestMessage/activeButton");
        visit.Stage.Run(2);

        Assert.Contains("1 / 1", visit.Texts("requestMessage"));
        Assert.Equal(place, request.World);
        Assert.Equal(3, Cards);
    }

    [Fact]
    public void Who_asks_without_a_connection_can_ask_again_on_the_same_page()
    {
        Begin(cards: 0);
        ClansTour.Enter(visit);
        visit.Stage.Click("requestButton");
        visit.Stage.Run(.7f);

        visit.Server.Fail(ServerFault.Unreachable, "clan/clan-user");
        AskForFirst(visit);
        Assert.True(Warehouse.IsRequestAvailableByTime());
        visit.Server.Mend();
        AskForFirst(visit);

        Assert.False(Warehouse.IsRequestAvailableByTime());
    }

    [Fact]
    public void A_gift_that_expires_in_sight_leaves_the_list()
    {
        var ann = Begin(cards: 0);
        // as shipped, gifts wait for as long as anybody lives
        var month = Assets.Find("params/clans", ".json").Needed().Text.Replace("3153600000", "2592000");
        visit.Send(new Dictionary<string, string> { ["clans.json"] = month });
        for (var starts = 0; starts < 2; starts++)
            visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        ClansTour.Enter(visit);
        visit.Stage.Click("requestButton");
        visit.Stage.Run(.7f);
        AskForFirst(visit);
        Give(ann);
        visit.Stage.Run(61);
        var age = TimeModule.ActualTime - Warehouse.State.IncomingDonations.Single().GrabTime;
        visit.Pass(TimeSpan.FromSeconds(Warehouse.Config.IncomeDonationForgetTime - age - 5));
        visit.Stage.Click("takeButton");
        visit.Stage.Run(1);
        Assert.Single(Rows());
        visit.Stage.Run(6);
        Assert.Empty(Rows());

        static IEnumerable<ResourceTakeItem> Rows() =>
            Scenes.Persistent.Below<ResourceTakeItem>().Where(row => row.Node.Active);
    }

    [Fact]
    public void What_never_reached_the_save_or_the_server_stays_with_its_owner()
    {
        var ann = Begin(cards: 1);
        Ask(ann);
        var request = NewestRequest();

        Core.Saves.RegisterSaveBlocker(this);
        Assert.Equal(GiveResourceRequestError.NoAnswer, Try());
        Core.Saves.UnregisterSaveBlocker(this);
        Assert.DoesNotContain(GiveCommand, visit.Server.Asked);
        Assert.Equal(1, Cards);

        visit.Server.Fail(ServerFault.AnswerLost, GiveCommand);
        Assert.Equal(GiveResourceRequestError.NoAnswer, Try());
        visit.Server.Mend();
        Assert.Equal((0, 1), (Cards, GiftsTo(ann)));
        Assert.True(Await(Warehouse.SendResource(request)).Success);
        Assert.Equal((0, 1), (Cards, GiftsTo(ann)));
        Assert.Equal(GiveResourceRequestError.NotEnoughResource, Try());

        visit.Server.Fail(ServerFault.AnswerLost, "clan/clan-user/request-resource");
        Assert.True(Await(Warehouse.RequestResource(GuardCard)).Success);
        Assert.False(Warehouse.IsRequestAvailableByTime());

        GiveResourceRequestError Try() =>
            (GiveResourceRequestError)Await(Warehouse.SendResource(request)).ErrorCodeOrDefault;
    }

    [Fact]
    public void Who_was_killed_while_he_asked_is_not_told_to_ask_again_too_early()
    {
        Begin(cards: 0);
        visit.Server.Fail(ServerFault.AnswerLost);
        _ = Warehouse.RequestResource(GuardCard);
        visit.Stage.Until(() => visit.Server.Asked.Contains("clan/clan-user/request-resource"));
        visit.Restart(TimeSpan.FromHours(9), isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.True(Warehouse.IsRequestAvailableByTime());
        visit.Server.Mend();

        Assert.False(Await(Warehouse.RequestResource(GuardCard)).Success);
        Assert.False(Warehouse.IsRequestAvailableByTime());
        visit.Pass(TimeSpan.FromHours(3));
        Assert.True(Await(Warehouse.RequestResource(GuardCard)).Success);
    }

    [Fact]
    public void A_clock_that_is_set_forward_brings_no_more_cards()
    {
        Begin(cards: 0);
        Assert.True(Await(Warehouse.RequestResource(GuardCard)).Success);
        visit.TurnClock(TimeSpan.FromHours(13));
        visit.Stage.Run(3);
        Assert.False(Warehouse.IsRequestAvailableByTime());
        visit.Restart(TimeSpan.FromHours(13));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.True(Await(Warehouse.RequestResource(GuardCard)).Success);
    }

    [Fact]
    public void Gifts_below_the_window_fly_and_refused_ones_gather_at_the_top()
    {
        Begin(cards: 0);
        long[] cards = [1, 1, 999, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 999, 1, 1];
        Warehouse.State.TakeIn(
            [.. cards.Index().Select(gift => new IncomingDonation($"{gift.Index}", "2", 1, 0, gift.Item, 0))],
            TimeModule.ActualTime
        );
        ClansTour.Enter(visit);
        PlayerTour.Step(visit, "takeButton");
        PlayerTour.Step(visit, "takeActiveButton");
        visit.Stage.Run(8);
        Assert.Equal(18, Cards);
        var locked = Scenes
            .Persistent.Below<ResourceTakeItem>()
            .Where(row => row.Node.Child("lockedMark").Needed().Active)
            .Select(row => row.Node.WorldRect)
            .OrderByDescending(row => row.Top)
            .ToList();
        var list = visit.Stage["infiniteController"].WorldRect;
        Assert.Equal(2, locked.Count);
        Assert.InRange(list.Top - locked[0].Top, -1, 4);
        Assert.InRange(locked[0].Low.Y - locked[1].Top, 0, 12);
    }

    [Fact]
    public void More_refused_gifts_than_the_window_holds_can_be_looked_through()
    {
        Begin(cards: 0);
        Warehouse.State.TakeIn(
            [.. Enumerable.Range(1, 15).Select(value => new IncomingDonation($"{value}", "2", value, 0, 999, 0))],
            TimeModule.ActualTime
        );
        ClansTour.Enter(visit);
        PlayerTour.Step(visit, "takeButton");
        PlayerTour.Step(visit, "takeActiveButton");
        visit.Stage.Run(8);
        for (var pulls = 0; pulls < 5; pulls++)
        {
            visit.Stage.Drag("infiniteController", new(0, 250));
            visit.Stage.Run(1);
        }

        var list = visit.Stage["infiniteController"].WorldRect;
        var last = Scenes.Persistent.Below<ResourceTakeItem>().MaxBy(row => row.Donation.Value)!;
        Assert.Equal((15, true), (last.Donation.Value, last.Node.Child("lockedMark").Needed().Active));
        Assert.InRange(last.Node.WorldRect.Centre.Y, list.Low.Y, list.Top);
    }

    [Fact]
    public void A_card_that_this_game_does_not_know_keeps_nobody_from_asking()
    {
        Begin(cards: 0);
        Warehouse.State.TakeIn([new("1", "2", 1, 0, 999, 0)], TimeModule.ActualTime);
        ClansTour.Enter(visit);
        visit.Stage.Click("takeButton");
        visit.Stage.Run(.7f);
        visit.Stage.Click("takeActiveButton");
        visit.Stage.Run(2);
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        visit.Stage.Click("requestButton");
        Assert.Single(Warehouse.State.IncomingDonations);
    }

    /// <summary>The player is a member of Ann's clan, with so many cards to give.</summary>
    OtherPlayer Begin(int cards)
    {
        visit.OpenHub(state => state.HeroesState.AddCards(CardKeys.Guard, cards));
        var ann = visit.AddPlayer("Ann");
        visit.JoinClan(ann.Found("Understudies"));
        Await(Core.Saves.ForceSaveAsync());
        return ann;
    }

    void Kill()
    {
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        visit.Stage.Until(() => Core.State.IsUserInClan);
    }

    ClanChatFeedInfo NewestRequest() =>
        Await(Core.GetTimeline(1, []))
            .Result.Needed()
            .FeedItems.Cast<ClanChatFeedItem>()
            .First(item => item.FeedType == ClanChatFeedItemType.ResourceRequest)
            .Info;

    static int GiftsTo(OtherPlayer asker) =>
        asker
            .Ask("clan-user/check-resource")["requests"]
            .Needed()
            .AsObject()
            .Sum(request => request.Value.All("donations").Count);

    T Await<T>(Task<T> work)
    {
        visit.Stage.Until(() => work.IsCompleted, atMost: 30);
        return work.Result;
    }
}
