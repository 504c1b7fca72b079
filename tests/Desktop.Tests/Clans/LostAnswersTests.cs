/*
 * Checks that a clan change is made and paid for once when the server's answer is lost or never
 * comes. The tests set a fault with LoseNext or Fail, start a call on ClanCore, run the stage
 * until its task completes, and then compare the clan and the hard currency with what they were.
 * Mend ends a fault set by Fail, and a killed restart shows what the client settles when it comes
 * back. The last test leaves the client out and repeats keyed requests straight to a ClanHouse.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tests.Clans;

public sealed class LostAnswersTests
{
    const int Message = 311;

    static ClanCore Core => ClanCore.Current;

    [Fact]
    public void A_change_whose_answer_is_lost_is_made_once_and_told_as_made()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 1000));
        visit.Stage.Until(() => Core.State.Initialized);
        // The price is cast to double because the table compares boxed values, and a boxed int
        // never equals a boxed double.
        var (bob, price) = (visit.AddPlayer("Bob"), (double)Core.Params.CreateClanCost);
        var clan = new ClanEdit(Core.Game.PlayerId) { Title = "Understudies", Country = "gb" };
        (string Command, Func<Task<AsyncResult>> Change, Func<object> Look, object Before, object After)[] table =
        [
            ("clan/create", () => Core.CreateClanRequest(clan), Crystals, 1000d, 1000 - price),
            ("clan/update", () => Core.UpdateClanRequest(clan with { Title = "Leads" }), Title, clan.Title, "Leads"),
            (
                "clan-user/promote-user",
                () => Core.PromotePlayer(bob.Id),
                RoleOfBob,
                ClanRole.Member,
                ClanRole.Moderator
            ),
            ("clan-user/demote-user", () => Core.DemotePlayer(bob.Id), RoleOfBob, ClanRole.Moderator, ClanRole.Member),
            ("clan-user/send-message", () => Core.SendMessage(new("Encore")), () => bob.Chat(Message).Count, 0, 1),
            ("clan-user/kick-user", () => Core.KickFromClan(bob.Id), RoleOfBob, ClanRole.Member, ClanRole.None),
            ("clan/delete", Core.DeleteClan, () => Core.State.IsUserInClan, true, false),
        ];
        // The rows build on each other and cannot be reordered: create gives the clan that update
        // renames, Bob joins after update, and he then goes from member to moderator, back to
        // member, and out before the clan is deleted.
        foreach (var (command, change, look, before, after) in table)
        {
            // Keeps the calls of one row out of the double-click span of the row before.
            visit.Stage.Run(Input.DoubleClickTime);
            // The command is part of the compared pair only so that a failure names its row.
            Assert.Equal((command, before), (command, look()));
            visit.Server.LoseNext($"clan/{command}");
            // who asks again meanwhile gets the same answer; only what he says to others he may say twice
            var asked = change();
            var again = command == "clan-user/send-message" ? asked : change();
            // Both callers must get the default result, which stands here for a change that went
            // through, although the first answer was lost.
            Assert.Equal((command, default, default), (command, Await(asked), Await(again)));
            // Bob can join only once the clan exists, and the next row expects to find him a
            // member.
            if (command == "clan/update")
                bob.Join(Core.State.Clan.Needed().Id);
            // Bob's joining happened on the server alone, so the client's state is refreshed
            // before it is looked at. After the delete there is no clan left to validate.
            if (Core.State.IsUserInClan)
                Await(Core.Validate());
            Assert.Equal((command, after), (command, look()));
        }
        Assert.Empty(visit.Errors);

        object Crystals() => (double)visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);
        object Title() => Core.State.Clan.Needed().Title;
        // No clan and no such member both give None, which is what the kick row ends with.
        object RoleOfBob() => Core.State.Clan?.GetUser(bob.Id)?.Role ?? ClanRole.None;

        AsyncResult Await(Task<AsyncResult> work)
        {
            // The limit leaves room for one whole wait of Patience to run out and for another
            // after it.
            visit.Stage.Until(() => work.IsCompleted, atMost: 2 * ServerLine.Patience);
            return work.Result;
        }
    }

    [Fact]
    public void A_changed_clan_is_paid_for_once_though_no_answer_came_and_he_tried_again_or_left()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 1000));
        visit.Stage.Until(() => Core.State.Initialized);
        Await(Core.CreateClanRequest(new(Core.Game.PlayerId) { Title = "Understudies" }));
        // With a lost answer the server has made the change, so the title and the price must
        // follow whether the game is killed or he tries again. A silent server has made nothing,
        // so after the kill neither may change.
        foreach (
            var (fault, isKilled, isMade) in ((ServerFault, bool, bool)[])
                [
                    (ServerFault.AnswerLost, true, true),
                    (ServerFault.AnswerLost, false, true),
                    (ServerFault.Silent, true, false),
                ]
        )
        {
            // Read anew on each turn, since each made change is the start of the next: the title
            // grows from Understudies to Understudies II and then to Understudies II II.
            var (before, clan) = (Crystals(), Core.State.Clan.Needed());
            var edit = new ClanEdit(Core.Game.PlayerId, clan) { Title = $"{clan.Title} II" };
            visit.Server.Fail(fault, "clan/clan/update");
            Assert.True(Await(Core.UpdateClanRequest(edit)).IsUnanswered);
            // The server must answer again before the restart or the second try, as both need it
            // to find out what became of the change.
            visit.Server.Mend();
            if (isKilled)
            {
                visit.Restart(isKilled: true);
                visit.WaitForGame();
                visit.Stage.Until(() => Core.State.Initialized);
            }
            else
                Assert.True(Await(Core.UpdateClanRequest(edit)).Success);
            // Leaves time for a payment still due to be settled before the currency is compared.
            visit.Stage.Run(1);

            // Compares two truths, so the silent case fails if the new title did get through.
            Assert.Equal(isMade, Core.State.Clan.Needed().Title == edit.Title);
            Assert.Equal(before - (isMade ? Core.Params.UpdateClanCost : 0), Crystals());
        }

        double Crystals() => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);
        AsyncResult Await(Task<AsyncResult> work)
        {
            visit.Stage.Until(() => work.IsCompleted, atMost: 30);
            return work.Result;
        }
    }

    [Fact]
    public void Who_needs_an_hour_to_find_the_crystals_pays_them_though_no_answer_came()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 1000));
        visit.Stage.Until(() => Core.State.Initialized);
        ArenaTour.Await(visit, Core.CreateClanRequest(new(Core.Game.PlayerId) { Title = "Understudies" }));
        // With nothing left, the update stops at the money alert, so its task is kept and awaited
        // only at the end.
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, 0);
        visit.Server.Fail(ServerFault.AnswerLost, "clan/clan/update");
        var update = Core.UpdateClanRequest(new(Core.Game.PlayerId, Core.State.Clan.Needed()) { Title = "Leads" });
        visit.WaitFor(RoutKeys.Alerts.extraMoneyAlert);
        visit.Pass(TimeSpan.FromHours(1));
        // He gets exactly the price, so a single payment leaves 0. Closing the alert then lets the
        // update go on.
        visit.State.CurrenciesState.SetCurrency(CurrencyType.Hard, Core.Params.UpdateClanCost);
        visit.Stage.Press(Key.Escape);

        Assert.True(ArenaTour.Await(visit, update).IsUnanswered);
        visit.Stage.Run(1);
        // The fault is never mended here but names only the update path, so the new title has to
        // reach the client by another call.
        Assert.Equal("Leads", Core.State.Clan.Needed().Title);
        Assert.Equal(0, (double)visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard));
    }

    [Fact]
    public void Who_only_tried_to_change_his_clan_does_not_pay_for_another_moderator_who_did()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 1000));
        var ann = ChatTour.JoinAnn(visit);
        // The edit below copies the clan from the client's state, so that state is brought up to
        // date first.
        ArenaTour.Await(visit, Core.Validate());
        visit.Server.Fail(ServerFault.Silent, "clan/");
        var edit = new ClanEdit(Core.Game.PlayerId, Core.State.Clan.Needed()) { Title = "Leads" };
        Assert.True(ArenaTour.Await(visit, Core.UpdateClanRequest(edit)).IsUnanswered);
        // The order matters: the client is restarted, the server mended, and Ann makes the very
        // same change before the test waits for the game. The clan then looks as if his own
        // attempt had succeeded.
        visit.Restart(TimeSpan.FromHours(8), isKilled: true);
        visit.Server.Mend();
        ann.Ask("clan/update", ("clan[id]", ann.ClanId), ("clan[title]", edit.Title), ("clan[is_public]", 1));
        visit.WaitForGame();
        visit.Stage.Until(() => Core.State.Initialized);
        visit.Stage.Run(1);

        // The edits are compared by value, so every field he tried for is in place, and still the
        // 1000 must be untouched.
        Assert.Equal(edit, new(Core.Game.PlayerId, Core.State.Clan.Needed()));
        Assert.Equal(1000, (double)visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard));
    }

    [Fact]
    public void A_clan_that_he_entered_without_an_answer_is_told_his_choice_of_messages()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.Stage.Until(() => Core.State.Initialized);
        var clan = Core.ClanCache.GetClan(visit.AddPlayer("Bob").Found("Understudies"));
        visit.Server.Fail(ServerFault.AnswerLost, "clan/clan-user/join-clan");
        Assert.True(ArenaTour.Await(visit, Core.JoinClan(clan)).IsUnanswered);

        visit.Server.Mend();
        // The result is not awaited, because the test waits for the state that the validation
        // leads to.
        Core.Validate().Forget();
        // The pattern does not match while User is null, so the wait covers both his becoming
        // known as a member and his choice of messages.
        visit.Stage.Until(() => Core.State.User is { PushesStatus: PushType.Disabled });
        Assert.True(Core.State.IsUserClan(clan));
    }

    [Fact]
    public void A_server_answers_what_comes_again_as_before_and_nobody_with_the_answer_of_another()
    {
        using var house = new ClanHouse();
        var ann = house.Add("Ann");
        var clan = ann.Found("Understudies");
        var (bob, reader) = (house.Add("Bob", clan), house.Add("Carl", clan));
        // Ann and Bob share one key on purpose, to show that the key alone does not make two
        // requests the same.
        ann.RandomKey = bob.RandomKey = "c0ffee";
        (Action Say, int Lines)[] table =
        [
            (() => ann.Say("Good evening"), 1),
            (() => ann.Say("Good evening"), 1),
            (() => ann.Say("Good night"), 2),
            (() => bob.Say("Good evening"), 3),
        ];
        // The same words from Ann under the same key add no line, so the count stays at 1. Other
        // words make it 2, and Bob's make it 3 although Ann has said the same.
        foreach (var (say, lines) in table)
        {
            say();
            Assert.Equal(lines, reader.Chat(Message).Count);
        }

        // a no stays one, though he could do it by now
        (string, object)[] kick = [("player_id", reader.Id)];
        Assert.Equal(3, bob.Try("clan-user/kick-user", kick));
        ann.Ask("clan-user/promote-user", ("player_id", bob.Id));
        Assert.Equal(3, bob.Try("clan-user/kick-user", kick));
        // A wrong secret is refused with 2 and does not get the remembered 3, so the secret counts
        // before the repeat does.
        bob.HasWrongSecret = true;
        Assert.Equal(2, bob.Try("clan-user/kick-user", kick));
        (bob.HasWrongSecret, bob.RandomKey) = (false, null);
        // Without the key the request is no longer a repeat. Bob was promoted in the meantime, so
        // it now succeeds with 0.
        Assert.Equal(0, bob.Try("clan-user/kick-user", kick));
    }
}
