/*
 * Keeps a battle at a fixed load for benchmarks. The constructor builds both sides' variant of
 * each kind, sets up three filters and destroys the opponent's spawn cycle, so that newcomers are
 * ordered here. Refill then has to run before each pass: it orders replacements for the missing
 * units, heals the castles and sets the clock back.
 */
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;

namespace Vendral.Benchmarks;

/// <summary>Keeps so many units in a battle that never ends, in the opponent's place.</summary>
sealed class Crowd
{
    public static readonly string[] Brawlers = ["tusker", "snatchers", "thud", "blade", "count", "rattlers"];
    public static readonly string[] Fighters = [.. Brawlers, "crook", "hag", "wraith", "dune"];
    public static readonly string[] Mixed = [.. Fighters, "dawn", "drummer"];

    readonly World world;
    readonly int size;
    readonly UnitInfo[] kinds;
    readonly Filter living;
    readonly Filter castles;
    readonly Filter clocks;
    int entered;

    public Crowd(World world, BattleState state, int size, string[] kinds)
    {
        (this.world, this.size) = (world, size);
        this.kinds =
        [
            .. from kind in kinds from isPlayer in (bool[])[true, false] select state.CreateUnit(kind, isPlayer),
        ];
        living = world.Filter([typeof(UnitWaveInfo), typeof(Health)], typeof(DeadTag));
        castles = world.Filter([typeof(CastleTag), typeof(Health)]);
        clocks = world.Filter([typeof(BattleTimer)]);
        foreach (var opponent in world.Having<SpawnEnemyCycle>())
            opponent.Destroy();
    }

    public bool IsImmortal { get; init; }

    /// <summary>Once before each pass of the battle.</summary>
    public void Refill()
    {
        // The count is read once and stepped by hand, because Enter only places an order and no
        // unit stands there yet.
        for (var count = living.Count; count < size; count++)
            Enter();
        Mend(castles);
        if (IsImmortal)
            Mend(living);
        clocks.First.Get<BattleTimer>() = default;
    }

    static void Mend(Filter units)
    {
        foreach (var unit in units)
            unit.Set(new Health(1e6f));
    }

    /// <summary>Sides, lanes and kinds take turns.</summary>
    void Enter()
    {
        // Even places in kinds hold the player's variant, odd ones the opponent's. Six entries set
        // one kind against itself on all three lanes, then the next kind follows: entry 9 gives
        // index 9 / 6 * 2 + 1 = 3 and lane 4 % 3 = 1.
        var (unit, lane) = (kinds[(entered / 6 * 2 + entered % 2) % kinds.Length], entered / 2 % 3);
        entered++;
        world.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(unit, lane, null, 1));
    }
}
