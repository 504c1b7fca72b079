using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Refuses a battle whose authored data would leave it without an end: somebody who cannot fight, a deck without cards,
/// a lane that is not there.
/// </summary>
static class BattleCheck
{
    public static void Run(BattleState state, LocationsController locations)
    {
        var (location, lines) = (state.BattleInfo!.Location.Data, locations.Lines);
        Need(
            lines.Count == location.LinesCount,
            $"{LocationsController.Folder}{location.ViewId}.xml",
            $"{location.ViewId} has {lines.Count} lanes with castles in place of {location.LinesCount}"
        );
        foreach (var (type, line, point) in state.Obstacles.Select(o => (o.Type, o.AssignedLine, o.AssignedPoint)))
            Need(
                line < lines.Count && point < lines[line].BuildingPoints.Count,
                BalanceFile.PathOf(TrzaFilenames.WaveConfig),
                $"{location.ViewId} has no point {point} on lane {line} for its {type}"
            );
        Need(
            state.EnemyArmy!.DeckOfUnits.Count > 0,
            BalanceFile.PathOf(TrzaFilenames.DeckEnemiesConfig),
            $"the deck {state.EnemyDeck.Id} has no cards"
        );
        Need(state.PlayerArmy!.DeckOfUnits.Count > 0, "", "the player's deck has no cards");

        var looks = DI.Get<BattlePreloadManager>("core")!.Skeletons;
        foreach (
            var unit in state
                .EnemyArmy.Units.Values.Concat(state.PlayerArmy.Units.Values)
                .Concat(state.BattleInfo.WaveData.Steps.Select(s => state.CreateStepUnit(s.Type)))
        )
            if (UnitCheck.FindFault(unit.Data!.Data, unit.SkeletonData, looks.GetSkeletonViewInfo) is { } fault)
                throw DI.Get<IConfigsProvider>("core")!.Fault(unit.Data.Data, fault);
    }

    static void Need(bool fine, string file, string fault)
    {
        if (!fine)
            throw new ContentException(file, 0, fault);
    }
}
