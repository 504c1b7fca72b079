/*
 * Wraps a BattleTrial as a field where nothing happens but what a test starts. The constructor
 * removes the enemy's spawn cycles, listens for health changes and runs 0.1 s; then a test adds
 * units with Play or Dummy, lets time pass with Run and reads Blows and Errors. Run renews the
 * battle's timer before each frame, which keeps the battle from ending by time. Clear empties the
 * field and Blows, so one battle can serve several rounds.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>A real battle without opponent, player or end, into which a test brings whom it needs.</summary>
sealed class QuietBattle : IDisposable
{
    public const int Lane = 1;

    readonly BattleTrial trial;
    readonly DataSet data;

    /// <param name="before">What happens before the castles stand.</param>
    public QuietBattle(TrialSetup? setup = null, Action? before = null)
    {
        // Nobody replaces the player even in a setup that the caller passes.
        trial = new((setup ?? new()) with { Player = PlayerKind.Nobody });
        data = new("config", "blueprints");
        Log.Written += line => Errors.AddRange(line.Level == LogLevel.Error ? [line.ToString()] : []);
        // The list is taken before anything is destroyed, so the loop does not walk a set that it
        // is changing.
        foreach (var opponent in World.Having<SpawnEnemyCycle>().ToList())
            opponent.Destroy();
        // Blows are noted when HealthChanged leaves a unit, so a blow shows up only after frames
        // have run.
        World.Filter([typeof(HealthChanged)]).Left += Note;
        before?.Invoke();
        Run(0.1f);
    }

    public World World => trial.World;
    public BattleState State => trial.State;
    public List<string> Errors { get; } = [];
    public List<(Entity From, Entity To, float Damage)> Blows { get; } = [];
    public Entity Castle => World.Having<MainPlayerCastleTag>().First(c => c.Get<AssignedLine>().Value == Lane);

    /// <summary>Out of both castles' reach.</summary>
    public Vector2 Middle => Point(2);

    public Vector2 Point(int number) => DI.Need<LocationsController>().Lines[Lane].BuildingPoints[number].World;

    /// <param name="name">An id, or a path such as "units/guard".</param>
    public UnitInfo Card(string name, bool isPlayer) => State.CreateUnit(data.Get<UnitBlueprintData>(name)!, isPlayer);

    /// <summary>The way of both sides' cards; answers the first of the units.</summary>
    public Entity Play(string name, bool isPlayer, Vector2 place, int level = 0)
    {
        // The units present before the card is played are remembered, so that the newcomer can be
        // told from them. First throws if one frame brings nobody to the lane.
        var (card, others) = (Card(name, isPlayer), World.Having<UnitData>().ToList());
        World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(card, Lane, place, level));
        Loop.Frame();
        return World.Having<UnitData>().Except(others).First(u => u.Get<AssignedLine>().Value == Lane);
    }

    /// <summary>Somebody who only stands there.</summary>
    public Entity Dummy(bool isPlayer, Vector2 place, float health = 1e6f)
    {
        var dummy = World.Spawn(Card("friend", isPlayer), place, Lane);
        Loop.Frame();
        // Set after the first frame, so it replaces whatever health the unit has by then.
        dummy.Set(new Health(health));
        return dummy;
    }

    /// <summary>Leaves the castles alone on the field.</summary>
    public void Clear()
    {
        foreach (var entity in World.Having<Position>().Where(e => !e.Has<CastleTag>() && !e.Has<GroupUnits>()))
            entity.Get<Destroy>();
        Run(0.05f);
        // Cleared after the run, so that blows noted while the field empties are dropped as well.
        Blows.Clear();
    }

    public void Run(float seconds, Func<bool>? until = null)
    {
        // The condition is asked before each frame; if it already holds, no frame runs.
        for (var i = 0; i < seconds / Loop.Step && until?.Invoke() != true; i++)
        {
            World.Having<BattleTimer>().First().Set(new BattleTimer());
            Loop.Frame();
        }
    }

    public void Dispose() => trial.Dispose();

    void Note(Entity unit)
    {
        // Damage is kept as a positive number: a Delta of -10 becomes 10. Healing is left out.
        foreach (var change in unit.Get<HealthChanged>().All)
            if (change.Delta < 0)
                Blows.Add((change.Other, unit, -change.Delta));
    }
}
