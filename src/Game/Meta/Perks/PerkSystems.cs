namespace Vendral.Game.Meta.Perks;

// The rewards of a level run whenever its triggers agree: without triggers in every second frame.

/// <summary>Makes a lab or bonus ready when the triggers of its level agree, and lets them begin anew after the run.</summary>
abstract class PerkTriggerSystem<TContainer, TOpenTag, TLevel, TCreatedTag> : ISystem
    where TContainer : struct, IPerkContainer
    where TLevel : struct, IPerkLevel
    where TCreatedTag : struct
{
    readonly World world = null!;
    Filter activateFilter = null!;
    Filter resetFilter = null!;
    Filter completeFilter = null!;

    public void Init()
    {
        activateFilter = world.Filter(
            [typeof(TContainer), typeof(TOpenTag), typeof(TLevel)],
            typeof(ReadyToActivateTag)
        );
        resetFilter = world.Filter([typeof(TContainer), typeof(ResetTriggersTag)]);
        completeFilter = world.Filter([typeof(TContainer), typeof(ReadyToActivateTag)]);
    }

    public void Run()
    {
        foreach (var entity in activateFilter)
            Activate(entity);
        foreach (var entity in resetFilter)
            ResetTriggers(entity);
        foreach (var entity in completeFilter)
            if (entity.Get<TContainer>().Runner.IsCompleted)
            {
                ResetTriggers(entity);
                entity.Remove<ExecutingTag>();
            }
    }

    static void Activate(Entity entity)
    {
        var (runner, level) = (entity.Get<TContainer>().Runner, entity.Get<TLevel>().CurrentLevel);
        if (level < 0)
            return;
        runner.PreTriggers(level);
        if (!entity.Has<TCreatedTag>())
        {
            runner.CreateActivationTriggers();
            entity.Tag<TCreatedTag>();
        }
        if (runner.StartActivationTriggersProcess())
            entity.Tag<ReadyToActivateTag>();
    }

    static void ResetTriggers(Entity entity)
    {
        var runner = entity.Get<TContainer>().Runner;
        runner.ResetActivationTriggers();
        runner.PreExecute();
        entity.Remove<ReadyToActivateTag>();
    }
}

/// <summary>Begins the run of one that is ready.</summary>
abstract class PerkActivateSystem<TContainer, TLevel, TCancelTag> : ISystem
    where TContainer : struct, IPerkContainer
{
    readonly World world = null!;
    Filter filter = null!;

    public void Init() =>
        filter = world.Filter(
            [typeof(TContainer), typeof(TLevel), typeof(ReadyToActivateTag)],
            typeof(ExecutingTag),
            typeof(TCancelTag)
        );

    public void Run()
    {
        foreach (var entity in filter)
        {
            entity.Get<TContainer>().Runner.PreExecute();
            entity.Tag<ExecutingTag>();
        }
    }
}

abstract class PerkExecutionSystem<TContainer> : ISystem
    where TContainer : struct, IPerkContainer
{
    readonly World world = null!;
    Filter filter = null!;

    public void Init() => filter = world.Filter([typeof(TContainer), typeof(ExecutingTag)], typeof(Destroy));

    public void Run()
    {
        foreach (var entity in filter)
            entity.Get<TContainer>().Runner.StartExecuteActionProcess();
    }
}

/// <summary>Tells the manager of a new level. The news waits on its tag until there is one.</summary>
abstract class PerkEventSystem<TContainer, TEventTag> : ISystem
    where TContainer : struct, IPerkContainer
    where TEventTag : struct
{
    readonly World world = null!;
    Filter filter = null!;

    public void Init() => filter = world.Filter([typeof(TContainer), typeof(TEventTag)]);

    public void Run()
    {
        foreach (var entity in filter)
            if (TrySend(entity.Get<TContainer>().Id))
                entity.Remove<TEventTag>();
    }

    protected abstract bool TrySend(string id);
}
