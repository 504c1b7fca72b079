namespace Vendral.Game.Battle.Components;

/// <summary>The entity loses health once a second. Of several causes the newest counts; the others go on after it.</summary>
public struct DamageOverTime
{
    List<(Entity Source, DOTPower Power)>? powers;
    Entity timer;

    /// <summary>What a tick takes at the least and for good, whatever burns besides.</summary>
    public DOTPower Lasting { get; set; }

    /// <summary>What each tick takes.</summary>
    public readonly DOTPower Power =>
        powers is [.., var (_, newest)] && newest.Value > Lasting.Value ? newest : Lasting;

    /// <param name="source">What ends it.</param>
    public void SetPower(Entity source, DOTPower power)
    {
        RemovePower(source);
        (powers ??= []).Add((source, power));
    }

    /// <summary>False when nothing is left.</summary>
    public readonly bool RemovePower(Entity source)
    {
        powers?.RemoveAll(p => p.Source == source);
        return powers is { Count: > 0 } || Lasting.Value > 0;
    }

    /// <summary>Counts to the next tick; a new one has run out.</summary>
    public ref Timer GetTimer(Entity entity)
    {
        entity.CreateTimer(ref timer, EntityType.Battle, 1, 0, true);
        return ref timer.Get<Timer>();
    }
}

/// <summary>Burns with the invoker's <see cref="DOTPower"/>.</summary>
public sealed class DamageOverTimeEffectComponent : EffectComponent<DamageOverTimeEffectTask>
{
    protected override DamageOverTimeEffectTask CreateTask(Blueprints.OverridesContainer? overrides) => new();
}

public sealed class DamageOverTimeEffectTask : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        target.Get<DamageOverTime>().SetPower(effectEntity, invoker.Get<DOTPower>());
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Has<DamageOverTime>() && !target.Get<DamageOverTime>().RemovePower(effectEntity))
            target.Remove<DamageOverTime>();
    }
}
