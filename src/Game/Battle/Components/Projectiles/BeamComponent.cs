using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>On a beam: whom it strikes.</summary>
public readonly record struct BeamComponent(Entity Target);

/// <summary>Asks for a beam from this entity to another.</summary>
/// <param name="LastTargets">Whom the chain has struck already; all its beams share the list.</param>
public readonly record struct CreateRebound(Entity Target, List<Entity> LastTargets);

/// <summary>
/// From now on shots of the invoker may become beams that leap on from one to the next, as its <see cref="Rebound"/>
/// says: one leap a frame, each weaker.
/// </summary>
public sealed class CreateBeamAction : ActionComponent<CreateBeamTask>
{
    /// <summary>The beam. Its own skill strikes; what goes on that blow has leapt on by then.</summary>
    public ProjectileBlueprintData Projectile { get; init; } = null!;

    /// <summary>Run once for each beam, for what is seen and heard of it.</summary>
    public IReadOnlyList<ActionComponent> Actions { get; init; } = [];

    protected override CreateBeamTask CreateTask(OverridesContainer? overrides) =>
        new(new(Projectile, overrides), new(Actions, overrides));
}

public sealed class CreateBeamTask(ProjectileBlueprint projectile, ActionTasksContainer actions) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        invoker.Get<Rebound>().Init(this, skill);
        return true;
    }

    /// <param name="from">The shooter, or the beam before.</param>
    public void CreateBeam(Entity from, in CreateRebound request, Rebound rebound, World world)
    {
        var (target, lastTargets) = request;
        var owner = rebound.Skill.Get<Invoker>().Entity;
        var baseSkill = owner.Get<Skills>().BaseSkill;
        var leaps = rebound.OriginCount - rebound.Count;
        var beam = world.CreateEntity(EntityType.Battle);
        beam.TakeStrength(from, baseSkill);
        beam.Set(new Power(from.Get<Power>() * (float)Math.Pow(rebound.DamageFactor, Math.Max(leaps, 0))));
        beam.Set(new Invoker(owner));
        beam.Set<Position>(GetStart(from));
        beam.Set(new BeamComponent(target));
        projectile.SetupEntity(beam, world);
        beam.Set(rebound.Skill.Get<MovementSpeed>());
        foreach (var hit in beam.Get<Skills>())
            hit.Get<Targets>().SetTargets([target]);
        foreach (var action in actions)
            action.Execute(beam, beam.Get<Skills>().BaseSkill, world);
        rebound.ApplyEffect(rebound.Count - 1);
        beam.Set(rebound);
        lastTargets.Add(target);
        if (rebound.Count > 0 && FindNext(baseSkill, lastTargets, target, rebound.Range) is { Exists: true } next)
            beam.Set(new CreateRebound(next, lastTargets));
    }

    static Vector2 GetStart(Entity from) =>
        from.Try<BeamComponent>(out var beam) && beam.Target.Try<Position>(out var place) ? place
        : from.Try<SkeletonPointsData>(out var points) ? points.GetPosition(PointKeys.Arm)
        : from.Get<Position>();

    /// <summary>The best target of the skill that is near enough and was not struck yet.</summary>
    static Entity FindNext(Entity skill, List<Entity> lastTargets, Entity from, float range)
    {
        foreach (var target in skill.Get<Targets>().All)
            if (
                target.Exists
                && !lastTargets.Contains(target)
                && PositionUtils.QuadDistanceBetweenTwoPoints(target, from) <= range * range
            )
                return target;
        return default;
    }
}

/// <summary>Lets the skill of a beam know how far its target is.</summary>
public sealed class BeamAction : ActionComponent<BeamTask>
{
    protected override BeamTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class BeamTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Has<ProjectileMoveTag>() && skill.Get<Targets>().GetTarget() is { Exists: true } target)
        {
            skill.PublishMove(invoker, target, target.Get<Position>());
            invoker.Tag<ProjectileMoveTag>();
        }
        return false;
    }
}
