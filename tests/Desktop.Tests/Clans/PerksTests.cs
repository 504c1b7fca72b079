/*
 * Checks that clan perks can be bought to their highest level, that their bonuses work in the mine
 * and in battle, and that they are lost on leaving the clan. PerksTour.Join turns a number of wins
 * into points to spend. The first test spends them through the tab, restarts the game and measures
 * the rewards; the second works on PerksStorage directly, so that leaving overlaps with a raise
 * still waiting for its answer.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Perks;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.GameCore.Core;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class PerksTests : IDisposable
{
    readonly Visit visit = new(profile: Profiles.Everything);

    static PerksStorage Perks => ClanCore.Current.State.PerksStorage.Needed();

    public void Dispose() => visit.Dispose();

    [Fact]
    public void All_that_the_tab_sells_does_what_it_promised()
    {
        // Each of the three perks takes 15 points for its five levels, and 50 wins give one point.
        // The 2250 wins are therefore 45 points, which must be spent to the last.
        var ann = PerksTour.Join(visit, wins: 3 * 15 * 50);
        ClansTour.Enter(visit);
        Step(visit, "perkPointMessage/button");
        foreach (var perk in (string[])["perk0", "perk1", "perk2"])
        {
            Step(visit, perk);
            // the first half of a double click, which raises one level
            visit.Stage.Click("raiseButton");
            visit.Stage.Run(.1f);
            for (var level = 1; level <= 5; level++)
                Step(visit, "raiseButton");
            Assert.Null(visit.Stage.Find("raiseButton"));
            visit.Stage.Press(Key.Escape);
            visit.Stage.Run(.3f);
        }
        Assert.Equal(0, Perks.Perks);
        var known = ClanCore.Current.Connection.GetUserPerksInfo([ann.Id]);
        visit.Stage.Until(() => known.IsCompleted);
        Assert.Equal([5, 5, 5], PerksOf(known).Select(perk => perk.Level));
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        var mine = Visit.Get<IMineManager>();
        mine.SetTutorialCapacity();
        // Arguments are evaluated from left to right, so the stock is read before the reward is
        // taken from it. The perk adds a fifth, and .5 allows for rounding.
        Assert.Equal(mine.SoftCurrent * 1.2, mine.TakeReward(ads: false), .5);

        visit.EnterBattle();
        visit.Stage.Until(() => Enemies().Any(), atMost: 30);
        var enemy = Enemies().First();
        enemy
            .Get<UnitReward>()
            .Init(new Dictionary<CurrencyType, float> { [CurrencyType.Soft] = .01f, [CurrencyType.Battle] = 20 });
        // Health of 0 kills the enemy, so its reward has to be set before this line. The battle
        // currency of 20 then comes out as 23, which is 15 percent more.
        enemy.Set(new Gauge<HealthRule>(100_000, 0));
        visit.Stage.Run(.1f);
        var earned = visit.State.BattleState.BattleInfo.Needed().RewardInfo;
        Assert.Equal(
            (1200, 23),
            (earned.GetCurrency(CurrencyType.Soft).Value, earned.GetCurrency(CurrencyType.Battle).Value)
        );
        Assert.Empty(visit.Errors);

        static IReadOnlyList<GamePerk> PerksOf(Task<AsyncResult<List<PlayerPerkInfo>>> answer) =>
            answer.Result.Result.Needed().Single().ActivePerks;

        static IEnumerable<Entity> Enemies() =>
            CardTable.World.Having<UnitReward>().Where(unit => unit.Has<AITag>() && !unit.IsDead());
    }

    [Fact]
    public void Who_leaves_while_a_perk_is_being_raised_takes_neither_perks_nor_points_along()
    {
        PerksTour.Join(visit, wins: 200);
        Await(Perks.LoadPerksAndSpheres());
        Assert.Equal(4, Perks.Perks);
        // The lost answer keeps the raise unfinished while he leaves. Both tasks are then awaited,
        // so an answer that comes late would show up as perks or points that are not 0.
        visit.Server.LoseNext("clan/clan/spend-perk");
        var raising = Perks.LevelUpPerk(0);
        visit.Stage.Run(1);
        Await(ClanCore.Current.LeaveClan());
        Await(raising);
        Assert.Equal((0, 0), (Perks.ActivePerks.Count, Perks.Perks));

        void Await(Task work) => visit.Stage.Until(() => work.IsCompleted, atMost: 2 * ServerLine.Patience);
    }
}
