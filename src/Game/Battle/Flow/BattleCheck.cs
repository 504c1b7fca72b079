using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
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
        var (battle, lanes) = (state.BattleInfo.Needed(), locations.Lines.Select(l => l.BuildingPoints.Count).ToList());
        var needs = new BattleNeeds(
            DI.Need<IConfigsProvider>().GetConfig<BlueprintsConfig>().Needed(),
            DI.Need<UpgradeHeroesConfig>(),
            (fine, file, _, fault) => Need(fine, BalanceFile.PathOf(file), fault)
        );
        needs.CheckAct(battle.Location.Data, lanes);
        needs.CheckWave(battle.Location.Data, battle.WaveData, lanes);
        needs.CheckDeck(state.EnemyDeck);
        Need(state.PlayerArmy.Needed().DeckOfUnits.Count > 0, "", "the player's deck has no cards");

        var steps = battle.WaveData.Steps.Select(s => state.CreateStepUnit(s.Type));
        using var rehearsal = new World();
        var seen = new HashSet<UnitBlueprintData>();
        foreach (var unit in state.EnemyArmy.Needed().Units.Values.Concat(state.PlayerArmy.Units.Values).Concat(steps))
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
