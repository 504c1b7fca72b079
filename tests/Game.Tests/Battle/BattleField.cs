/*
 * Sets up a game context, the clock and the battle systems by hand and hangs them on the frame
 * loop, so that a test can move a battle on by a chosen number of frames. Run calls the loop, the
 * loop calls Tick, and Tick moves time, systems and puppets in that order. Units from Spawn share
 * the world of the systems and get a puppet each; New gives a bare battle entity without one.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Blueprints;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Tests.Battle;

/// <summary>A running battle without a window, driven frame by frame.</summary>
class BattleField : IDisposable
{
    readonly Context game;
    readonly List<Puppet> puppets = [];

    public BattleField(Setup? setup = null)
    {
        game = new(setup);
        DInjector.CreateCompositionRoot("core");
        var appEvents = new AppEvents();
        Time = new(new ChronometerFeature(new(), appEvents), appEvents, TimeState);
        Systems = new(new Dictionary<Type, object> { [typeof(ITimeManager)] = Time });
        Systems.SetBattleSystemsState(true);
        Engine.Grid.Current = new(new(-20, -10, 40, 20));
        // From here on Tick comes with the update step of the loop, so Run has nothing else to
        // call.
        Loop.At(FrameStep.Update, Tick);
    }

    public TimeState TimeState { get; } = new();
    public TimeManager Time { get; }
    public GameSystems Systems { get; }
    public World World => Systems.World;

    public void Run(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame();
    }

    /// <summary>A unit with a view, at once.</summary>
    public Entity Spawn(UnitBlueprintData blueprint, bool isPlayer, Vector2 position)
    {
        var unit = New();
        unit.Set<Position>(position);
        new UnitInfo(blueprint.Id, blueprint, null, isPlayer).SetupEntity(unit, World);
        // Made last, when the unit has its place and its components. Tick enumerates this list, so
        // a Spawn from within a puppet's update would make that loop throw.
        puppets.Add(new(unit));
        return unit;
    }

    public Entity New() => World.CreateEntity(EntityType.Battle);

    public void Dispose()
    {
        // The systems go first, while the context they were built in still stands.
        Systems.Dispose();
        game.Dispose();
    }

    void Tick()
    {
        // Time goes first so that the systems work with this frame's time, and the puppets come
        // last so that they follow what the systems have just changed.
        Time.Tick(Loop.Scaled.Delta);
        Systems.Tick();
        foreach (var puppet in puppets)
            puppet.Update();
    }
}
