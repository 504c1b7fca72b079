using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Refuses a battle whose authored data would leave it without an end: somebody who cannot fight, a deck without cards,
/// a lane that is not there.
/// </summary>
static class BattleCheck
{
    public static void Run(BattleState state, LocationsController locations)
    {
        var (location, lines) = (state.BattleInfo.Needed().Location.Data, locations.Lines);
        Need(
            lines.Count == location.LinesCount,
            $"{LocationsViewConfig.Get(location.ViewId).Asset}.xml",
            $"{location.ViewId} has {lines.Count} lanes with castles in place of {location.LinesCount}"
        );
        foreach (var (type, line, point) in state.Obstacles.Select(o => (o.Type, o.AssignedLine, o.AssignedPoint)))
            Need(
                line < lines.Count && point < lines[line].BuildingPoints.Count,
                BalanceFile.PathOf(TrzaFilenames.WaveConfig),
                $"{location.ViewId} has no point {point} on lane {line} for its {type}"
            );
        Need(
            state.EnemyArmy.Needed().DeckOfUnits.Count > 0,
            BalanceFile.PathOf(TrzaFilenames.DeckEnemiesConfig),
            $"the deck {state.EnemyDeck.Id} has no cards"
        );
        Need(state.PlayerArmy.Needed().DeckOfUnits.Count > 0, "", "the player's deck has no cards");

        var heroes = DI.Need<HeroesManager>();
        var steps = state.BattleInfo.WaveData.Steps.Select(s => state.CreateStepUnit(s.Type)).ToList();
        var cards = state.EnemyDeck.Cards.Where(c => c.CardId != "").Select(c => (Id: c.CardId, c.Level)).ToList();
        foreach (var (id, level) in cards.Concat(steps.Select(s => (s.Id, cards.Max(c => c.Level)))))
            Need(
                heroes.GetStats(id, level).Count > 0,
                BalanceFile.PathOf(TrzaFilenames.UpgradeHeroesConfig),
                $"{id} has no level {level}, which the deck {state.EnemyDeck.Id} asks for"
            );

        using var rehearsal = new World();
        var seen = new HashSet<UnitBlueprintData>();
        foreach (var unit in state.EnemyArmy.Units.Values.Concat(state.PlayerArmy.Units.Values).Concat(steps))
            Check(unit.Data.Needed().Data, unit.SkeletonData, rehearsal, seen);
    }

    /// <summary>The unit, and all whom it may summon.</summary>
    static void Check(UnitBlueprintData unit, SkeletonViewData? look, World rehearsal, HashSet<UnitBlueprintData> seen)
    {
        var looks = DI.Need<BattlePreloadManager>().Skeletons;
        if ((UnitCheck.FindFault(unit, look, looks.GetSkeletonViewInfo) ?? Rehearse(unit, rehearsal)) is { } fault)
            throw DI.Need<IConfigsProvider>().Fault(unit, fault);
        foreach (var summon in unit.GetSummons().Where(seen.Add))
            Check(summon, null, rehearsal, seen);
    }

    /// <summary>Makes the unit where nobody sees it. Returns what goes wrong then, or null.</summary>
    static string? Rehearse(UnitBlueprintData unit, World world)
    {
        try
        {
            new UnitInfo(unit.Id, unit).SetupEntity(world.New(), world);
            return null;
        }
        catch (Exception e) when (e is InvalidOperationException or InvalidCastException or ArgumentException)
        {
            return $"{unit.Id} cannot come on: {e.Message}";
        }
    }

    static void Need(bool fine, string file, string fault)
    {
        if (!fine)
            throw new ContentException(file, 0, fault);
    }
}
