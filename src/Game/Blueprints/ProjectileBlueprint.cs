using Vendral.Game.Battle.Components;

namespace Vendral.Game.Blueprints;

public sealed class ProjectileBlueprintData : EcsBlueprintData
{
    /// <summary>What it does when it hits.</summary>
    public SkillBlueprintData Skill { get; init; } = null!;

    /// <summary>It goes when all hold.</summary>
    public ConditionBlueprintData DestroyConditions { get; init; } = new();
    public MoveBlueprintData? ActionsOnMove { get; init; }
}

public sealed class ProjectileBlueprint : EcsBlueprint<ProjectileBlueprintData>
{
    readonly SkillBlueprint skill;
    readonly MoveBlueprint? actionsOnMove;
    readonly ConditionBlueprint destroyConditions;

    public ProjectileBlueprint(ProjectileBlueprintData data, OverridesContainer? otherOverrides)
        : base(data, otherOverrides)
    {
        skill = new(SkillType.Base, data.Skill, Overrides);
        destroyConditions = new(data.DestroyConditions, Overrides);
        actionsOnMove = data.ActionsOnMove == null ? null : new(data.ActionsOnMove, Overrides);
    }

    public override void SetupEntity(Entity entity, World world)
    {
        entity.Tag<ProjectileTag>();
        base.SetupEntity(entity, world);
        entity.Get<Skills>().Init();
        skill.CreateSkill(entity, world, true, s => HandDown(entity, s));
        entity.Get<Move>().Init(actionsOnMove?.CreateTasksContainer());
        entity.Get<DestroyCondition>().Init(destroyConditions.CreateTasksContainer());
    }

    /// <summary>The hit counts as the projectile's own, whatever the skill says.</summary>
    static void HandDown(Entity projectile, Entity skill)
    {
        skill.Set(projectile.Get<DamageTypeInfo>());
        if (projectile.Try<CriticalChance>(out var chance))
            skill.Set(chance);
        if (projectile.Try<CriticalMultiplier>(out var multiplier))
            skill.Set(multiplier);
    }
}
