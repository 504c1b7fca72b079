using Vendral.Clans.Core;
using Vendral.Clans.Donations;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.PVPArena;
using static Vendral.Desktop.Tests.Fight;

namespace Vendral.Desktop.Tests;

/// <summary>A computer whose clock is wrong, for a moment or for good.</summary>
public sealed class ClockTests : IDisposable
{
    const int Hour = 3600;

    /// <summary>Opens in three hours.</summary>
    const int Tier = 3;

    readonly Visit visit = new();

    static ChestsManager Chests => Visit.Get<ChestsManager>();
    static PVPArenaFeature Arena => VNGC.Features.PVPArena().Needed();

    public void Dispose() => visit.Dispose();

    [Theory]
    [InlineData("minimised", 2)]
    [InlineData("minimised", 40)]
    [InlineData("minimised", 365)]
    [InlineData("minimised", -365)]
    [InlineData("minimised", 29_220)]
    [InlineData("started", 2)]
    [InlineData("started", 40)]
    [InlineData("started", 365)]
    [InlineData("started", -365)]
    [InlineData("started", 29_220)]
    [InlineData("playing", 2)]
    [InlineData("playing", -365)]
    public void A_clock_that_is_wrong_for_a_moment_costs_and_brings_nothing(string when, int days)
    {
        visit.OpenHub(state =>
        {
            state.PlayerState.ArenaPoints = 760;
            state.ChestsState.Chests.Add(new(Tier, ChestStatus.Locked, false, 0));
        });
        visit.JoinClan();
        ClanCore.Current.State.Warehouse.Needed().State.TakeIn([new("gift", "", 1, 0, 1, 0)], TimeModule.ActualTime);
        visit.Pass(TimeSpan.FromHours(1));
        Assert.True(TakeAll());
        var (played, crystals) = (TimeModule.TotalTime, Owned(CurrencyType.Hard));

        visit.TurnClock(TimeSpan.FromDays(days));
        GoThrough();
        Assert.False(TakeAll());
        Chests.SetChestStatus(visit.State.ChestsState.Chests[0], ChestStatus.Opening);
        visit.TurnClock(TimeSpan.FromDays(-days));
        GoThrough();
        Assert.False(TakeAll());

        Assert.Equal(crystals, Owned(CurrencyType.Hard));
        Assert.Equal(
            ["gift"],
            ClanCore.Current.State.Warehouse.Needed().State.IncomingDonations.Select(gift => gift.Id)
        );
        visit.Restart(TimeSpan.FromHours(2.9));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.InRange(TimeModule.TotalTime - played, 2.9 * Hour, 3.3 * Hour);
        Assert.InRange(TimeModule.ActualTime - Device.Clock.GetUtcNow().ToUnixTimeSeconds(), 0, 15);
        visit.Pass(TimeSpan.FromHours(1.2));
        Assert.Equal(ChestStatus.Opened, visit.State.ChestsState.Chests[0].Status);
        Assert.True(Chests.TryGetFreeChest(out _));
        Assert.Empty(visit.Errors);

        void GoThrough()
        {
            if (when == "started")
                visit.Restart();
            else if (when == "minimised")
                visit.Pass(TimeSpan.FromMinutes(5));
            else
                visit.Stage.Run(3);
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        }
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-365)]
    public void A_battle_counts_whatever_the_clock_does_meanwhile(int days)
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        visit.EnterBattle();
        visit.TurnClock(TimeSpan.FromDays(days));
        visit.Stage.Run(3);
        visit.Decide(BattleResult.Win);
        visit.TurnClock(TimeSpan.FromDays(-days));
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        TakeAll();
        Assert.Equal((790, 790), (visit.State.PlayerState.ArenaPoints, Arena.ActualState?.PlayerPoints));
        Assert.Empty(visit.Errors);
    }

    /// <summary>The dead battery of a computer without a network.</summary>
    [Theory]
    [InlineData(-4390)]
    [InlineData(29_220)]
    public void Five_days_with_a_clock_in_another_age_are_as_good_as_any(int days)
    {
        visit.TurnClock(TimeSpan.FromDays(days));
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 760);
        for (var day = 1; day <= 5; day++)
        {
            visit.Restart(TimeSpan.FromDays(1));
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            Assert.Equal((true, true), (TimeModule.IsValid, VNGC.Features.PlayerCore().Registered));
            Assert.InRange(TimeModule.TotalTime, day * 24 * Hour, day * 24 * Hour + 100);
            Assert.True(TakeAll());
            Assert.True(Arena.Active);
        }
        Assert.Empty(visit.Errors);
    }

    /// <summary>What pays by time and can be taken now. Answers whether there was a free chest.</summary>
    bool TakeAll()
    {
        for (var states = 0; states < 2; states++)
        {
            var state = Arena.SynchronizeStateAsync(isCut: false, force: true);
            visit.Stage.Until(() => state.IsCompleted);
        }
        for (var league = 1; league <= 10; league++)
            Arena.TakeLeagueReward(league);
        return Chests.TryGetFreeChest(out _);
    }
}
