namespace Vendral.Game.Battle.Components;

// Shorter cooldowns of the target's base skill.

public abstract class AttackSpeedBuffTask<TMarker> : BuffEffectTask<TMarker>
    where TMarker : struct
{
    /// <summary>What strikes quickly already gains nothing more.</summary>
    protected override bool Suits(Entity target, PercentData buff) =>
        FindBaseSkill(target).Try<CooldownTrigger>(out var cooldown) && buff.Value < cooldown.Value;

    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        var skill = FindBaseSkill(target);
        Change<CooldownTrigger>(skill, buff, isOn);
        if (skill.Exists)
            skill.Get<CooldownTrigger>().InitTimer();
    }

    protected static Entity FindBaseSkill(Entity target) =>
        target.Try<Skills>(out var skills) ? skills.BaseSkill : default;
}

public struct AirMageBuffTag;

public sealed class BuffAttackSpeedUnitsEffectComponent
    : PropertyBuffEffectComponent<BuffAttackSpeedUnitsEffectTask, AirMageBuffTag>;

public sealed class BuffAttackSpeedUnitsEffectTask : AttackSpeedBuffTask<AirMageBuffTag>
{
    protected override float GetPercent(Entity invoker, Entity skill) =>
        invoker.Try<Percent>(out var percent) ? percent : 0;
}

public struct EngineerAttackSpeedBuffTag;

public sealed class BuffAttackSpeedTowerEffectComponent
    : PropertyBuffEffectComponent<BuffAttackSpeedTowerEffectTask, EngineerAttackSpeedBuffTag>;

public sealed class BuffAttackSpeedTowerEffectTask : AttackSpeedBuffTask<EngineerAttackSpeedBuffTag>;

public struct VikingBuffTag;

public sealed class BuffAttackSpeedCastleEffectComponent
    : PropertyBuffEffectComponent<BuffAttackSpeedCastleEffectTask, VikingBuffTag>;

public sealed class BuffAttackSpeedCastleEffectTask : AttackSpeedBuffTask<VikingBuffTag>
{
    protected override bool IsAura => true;

    protected override bool Suits(Entity target, PercentData buff) => FindBaseSkill(target).Has<CooldownTrigger>();
}
