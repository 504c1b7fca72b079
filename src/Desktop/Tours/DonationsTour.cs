/*
 * A walk through clan donations from both ends: the player first gives cards to two clanmates,
 * then asks for some himself and takes what they send. Ask and Give act for the other players
 * through requests to the server, while ClickGive and AskForFirst work the player's own screen. A
 * request has to stand in the clan's timeline before Give or ClickGive can answer it, and both
 * fail if they find none. At the end the player leaves the clan with a gift still untaken.
 */
using Vendral.Clans.Donations;
using Vendral.Game.Data;
using Vendral.GameCore.UI.Widgets;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A player gives cards to his clan, and gets those that he asks for.</summary>
sealed class DonationsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["clans-donations"] = GiveAndTake };

    /// <summary>
    /// Sends the request as the other player, without touching the screen. By default it is for six
    /// of resource 1 of type 0.
    /// </summary>
    public static void Ask(OtherPlayer asker, int type = 0, int id = 1, int cards = 6) =>
        asker.Ask("clan-user/request-resource", ("resource_type", type), ("resource_id", id), ("value", cards));

    /// <summary>To the newest request in the chat.</summary>
    public static void Give(OtherPlayer giver, int type = 0, int id = 1, int cards = 1)
    {
        // Takes the first entry of type 305 in the timeline, whoever asked. The kind and number of
        // the gift come from the parameters, not from the request.
        var request = giver
            .Ask("clan/get-timeline")["timeline"]
            .Needed()
            .AsArray()
            .First(item => item.Int("type") == 305);
        giver.Ask(
            "clan-user/give-resource",
            ("request_id", request.Text("id")),
            ("resource_type", type),
            ("resource_id", id),
            ("value", cards)
        );
    }

    /// <summary>The button of his request in the chat.</summary>
    public static void ClickGive(Visit visit, OtherPlayer asker) =>
        visit.Stage.ClickAt(
            Scenes
                .Persistent.Below<ResourceRequestMessage>()
                .First(request => request.FeedItem.PlayerId == asker.Id)
                .Node.Below<StateButtonLoaderAnimator>()
                .Single()
                .Node.WorldRect.Centre
        );

    /// <summary>On the page that asks.</summary>
    public static void AskForFirst(Visit visit)
    {
        visit.Stage.ClickAt(Scenes.Persistent.Below<GameResourceItem>().First().Node.WorldRect.Centre);
        visit.Stage.Run(1);
    }

    static void GiveAndTake(Visit visit)
    {
        // Three cards of the guard, one for each of the three clicks on Bob's request below.
        visit.OpenHub(state => state.HeroesState.AddCards(CardKeys.Guard, 3));
        var ann = ChatTour.JoinAnn(visit);
        var bob = visit.AddPlayer("Bob");
        bob.Join(ann.ClanId);
        ann.Say("My guard has lost a leg. Again.");
        Ask(bob);
        Ask(ann, type: 1, id: 5, cards: 2);
        ClansTour.Enter(visit);
        visit.Shoot("donations-chat");
        ClickGive(visit, bob);
        visit.Stage.Run(.35f);
        visit.Shoot("donations-giving");
        visit.Stage.Run(1);
        visit.Shoot("donations-given");
        visit.Stage.Run(2);
        // Counts from 2, as the first gift was made above, slowly enough for its pictures.
        for (var gift = 2; gift <= 3; gift++)
        {
            ClickGive(visit, bob);
            visit.Stage.Run(3);
        }
        ClickGive(visit, ann);
        visit.Stage.Run(1);
        visit.Shoot("donations-none-to-spare");

        Step(visit, "requestButton", "donations-ask");
        // The server is out of reach for one attempt only. It is mended before the player goes
        // back and asks again, so that the second request gets through.
        visit.Server.Fail(ServerFault.Unreachable);
        AskForFirst(visit);
        visit.Shoot("donations-ask-failed");
        visit.Server.Mend();
        MembersTour.Back(visit);
        Step(visit, "requestButton");
        AskForFirst(visit);
        visit.Shoot("donations-asked");
        Step(visit, "feedFilter/dropdownButton", "donations-filter");
        Step(visit, "CLAN_FILTER_REQUESTS_MINE");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        // Three single cards from Ann and two from Bob make five.
        for (var i = 0; i < 3; i++)
            Give(ann);
        Give(bob, cards: 2);
        // Just over a minute goes by before the gifts are looked for in the chat.
        visit.Stage.Run(61);
        visit.Shoot("donations-arrived");
        Step(visit, "takeButton");
        visit.Stage.Run(.7f);
        visit.Shoot("donations-take");
        visit.Stage.Click("takeActiveButton");
        visit.Stage.Run(.6f);
        visit.Shoot("donations-taking");
        visit.Stage.Run(1);
        visit.Shoot("donations-taken");
        // Waits for the button to go rather than for a fixed time, because the next steps need the
        // chat.
        visit.Stage.Until(() => visit.Stage.Find("takeInactiveButton") == null, what: "The way back to the chat");

        // what they have given stays his when he goes
        Give(bob);
        visit.Stage.Run(61);
        Step(visit, "clanTab");
        Step(visit, "exitButton");
        Step(visit, "alertsRoot/okButton");
        visit.Stage.Run(.5f);
        visit.Shoot("donations-left");
        Step(visit, "takeButton", "donations-left-take");
        Step(visit, "takeActiveButton");
        visit.Stage.Until(() => visit.Stage.Find("takeInactiveButton") == null, what: "The way back to the landing");
    }
}
