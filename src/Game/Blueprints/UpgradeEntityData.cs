using Vendral.Game.Battle.Components;

namespace Vendral.Game.Blueprints;

/// <summary>What the value of a unit property changes: a stat of the unit, or of one of its skills.</summary>
[Kind]
public class UpgradeEntityData
{
    /// <summary>The unit on which the upgrade is shown, unless that is the castle anyway.</summary>
    public UnitBlueprintData? Blueprint { get; init; }

    /// <summary>The skill that has the stat. A unit without that skill takes the value itself.</summary>
    public SkillBlueprintData? Skill { get; init; }

    /// <summary>The stat, as one of the components that upgrades can change.</summary>
    public IComponent ComponentData { get; init; } = null!;

    /// <summary>Takes the value in its place, where the stat is raised by way of another one.</summary>
    public IComponent? EffectData { get; init; }

    public IComponent Changed => EffectData ?? ComponentData;

    /// <summary>False when nothing can take the value.</summary>
    public virtual bool Apply(Entity unit, float value) => Change(FindSkills(unit).FirstOrDefault(unit), value);

    protected bool Change(Entity entity, float value)
    {
        if (!Changed.IsOn(entity))
            return false;
        Changed.Apply(entity, value);
        return true;
    }

    public IEnumerable<Entity> FindSkills(Entity unit)
    {
        if (Skill == null || !unit.Try<Skills>(out var skills))
            yield break;
        foreach (var skill in skills)
            if (skill.Get<Skill>().Blueprint.Id == Skill.Id)
                yield return skill;
    }
}

/// <summary>Changes every such skill, and the unit as well.</summary>
public sealed class UpgradeEffectData : UpgradeEntityData
{
    public override bool Apply(Entity unit, float value)
    {
        var isTaken = false;
        foreach (var entity in FindSkills(unit).Append(unit).ToList())
            isTaken |= Change(entity, value);
        return isTaken;
    }
}
