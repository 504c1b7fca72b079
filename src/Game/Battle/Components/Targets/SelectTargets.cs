using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

public enum TargetType
{
    Invoker = 0,
    Target = 1,
}

public sealed class TargetTypeOverrideData : OverrideData<TargetType>;

/// <summary>Whether the actions get a target itself or one of its skills.</summary>
public enum TargetEntityType
{
    Main = 0,
    BaseSkill = 1,
    UltimateSkill = 2,
}

public sealed class TargetEntityOverrideData : OverrideData<TargetEntityType>;

public enum TargetCountType
{
    Count = 0,
    All = 1,
}

public sealed class TargetCountOverrideData : OverrideData<TargetCountType>;

/// <summary>An action that has something to do without targets, so that its skill does not wait for them.</summary>
public interface INeedsNoTargets;

/// <summary>Selects whom the next actions of the skill act on, and waits until there is somebody.</summary>
public abstract class BaseSelectTargetsTask(TargetEntityType entityType) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var targets = Array.Empty<Entity>().ToListPool();
        try
        {
            GetTargets(invoker, skill, targets);
            if (targets.Count == 0 && !CanDoWithout(skill))
                return false;
            for (var i = 0; i < targets.Count; i++)
                targets[i] = GetEntity(targets[i]);
            skill.Get<SelectedTargets>().Init(targets);
            return true;
        }
        finally
        {
            targets.ReleaseListPool();
        }
    }

    /// <summary>Whether the skill would not have to wait.</summary>
    public bool CanSelect(Entity invoker, Entity skill)
    {
        if (CanDoWithout(skill))
            return true;
        var targets = Array.Empty<Entity>().ToListPool();
        GetTargets(invoker, skill, targets);
        var isAnybody = targets.Count > 0;
        targets.ReleaseListPool();
        return isAnybody;
    }

    /// <summary>What the player cast hits where he said, also nobody.</summary>
    static bool CanDoWithout(Entity skill) =>
        skill.Has<ManualActivation>() || skill.Get<Skill>().Finds<INeedsNoTargets>();

    /// <summary>Adds them to the list.</summary>
    protected abstract void GetTargets(Entity invoker, Entity skill, List<Entity> targets);

    Entity GetEntity(Entity target) =>
        entityType switch
        {
            TargetEntityType.BaseSkill => target.Get<Skills>().BaseSkill,
            TargetEntityType.UltimateSkill => target.Get<Skills>().UltimateSkill,
            _ => target,
        };
}

/// <summary>The invoker itself, or the best targets of the skill.</summary>
public sealed class SelectTargetsAction : ActionComponent<SelectTargetsTask>
{
    public TargetType Type { get; init; } = TargetType.Target;
    public TargetEntityType EntityType { get; init; }
    public TargetCountType CountType { get; init; }
    public int Count { get; init; } = 1;

    protected override SelectTargetsTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, Type),
            overrides.GetValue(this, EntityType),
            overrides.GetValue(this, CountType),
            overrides.GetValue(this, Count)
        );
}

public sealed class SelectTargetsTask(
    TargetType type,
    TargetEntityType entityType,
    TargetCountType countType,
    int count
) : BaseSelectTargetsTask(entityType)
{
    int Most =>
        countType switch
        {
            TargetCountType.Count => count,
            TargetCountType.All => int.MaxValue,
            _ => throw new InvalidOperationException($"There is no way {countType} to count targets."),
        };

    protected override void GetTargets(Entity invoker, Entity skill, List<Entity> targets)
    {
        if (type == TargetType.Invoker)
            targets.Add(invoker);
        else if (type == TargetType.Target)
            targets.AddRange(skill.Get<Targets>().GetTargets(Most));
    }
}
