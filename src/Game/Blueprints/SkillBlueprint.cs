using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;

namespace Vendral.Game.Blueprints;

public enum SkillType
{
    None = -1,
    Base = 0,
    Ultimate = 1,
    Passive = 2,

    /// <summary>Runs beside the others, never in place of them.</summary>
    Hidden = 3,
}

public sealed class SkillBlueprintData : EcsBlueprintData
{
    public TriggerBlueprintData ActivationTriggers { get; init; } = new();
    public ConditionBlueprintData ExecutionConditions { get; init; } = new();
    public ActionBlueprintData ActionsOnExecute { get; init; } = new();
    public ActionBlueprintData ActionsOnCancel { get; init; } = new();
}

public sealed class SkillBlueprint : EcsBlueprint<SkillBlueprintData>
{
    readonly SkillType skillType;
    readonly TriggerBlueprint activationTriggers;
    readonly ConditionBlueprint executionConditions;
    readonly ActionBlueprint actionsOnExecute;
    readonly ActionBlueprint actionsOnCancel;

    public SkillBlueprint(SkillType skillType, SkillBlueprintData data, OverridesContainer? otherOverrides)
        : base(data, otherOverrides)
    {
        this.skillType = skillType;
        activationTriggers = new(data.ActivationTriggers, Overrides);
        executionConditions = new(data.ExecutionConditions, Overrides);
        actionsOnExecute = new(data.ActionsOnExecute, Overrides);
        actionsOnCancel = new(data.ActionsOnCancel, Overrides);
    }

    public SkillType SkillType => skillType;

    /// <summary>What a run plays, in order.</summary>
    public AnimationType[] AnimationTypes =>
        field ??= [.. actionsOnExecute.CreateTasksContainer().OfType<PlayAnimationTask>().Select(t => t.AniKey)];

    public override void SetupEntity(Entity entity, World world)
    {
        entity
            .Get<Skill>()
            .Init(
                this,
                skillType,
                activationTriggers.CreateTasksContainer(),
                executionConditions.CreateTasksContainer(),
                actionsOnExecute.CreateTasksContainer(),
                actionsOnCancel.CreateTasksContainer()
            );
        base.SetupEntity(entity, world);
    }

    /// <summary>Makes the skill as an entity that lives and dies with its owner.</summary>
    public Entity CreateSkill(Entity invoker, World world, bool isAutomatic, Action<Entity>? adjust = null)
    {
        var skill = world.CreateEntity(EntityType.Battle);
        skill.Set(new Invoker(invoker));
        if (isAutomatic)
            skill.Tag<AutoActivateTag>();
        SetupEntity(skill, world);
        adjust?.Invoke(skill);
        skill.Get<Skill>().CreateActivationTriggers(invoker, skill, world);
        invoker.Get<Skills>().Add(skillType, skill);
        invoker.Get<RelatedEntities>().Add(skill);
        return skill;
    }
}
