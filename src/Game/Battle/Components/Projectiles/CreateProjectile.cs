using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Fires at each of the selected targets.</summary>
public sealed class CreateProjectileAction : ActionComponent<CreateProjectileTask>
{
    public ProjectileBlueprintData Projectile { get; init; } = null!;

    protected override CreateProjectileTask CreateTask(OverridesContainer? overrides) =>
        new(new(Projectile, overrides));
}

public sealed class CreateProjectileTask(ProjectileBlueprint projectile) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        foreach (var target in skill.Get<SelectedTargets>())
            CreateProjectile(invoker, target, skill, world);
        FireBonusShots(invoker, skill, world);
        return true;
    }

    void FireBonusShots(Entity invoker, Entity skill, World world)
    {
        var targets = skill.Get<Targets>().GetTargets(invoker.Has<BonusMultiShot>() ? 2 : 1);
        if (
            invoker.Try<BonusMultiShot>(out var multi)
            && targets is [_, { Exists: true } second]
            && PositionUtils.InRange(invoker.Get<Position>(), second.Get<Position>(), skill.Get<Range>())
            && multi.Chance.Check
        )
            CreateProjectile(invoker, second, skill, world);
        if (invoker.Try<BonusDoubleAttack>(out var attack) && targets is [var first, ..] && attack.Chance.Check)
            DelayShot(invoker, first, skill, world, attack.Delay).Forget();
    }

    async Task DelayShot(Entity invoker, Entity target, Entity skill, World world, float delay)
    {
        await Wait.Seconds(delay);
        if (invoker.Exists && target.Exists && skill.Exists)
            CreateProjectile(invoker, target, skill, world);
    }

    void CreateProjectile(Entity invoker, Entity target, Entity skill, World world)
    {
        var shooter = invoker.GetRootInvoker();
        if (
            shooter.Try<Rebound>(out var rebound)
            && rebound.Task != null
            && !shooter.Has<CreateRebound>()
            && rebound.Chance.Check
        )
        {
            shooter.Set(new CreateRebound(target, []));
            return;
        }
        var shot = world.CreateEntity(EntityType.Battle);
        if (invoker.Has<ProjectileTag>())
            invoker.Get<RelatedProjectiles>().Add(shot);
        shot.TakeStrength(invoker, skill);
        shot.TryCopy<Power>(shooter);
        if (shooter.Try<ActiveEffects>(out var effects))
            effects.MarkAsUsed<Power>();
        shot.TryCopy<DOTPower>(shooter);
        shot.TryCopy<AssignedLine>(shooter);
        shot.Set(skill.Get<Invoker>());
        shot.Set<Position>(GetSpawnPosition(invoker, skill));
        projectile.SetupEntity(shot, world);
        shot.Set(skill.Get<MovementSpeed>());
        shot.Set(new FiredAt(target));
        foreach (var hit in shot.Get<Skills>())
            hit.Get<Targets>().SetTargets([target]);
    }

    static Vector2 GetSpawnPosition(Entity invoker, Entity skill) =>
        skill.Try<ProjectileSpawnPosition>(out var place) ? place.From(invoker)
        : invoker.Try<AniEventInfo>(out var moment) && moment.Point is { } point ? point
        : invoker.Get<Position>();
}

/// <summary>On a shot: whom it flies at, whomever its own skill finds on the way.</summary>
public readonly record struct FiredAt(Entity Target);

/// <summary>Now and then a shot at another target as well.</summary>
public readonly record struct BonusMultiShot(Chance Chance);

/// <summary>Now and then a second shot, so many seconds later.</summary>
public readonly record struct BonusDoubleAttack(float Delay, Chance Chance);

/// <summary>Where the projectiles that a skill makes in this frame begin.</summary>
/// <param name="FallAngle">Degrees from above towards the owner's own castle.</param>
public readonly record struct ProjectileSpawnPosition(float FallAngle, Vector2 Offset)
{
    public Vector2 From(Entity invoker)
    {
        var heading = BallisticUtils.Heading(FallAngle);
        var (sin, cos) = (heading.Y, heading.X);
        var way = invoker.Has<UnitController>()
            ? new Vector2(invoker.Has<AITag>() ? sin : -sin, cos) + Offset
            : new Vector2(sin, cos) * Offset;
        return invoker.Get<Position>() + way;
    }
}

/// <summary>Says where the next projectiles of the skill begin.</summary>
public sealed class CreateProjectileSpawnPositionAction : ActionComponent<CreateProjectileSpawnPositionTask>
{
    public float FallAngle { get; init; }
    public Vector2 Offset { get; init; }

    protected override CreateProjectileSpawnPositionTask CreateTask(OverridesContainer? overrides) =>
        new(new(overrides.GetValue(this, FallAngle), overrides.GetValue(this, Offset)));
}

public sealed class CreateProjectileSpawnPositionTask(ProjectileSpawnPosition place) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        skill.Set(place);
        return true;
    }
}

static class ProjectileExtensions
{
    /// <summary>Gives a shot what does not depend on who stands behind it: side, sharpness and the kind of damage.</summary>
    public static void TakeStrength(this Entity shot, Entity invoker, Entity skill)
    {
        shot.Set(new ParentSkill(skill));
        shot.TryCopy<ArmorPenetration>(invoker);
        shot.TryCopy<CriticalChance>(invoker);
        shot.TryCopy<CriticalMultiplier>(invoker);
        shot.Set(skill.Get<DamageTypeInfo>());
        shot.ReplaceSquadTag(invoker);
    }

    public static void TryCopy<T>(this Entity to, Entity from)
        where T : struct
    {
        if (from.Try<T>(out var component))
            to.Set(component);
    }
}
