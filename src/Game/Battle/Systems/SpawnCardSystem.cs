using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Makes the units of each card that either side plays, and of each that the wave brings. What the wave says of units, and
/// the card's level, comes with them.
/// </summary>
sealed class SpawnCardSystem : ISystem
{
    [With(typeof(SpawnPlayerUnit)), Without(typeof(PlayerTag))]
    readonly Filter enemysCards = null!;

    [With(typeof(SpawnPlayerUnit), typeof(PlayerTag))]
    readonly Filter playersCards = null!;
    readonly World world = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();

    public void Run()
    {
        foreach (var card in enemysCards)
            Spawn(card);
        foreach (var card in playersCards)
            Spawn(card);
    }

    void Spawn(Entity request)
    {
        var (info, line, place, level) = request.Get<SpawnPlayerUnit>();
        request.Destroy();
        foreach (var (lane, position) in Places(info, line, place, level))
            world.SpawnCard(info, position, lane, state.Value.BattleInfo, level);
    }

    /// <summary>What acts on the whole field comes down on each lane.</summary>
    IEnumerable<(int Line, Vector2 Position)> Places(UnitInfo info, int line, Vector2? place, int level)
    {
        if (info.Aim == SpellAim.Field)
            return Enumerable.Range(0, locations.Value.Lines.Count).Select(l => (l, Start(info, l))).ToList();
        var at = place ?? Start(info, line);
        return level != 0 ? [(line, at)] : Formation(info.Data.Needed().Count).Select(p => (line, at + p));
    }

    Vector2 Start(UnitInfo info, int line) =>
        info.IsPlayer
            ? locations.Value.GetSpawnPositionPlayerUnit(line)
            : locations.Value.GetSpawnPositionEnemyUnit(line);

    static Vector2[] Formation(int count) =>
        count switch
        {
            5 => [new(1, 0), new(0, 0.4f), new(0, -0.4f), new(1, 0.4f), new(1, -0.4f)],
            4 => [new(0, 0.4f), new(0, -0.4f), new(1, 0.4f), new(1, -0.4f)],
            3 => [new(1, 0), new(0, 0.4f), new(0, -0.4f)],
            2 => [new(0.5f, 0), new(-0.5f, 0)],
            _ => [default],
        };
}
