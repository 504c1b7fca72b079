/*
 * Drives battles from the hub screen through a Visit and checks what they leave behind: arena
 * points, wave, chests, keys, battle clock and time scale. A visit has to open the hub before it
 * can enter a battle, and the static Visit.Get then reaches the managers of that game. One test
 * plays a seed on screen, records the player's placements, replays them in a BattleTrial without a
 * screen and compares the two logs.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests;

/// <summary>From the hub into battles and back.</summary>
public sealed class BattleFlowTests
{
    /// <summary>
    /// From 600 points a win leads to 630 and a defeat to 585. A battle without a result costs the
    /// same 15 as a defeat, and only the win moves the wave on and brings a chest.
    /// </summary>
    [Theory]
    [InlineData(BattleResult.Win, 630, 1, 1)]
    [InlineData(BattleResult.Defeat, 585, 0, 0)]
    [InlineData(BattleResult.None, 585, 0, 0)]
    public void A_result_counts_once_and_the_next_battle_waits(BattleResult result, int points, int wave, int chests)
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 600);
        // Read before the battle, because a win adds one key along with its chest, so that keys +
        // chests fits all three rows.
        var keys = visit.State.CurrenciesState.GetCurrency(CurrencyType.Keys).Value;
        visit.EnterBattle();

        visit.Decide(result);
        // The battle is already decided here, so a second result and a second end must change
        // nothing: after a defeat the points stay at 585.
        Visit.Get<BattleController>().SetBattleResult(BattleResult.Win);
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.EnterBattle();
        visit.Stage.Run(5);

        Assert.Equal(points, Visit.Get<ArenaManager>().GetPlayerPoints());
        Assert.Equal(wave, visit.State.BattleState.BattleInfo!.CurrentWave);
        Assert.Equal(chests, visit.State.ChestsState.Chests.Count);
        Assert.Equal(keys + chests, visit.State.CurrenciesState.GetCurrency(CurrencyType.Keys).Value);
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void A_battle_on_screen_is_the_battle_without_one_whatever_its_pauses()
    {
        const int Seed = 7;
        List<string> seen = [];
        List<string> unseen = [];
        // Times are those of the battle clock, so the replay can place each card at the same
        // moment of the battle however long the pauses lasted.
        Queue<(float Time, string Card, int Line, Vector2 Place)> moves = [];
        using (var visit = new Visit(seed: Seed))
        {
            visit.OpenHub(state =>
            {
                state.ActivitiesState.Storyline.BattleCount = 1;
                state.ActivitiesState.Storyline.SetLocationState(0, 1);
            });
            var world = CardTable.World;
            _ = new BattleLog(world, seen.Add);
            world.Filter([typeof(SpawnPlayerUnit), typeof(PlayerTag)]).Entered += request =>
            {
                var (card, line, place, _) = request.Get<SpawnPlayerUnit>();
                moves.Enqueue((Time(world), card.Id, line, place!.Value));
            };
            visit.EnterBattle();
            // Runs beside the fight and is not awaited, since its loop has no end of its own.
            PauseNowAndThen().Forget();
            Assert.Equal(BattleResult.Win, BattleTour.Fight(visit));
            Assert.Empty(visit.Stage.Errors);
        }

        // Nobody plays here, so the recorded moves are the player's only placements and the seed
        // settles the rest.
        using var trial = new BattleTrial(new() { Seed = Seed, Player = PlayerKind.Nobody });
        _ = new BattleLog(trial.World, unseen.Add);
        var placement = new CardPlacement(trial.World);
        while (moves.TryDequeue(out var move))
        {
            // The result is checked too, because after an early end the clock might not reach the
            // time of the move and the loop would go on forever.
            while (Time(trial.World) < move.Time && trial.Result == BattleResult.None)
                Loop.Frame();
            placement.Place(trial.State.PlayerArmy!.Units[move.Card], move.Line, move.Place);
        }
        trial.Run();

        Assert.Equal(unseen, seen);

        static async Task PauseNowAndThen()
        {
            while (true)
            {
                // Waits on real time, as a held pause sets the time scale to 0. The hold is
                // released at the end of each turn of the loop.
                await Wait.Seconds(1.3f, Loop.Real);
                using var pause = Visit.Get<BattleManager>().HoldPause("a test");
                await Wait.Seconds(.1f, Loop.Real);
            }
        }

        static float Time(World world) =>
            world.Having<BattleTimer>().Select(clock => clock.Get<BattleTimer>().ElapsedTime).FirstOrDefault();
    }

    [Fact]
    public void A_battle_that_cannot_begin_costs_nothing_and_may_be_tried_again_or_left()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.PlayerState.ArenaPoints = 600);
        // The right side is evaluated first, so card keeps the real key while the slot gets one
        // that belongs to no hero.
        var (stage, slot) = (visit.Stage, visit.State.SlotsState.HeroesSlots[0]);
        (var card, slot.Key) = (slot.Key, "nobody");

        // The first failure is left with cancel, the second is answered with ok once the slot has
        // its card back. Each failed try reports one error, which makes the two expected below.
        Click("startBattleButton");
        Click("attackButton");
        Click("cancelButton");
        Click("startBattleButton");
        Click("attackButton");
        Assert.False(visit.State.ActivitiesState.Storyline.IsBattleGoing);
        slot.Key = card;
        Click("okButton");

        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Equal((600, 2), (Visit.Get<ArenaManager>().GetPlayerPoints(), stage.Errors.Count()));

        void Click(string button)
        {
            stage.Click(button);
            stage.Run(4);
        }
    }

    /// <summary>Also with a closed place in the deck, as one of a newer version may have left.</summary>
    [Fact]
    public void A_battle_begins_when_its_curtain_has_gone()
    {
        using var visit = new Visit();
        visit.OpenHub(state => state.SlotsState.CreateSlot(9));

        visit.EnterBattle();

        var clock = CardTable.World.Having<BattleTimer>().First();
        // A clock that had run behind the curtain would already be past .2 seconds.
        Assert.InRange(clock.Get<BattleTimer>().ElapsedTime, 0, .2f);
    }

    [Fact]
    public void Time_runs_at_the_chosen_speed_when_nobody_holds_a_pause()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.EnterBattle();
        var battle = Visit.Get<BattleManager>();

        var (first, second) = (battle.HoldPause("a test"), battle.HoldPause("a test"));
        battle.SetBattleSpeed(1);
        first.Dispose();
        // Disposing one hold twice must release it only once, or the second hold would lose its
        // pause.
        first.Dispose();
        Assert.Equal(0, Loop.TimeScale);
        second.Dispose();
        // The speed chosen during the pause takes effect with the last release; index 1 means
        // double speed.
        Assert.Equal(2, Loop.TimeScale);
    }
}
