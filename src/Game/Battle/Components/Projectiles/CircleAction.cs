using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum CircleMovingType
{
    /// <summary>Clockwise.</summary>
    Left = -1,
    Right = 1,
}

public sealed class CircleMovingTypeOverrideData : OverrideData<CircleMovingType>;

/// <summary>On a projectile that circles round the player's castle.</summary>
/// <param name="UsePositionCastle">It strikes as hard as the castle, not as its owner.</param>
public record struct CircleMoveComponent(CircleMovingType MovingType, bool UsePositionCastle)
{
    /// <summary>Its place on the circle, in degrees.</summary>
    public float Angle { get; set; }
}

/// <summary>On a projectile that a skill keeps in the air, and that waits there for targets.</summary>
public readonly record struct SkillProjectile(Entity Skill);

/// <summary>Circles round the player's castle, and says whether somebody is in reach.</summary>
public sealed class CircleAction : ActionComponent<CircleTask>
{
    public CircleMovingType MovingType { get; init; } = CircleMovingType.Right;
    public bool UsePositionCastle { get; init; }

    protected override CircleTask CreateTask(OverridesContainer? overrides) =>
        new(new(overrides.GetValue(this, MovingType), overrides.GetValue(this, UsePositionCastle)));
}

public sealed class CircleTask(CircleMoveComponent circle) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Has<ProjectileMoveTag>())
        {
            invoker.Set(circle);
            invoker.Tag<ProjectileMoveTag>();
        }
        if (skill.Get<Targets>().GetTarget() is { Exists: true } target)
            skill.PublishMove(invoker, target, target.Get<Position>());
        return false;
    }
}

/// <summary>Keeps projectiles in the air round the owner, as many as upgrades say. One that is lost is not replaced.</summary>
public sealed class CreateCircleProjectileAction : UpgradableAction<CreateCircleProjectileTask>
{
    public ProjectileBlueprintData Projectile { get; init; } = null!;

    protected override CreateCircleProjectileTask CreateTask(OverridesContainer? overrides) =>
        new(new(Projectile, overrides));
}

public sealed class CreateCircleProjectileTask(ProjectileBlueprint projectile) : UpgradableTask(1)
{
    int created;

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        for (; created < Count; created++)
            CreateProjectile(invoker, skill, world);
        return true;
    }

    protected override void OnUpgraded(int before, Entity invoker, Entity skill) =>
        Execute(invoker, skill, skill.World);

    void CreateProjectile(Entity invoker, Entity skill, World world)
    {
        var shooter = invoker.GetRootInvoker();
        var shot = world.CreateEntity(EntityType.Battle);
        shot.TakeStrength(invoker, skill);
        shot.TryCopy<Percent>(skill);
        shot.TryCopy<Power>(shooter);
        shot.Set(new Invoker(shooter));
        shot.Set(new SkillProjectile(skill));
        shot.Set<Position>(shooter.Get<Position>());
        projectile.SetupEntity(shot, world);
    }
}
