/*
 * Checks how a battle shows and pays what it gives: drops to tap, labels over the field, and the
 * reward panel that counts up after the wallet. xUnit makes a new instance for each test, so each
 * has its own visit in a second-act battle and disposes it at the end. Let puts a drop worth 5 on
 * the field, while other tests call the label container or kill enemies directly. Wallets start at
 * 100 soft and 50 hard currency.
 */
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.UI;
using Vendral.Game.UI.Battle.Rewards;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

/// <summary>Labels, drops and the panel that counts, on the battle screen.</summary>
public sealed class BattleRewardTests : IDisposable
{
    const string Drop = "tapRewardContainer/drop";

    static readonly Vector2 field = new(24, 14);

    /// <summary>Keys that a battle earns have no view.</summary>
    readonly Visit visit = InSecondAct(_ =>
        ((List<RewardConfig>)UiConfig.Current.BattleRewardConfig.RewardConfigs).RemoveAll(config =>
            config.RewardType == BattleTempRewardConfig.RewardType.currencyKeys
        )
    );

    Stage Stage => visit.Stage;

    public void Dispose() => visit.Dispose();

    [Theory]
    [InlineData(Soft, 100)]
    [InlineData(Hard, 50)]
    public void A_tapped_drop_pays_once_and_its_row_counts_on_from_its_wallet(CurrencyType currency, int start)
    {
        // The panel's first row belongs to the soft currency and the second to the hard one.
        var row = Stage["rewardPanel"].Children[currency == Soft ? 0 : 1];
        Tap();
        // The wallet is paid at the tap, while the row still shows the old sum: 105 owned and
        // "100" shown.
        Assert.Equal((start + 5, $"{start}"), (Owned(currency), Shown()));
        Assert.Equal(["+5"], visit.Texts("unitsRewardContainer"));

        Stage.Run(1.5f);
        Tap();
        Stage.Run(2.5f);
        // The second tap came while the row was still on view, so it counts on to 110 instead of
        // starting over.
        Assert.Equal((start + 10, $"{start + 10}"), (Owned(currency), Shown()));
        Assert.Equal(10, visit.State.BattleState.BattleInfo!.RewardInfo.GetCurrency(currency).Value);
        Stage.Run(1);
        Assert.Null(Shown());
        Assert.Empty(Stage.Errors);

        void Tap()
        {
            Let(currency, liveTime: 8);
            Stage.Click(Drop);
        }

        // A faded row keeps its text, so its alpha decides whether it counts as shown.
        string? Shown() => row.Below<Fade>().First().Alpha > 0 ? row.Below<Label>().First().Text : null;
    }

    [Fact]
    public void Drops_run_out_also_in_a_pause_but_not_the_one_that_the_tutorial_points_at()
    {
        Let(Soft, liveTime: .5f);
        Assert.Null(Stage.Find(Drop));
        // Asking for the tutorial's target marks this drop as wanted, and it then has to outlive
        // its half second.
        var wanted = Stage["tapRewardContainer"].Get<TapRewardContainer>()!.GetTriggerTarget(default)!;
        Let(Soft, liveTime: 4);

        using var pause = Visit.Get<BattleManager>().HoldPause("a test");
        // Stage time runs on during the pause. At 2.9 seconds the drop of 4 seconds is still
        // there, at 9.9 it is gone and only the wanted one is left, with nothing paid.
        Stage.Run(2.9f);
        Assert.Equal(2, Stage["tapRewardContainer"].Below<TapRewardItem>().Count());
        Stage.Run(7);
        Assert.Equal(wanted.Node, Stage["tapRewardContainer"].Below<TapRewardItem>().Single().Node);
        Assert.Equal(100, Owned(Soft));
    }

    [Fact]
    public void Labels_in_line_come_one_a_second_and_nothing_is_left_for_the_next_battle()
    {
        var labels = Visit.Get<IUnitsRewardContainer>();
        // Eight gains queue up, and after 2.1 seconds two have come. Each shows both of its
        // amounts, the zero as "+0", while .125 is cut to "+0.12" and 1500 shortened to "+1.5K".
        foreach (var amount in new[] { .125f, 1500, 3, 4, 5, 6, 7, 8 })
            labels.CreateInfoItem([(Soft, amount), (Battle, 0)], field, isOrder: true);
        Stage.Run(2.1f);
        Assert.Equal(["+0.12", "+0", "+1.5K", "+0"], visit.Texts("unitsRewardContainer"));

        // This drop would last a minute and six labels still wait, so anything carried over would
        // show up in the next battle.
        Let(Soft, liveTime: 60);
        visit.Decide(BattleResult.Defeat);
        visit.Leave();
        visit.EnterBattle();
        Stage.Run(1.5f);

        Assert.Empty(visit.Texts("unitsRewardContainer"));
        Assert.Null(Stage.Find(Drop));
        // iron has its counter elsewhere
        Assert.Equal(2, Stage["rewardPanel"].Children.Count);
        Assert.Empty(Stage.Errors);
    }

    [Fact]
    public void A_gain_that_nothing_shows_costs_only_its_own_label()
    {
        var labels = Visit.Get<IUnitsRewardContainer>();
        // Keys lost their reward config in the constructor, so this call reports an error, but the
        // label after it must still appear.
        labels.CreateInfoItem([(Keys, 2)], field, isOrder: false);
        labels.CreateInfoItem([(Soft, 3)], field, isOrder: false);

        Assert.Equal(["+3"], visit.Texts("unitsRewardContainer"));
        visit.ExpectError("Can't create reward item");
    }

    [Fact]
    public void What_an_upgrade_adds_to_single_coins_is_paid_as_soon_as_it_makes_one()
    {
        var gold = visit.State.BattleState.PropertiesInfo!.GetProperty(UnitPropertyKeys.rewardUnitSoft)!;
        gold.Upgrade(1);
        var (before, upgrade) = (Owned(Soft), gold.CurrentLevel!.Value);
        // Each enemy brings 1 coin plus a fraction that has to be carried over. With .25 an enemy,
        // 22 of them make 5.5 extra, of which 5 are paid; dropping each fraction would pay none.
        for (var fallen = 0; fallen < 22; fallen++)
        {
            var enemy = CardTable.World.CreateEntity(EntityType.Battle);
            var reward = new UnitReward();
            reward.Init(new Dictionary<CurrencyType, float> { [Soft] = 1 });
            enemy.Set(reward);
            enemy.Set(new Gauge<HealthRule>(1, percent: 0));
            enemy.Get<Position>();
            enemy.Get<AITag>();
            // One step lets the reward be paid for the empty health gauge before the entity is
            // destroyed.
            Stage.Run(Loop.Step);
            enemy.Destroy();
        }

        Assert.InRange(upgrade, .2f, .5f);
        Assert.Equal(before + 22 + Math.Floor(22 * upgrade), Owned(Soft));
    }

    static void Let(CurrencyType currency, float liveTime) =>
        Visit
            .Get<ITapRewardContainer>()
            .CreateTapItem(
                new()
                {
                    Type = currency,
                    Value = 5,
                    LiveTime = liveTime,
                },
                field
            );
}
