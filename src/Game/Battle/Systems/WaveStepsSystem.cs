/*
 * Turns the steps of the current wave into requests for units. Each run makes those that are due,
 * then adds the frame's time, and moves the battle on when the step's duration is over. The count
 * and the clock belong to one pair of cycle and step and start anew when either changes.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Brings the enemies of the wave, step by step. They cost the opponent nothing and are the figures of the location,
/// whatever his deck holds.
/// </summary>
sealed class WaveStepsSystem : ISystem
{
    [With(typeof(SpawnEnemyCycle))]
    readonly Filter cycles = null!;
    readonly ITimeManager time = null!;
    readonly World world = null!;
    readonly LazyInject<BattleState> state = new();
    (Entity Cycle, int Index) current;
    float elapsed;
    int spawned;

    public void Run()
    {
        if (cycles.Count == 0 || state.OrNull?.BattleInfo is not { } battle)
            return;
        if (!battle.CheckCurrentStep())
            return;
        // The cycle is compared too, as a new one may begin at the same step number.
        if (current != (cycles.First, battle.CurrentStep))
            (current, elapsed, spawned) = ((cycles.First, battle.CurrentStep), 0, 0);
        var step = battle.WaveData.Steps[battle.CurrentStep];
        // With a count of 3 and a delay of 2 they are due at 0, 2 and 4 s. After a long frame
        // several come at once. The duration must leave room for the last, since the next step
        // drops those still to come.
        for (; spawned < step.Count && elapsed >= spawned * step.SpawnDelay; spawned++)
            Spawn(step);
        elapsed += time.ScaledDeltaTime;
        if (elapsed >= step.Duration)
            battle.NextStep();
    }

    void Spawn(StepData step)
    {
        var unit = state.Value.CreateStepUnit(step.Type);
        // The deck must hold a card, as Max fails on an empty list.
        var level = state.Value.EnemyDeck.Cards.Max(c => c.Level);
        world
            .CreateEntity(EntityType.Battle)
            .Set(new SpawnPlayerUnit(unit, ChooseLine(step.LineProbability), null, level));
    }

    /// <summary>By weight; without weights all lanes are alike.</summary>
    int ChooseLine(List<float> weights)
    {
        var sum = weights.Sum();
        if (sum <= 0)
            return BattleRandom.Rng.Range(0, state.Value.BattleInfo.Needed().Location.Data.LinesCount);
        var draw = BattleRandom.Rng.Value * sum;
        var line = 0;
        // With weights 1 and 3, a draw of 0.5 falls below zero at once and gives lane 0, while 2
        // leaves 1 and gives lane 1. The bound keeps rounding from leading past the last lane.
        while (line < weights.Count - 1 && (draw -= weights[line]) >= 0)
            line++;
        return line;
    }
}
