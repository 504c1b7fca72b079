/*
 * Plays three walks around the end of a battle: rewards and advertisements, defeats of a player
 * who does nothing, and victories over a boss. Each sets its battle up with CardTable, reaches an
 * end through Decide or by letting time run, and waits for the hub before the next battle starts.
 * Earn puts rewards on the field directly, and MeetBoss moves a wave on without fighting it.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tours;

/// <summary>What a battle pays, its speed, and how it ends.</summary>
sealed class RewardsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["rewards"] = Walk,
            ["defeat"] = Lose,
            ["finale"] = WinAct,
        };

    static void Walk(Visit visit)
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 380);
        var stage = visit.Stage;
        // Built only for what its constructor does to the visit; the object itself is not kept.
        _ = new CardTable(visit, act: 2, wave: 5, "guard", "finch", "ember", "tumblers");
        stage.Run(1);

        stage.Click("speedContainer");
        Shoot("speed-alert", after: .5f);
        stage.Click("hardButton");
        Earn();
        Shoot("drops", after: .6f);
        stage.Click("tapRewardContainer/drop");
        stage.Click("tapRewardContainer/drop");
        Shoot("tapped", after: .8f);

        visit.Decide(BattleResult.Win);
        Shoot("victory-entrance", after: .4f);
        Shoot("victory", after: 2.2f);
        stage.Click("rewardContainer/info");
        Shoot("info", after: .5f);
        stage.Press(Key.Escape);
        // The button is clicked three times. The first playbill is closed after half a second, the
        // second click is shot as the tip, and the third is left to run 1.5 + 4 = 5.5 seconds
        // before its reward is taken.
        stage.Click("adsButton");
        stage.Run(.5f);
        stage.Click("playbill/closeButton");
        stage.Run(.4f);
        stage.Click("adsButton");
        Shoot("tip", after: .4f);
        stage.Run(1);
        stage.Click("adsButton");
        Shoot("advertisement", after: 1.5f);
        Shoot("advertisement-over", after: 4);
        stage.Click("rewardButton");
        Shoot("doubled", after: 1.5f);

        stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.EnterBattle();
        // Record and damage both have to be in place before the defeat is decided, so that its
        // screen is drawn with them.
        visit.State.ActivitiesState.Storyline.CurrentLocation.Record = .22f;
        new CardTable(visit).HurtOpponent(.35f);
        stage.Run(1);
        visit.Decide(BattleResult.Defeat);
        Shoot("defeat", after: 2);

        // Waits first and shoots then, so each time counts from the step before: "victory" comes
        // .4 + 2.2 = 2.6 seconds after the battle is decided. The file is named with the prefix,
        // as "rewards-victory".
        void Shoot(string name, float after)
        {
            stage.Run(after);
            visit.Shoot($"rewards-{name}");
        }
    }

    /// <summary>One who only watches: each battle tells him what decided it.</summary>
    static void Lose(Visit visit)
    {
        visit.OpenHub();
        // Counts the seconds in which a boss is seen in act 1, not the bosses. The test uses the
        // value before the increment and the name the one after it, so 1, 5 and 9 give
        // "defeat-boss-2", "defeat-boss-6" and "defeat-boss-10".
        var boss = 0;
        foreach (var (act, wave) in new[] { (1, 5), (2, 3), (3, 2) })
        {
            _ = new CardTable(visit, act, wave, "guard", "finch", "ember", "tumblers");
            Visit.Get<CurrencyMultiplyManager>().SetCurrency(CurrencyType.Soft, 25);
            // Goes on in steps of one second, so that interruptions are answered as they come up.
            // The limit of 300 keeps a battle that does not end from holding the walk forever.
            for (var seconds = 0; !visit.IsAt(RoutKeys.Battle.endBattle) && seconds < 300; seconds++)
            {
                BattleTour.AnswerInterruption(visit);
                visit.Stage.Run(1);
                if (act == 1 && visit.Stage.Find("bossContainer/health") != null && boss++ % 4 == 1)
                    visit.Shoot($"defeat-boss-{boss}");
            }
            visit.Stage.Run(2);
            visit.Shoot($"defeat-{act}");
            visit.Stage.Click("continueButton");
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            visit.Stage.Run(1);
        }
    }

    /// <summary>The wave goes on to where he comes.</summary>
    public static void MeetBoss(Visit visit)
    {
        var battle = visit.State.BattleState.BattleInfo.Needed();
        // Needs a boss step at or after the current one, since nothing else ends the loop. If the
        // wave already stands at the boss, nothing moves.
        while (battle.WaveData.Steps[battle.CurrentStep].Type != ClassType.Boss)
            battle.NextStep();
    }

    /// <summary>Over a boss, first in the middle of an act and then at its end.</summary>
    static void WinAct(Visit visit)
    {
        visit.OpenHub();
        foreach (var (act, wave) in new[] { (2, 5), (2, 12) })
        {
            _ = new CardTable(visit, act, wave, "guard", "finch", "ember", "tumblers");
            MeetBoss(visit);
            visit.Decide(BattleResult.Win);
            visit.Stage.Run(2.2f);
            visit.Shoot($"finale-{wave}");
            visit.Stage.Click("takeButton");
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            visit.Stage.Run(1);
        }
    }

    /// <summary>All at once that a battle brings now and then.</summary>
    static void Earn()
    {
        var labels = Visit.Get<IUnitsRewardContainer>();
        // The height of the second line serves for all labels and drops, so they lie in one row on
        // the field.
        var middle = Visit.Get<LocationsController>().Lines[1].Node.World.Y;
        labels.CreateInfoItem([(CurrencyType.Soft, 8), (CurrencyType.Battle, 2)], new(24, middle), false);
        labels.CreatePropReward(UnitPropertyKeys.luckChance, new(14, middle), false);
        // One drop for each entry of TapChances, 4 apart: the first three lie at x 30, 34 and 38.
        foreach (var (i, drop) in Visit.Get<BattleRewardConfig>().TapChances.Index())
            Visit.Get<ITapRewardContainer>().CreateTapItem(drop, new(30 + 4 * i, middle));
    }
}
