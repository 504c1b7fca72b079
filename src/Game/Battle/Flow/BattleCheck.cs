using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Refuses a battle whose authored data would leave it without an end: somebody who cannot fight, or cards that nobody
/// has.
/// </summary>
static class BattleCheck
{
    public static void Run(BattleState state, LocationsController locations)
    {
        var location = state.BattleInfo!.Location.Data;
        if (locations.Lines.Count < location.LinesCount)
            throw new ContentException(
                $"{LocationsController.Folder}{location.ViewId}.xml",
                0,
                $"{locations.Lines.Count} lanes are there, but {location.ViewId} has {location.LinesCount}"
            );
        foreach (var obstacle in state.Obstacles)
            if (
                obstacle.AssignedLine >= locations.Lines.Count
                || obstacle.AssignedPoint >= locations.Lines[obstacle.AssignedLine].BuildingPoints.Count
            )
                throw new ContentException(
                    BalanceFile.PathOf(TrzaFilenames.WaveConfig),
                    0,
                    $"{location.ViewId} has no point {obstacle.AssignedPoint} on lane {obstacle.AssignedLine} for its {obstacle.Type}"
                );
        Check(state.EnemyArmy!, BalanceFile.PathOf(TrzaFilenames.DeckEnemiesConfig), $"the deck {state.EnemyDeck.Id} has no cards");
        Check(state.PlayerArmy!, "", "the player's deck has no cards");
        foreach (var step in state.BattleInfo.WaveData.Steps)
            Check(state.CreateStepUnit(step.Type));
    }

    static void Check(ArmyInfo army, string file, string empty)
    {
        if (army.DeckOfUnits.Count == 0)
            throw new ContentException(file, 0, empty);
        foreach (var unit in army.Units.Values)
            Check(unit);
    }

    static void Check(UnitInfo unit)
    {
        var data = unit.Data!.Data;
        var fault =
            data.Skills is not [not null, ..] ? "has no base skill"
            : data.MainClass == ClassType.Skill ? null
            : data.GetComponent<HealthComponent>() == null ? "has no health"
            : data.GetComponent<SkeletonAssetComponent>() == null ? "has no look"
            : null;
        if (fault != null)
            throw DI.Get<IConfigsProvider>("core")!.Fault(data, $"{data.Id} {fault}");
    }
}
