using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Features.Referrals;

namespace Vendral.Desktop.Tests.Clans;

public sealed class InvitesTests : IDisposable
{
    const string Take = "referral/player/take-reward-for-list";
    const int Reward = 10;

    readonly Visit visit = new();

    static ClanCore Core => ClanCore.Current;
    static IReferralsModule Referrals => VNGC.Features.Referrals().Needed();
    double Crystals => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);

    public void Dispose() => visit.Dispose();

    [Fact]
    public void A_kill_at_any_step_of_a_claim_loses_and_doubles_nothing()
    {
        var asked = 0;
        (ServerFault Fault, Func<Task, bool> KillWhen)[] steps =
        [
            (ServerFault.None, _ => true),
            (ServerFault.Silent, _ => visit.Server.Asked.Skip(asked).Contains(Take)),
            (ServerFault.AnswerLost, claim => claim.IsCompleted),
            (ServerFault.None, claim => claim.IsCompleted),
        ];
        AwaitFriends();
        foreach (var (i, (fault, killWhen)) in steps.Index())
        {
            var before = Crystals;
            var friend = Friends()[i];
            asked = visit.Server.Asked.Count;
            visit.Server.Fail(fault, Take);
            var claim = Core.TakeInviteReward(friend);
            visit.Stage.Until(() => killWhen(claim), atMost: 25);
            visit.Server.Mend();
            visit.Restart(isKilled: true);
            visit.WaitForGame();
            visit.Stage.Until(() => Core.State.Claims.Open("invite").Count == 0);

            // only the first kill comes before the note, so that he has to ask again
            Assert.Equal(i == 0, Await(Core.TakeInviteReward(Friends()[i])).Success);
            Assert.Equal(before + Reward, Crystals);
            Assert.Equal(i + 1, Referrals.ToJson().Int("invtd_frnds_cnt"));
            Await(Core.Saves.ForceSaveAsync());
        }
    }

    [Fact]
    public void Only_a_saved_claim_with_a_signed_answer_pays_and_only_once()
    {
        AwaitFriends();
        var (before, friend) = (Crystals, Friends()[0]);

        Core.Saves.RegisterSaveBlocker(this);
        Assert.False(Await(Core.TakeInviteReward(friend)).Success);
        Assert.DoesNotContain(Take, visit.Server.Asked);
        Core.Saves.UnregisterSaveBlocker(this);

        Assert.False(Await(Core.TakeInviteReward(new("nobody", "", 0, false))).Success);
        Assert.Empty(Core.State.Claims.Open("invite"));

        visit.Server.Fail(ServerFault.Nonsense, Take);
        Assert.Equal("Parse server answer error", Await(Core.TakeInviteReward(friend)).ErrorMessage);
        visit.Server.Mend();

        var (first, second) = (Core.TakeInviteReward(friend), Core.TakeInviteReward(friend));
        Assert.Equal((true, true), (Await(first).Success, Await(second).Success));
        Assert.Same(friend, Friends()[0]);
        Assert.True(friend.RewardTaken);
        Assert.False(Await(Core.TakeInviteReward(new(friend.InstallationId, "", 0, false))).Success);
        Assert.Equal(before + Reward, Crystals);
    }

    [Theory]
    [InlineData(50, 150)]
    [InlineData(-50, 0)]
    public void The_mock_makes_friends_up_without_a_server(double reward, double forThree)
    {
        var mock = new ReferralsModuleMock(new() { InviteReward = reward });
        mock.FromJson(new JsonObject { ["invtd_frnds_cnt"] = 2 });
        var lists = Enumerable.Range(0, 200).Select(_ => Await(mock.LoadRewardInformation("1")).Result!).ToList();
        var takes = Enumerable.Range(0, 200).Select(_ => Await(mock.TakeReward("1", "7")).Result!).ToList();

        Assert.Equal(Enumerable.Range(0, 10), lists.Select(list => list.RewardedItems.Count).Distinct().Order());
        Assert.Equal(Enumerable.Range(0, 5), lists.Select(list => list.ClickTimestamps.Count).Distinct().Order());
        Assert.Equal(Enumerable.Range(1, 7), takes.Select(take => take.RewardCount).Distinct().Order());
        Assert.All(takes.SelectMany(take => take.Rewards), item => Assert.Equal("7", item.InstallationId));
        Assert.Equal((forThree, 202), (mock.CalculateReward(3), mock.ToJson().Int("invtd_frnds_cnt")));
        Assert.Empty(visit.Server.Asked);
    }

    void AwaitFriends()
    {
        visit.OpenHub();
        visit.Stage.Until(() => Core.Game.PlayerId != "");
        Assert.True(Await(Referrals.LoadLink(Core.Game.PlayerId)).Success);
        visit.Pass(TimeSpan.FromDays(4));
    }

    IReadOnlyList<RewardedItem> Friends() =>
        Await(Referrals.LoadRewardInformation(Core.Game.PlayerId)).Result.Needed().RewardedItems;

    T Await<T>(Task<T> work)
    {
        visit.Stage.Until(() => work.IsCompleted);
        return work.Result;
    }
}
