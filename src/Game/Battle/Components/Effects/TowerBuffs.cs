using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public struct EngineerDamageBuffTag;

public sealed class BuffDamageTowerEffectComponent
    : PropertyBuffEffectComponent<BuffDamageTowerEffectTask, EngineerDamageBuffTag>;

public sealed class BuffDamageTowerEffectTask : BuffEffectTask<EngineerDamageBuffTag>
{
    protected override bool Suits(Entity target, PercentData buff) =>
        target.Try<Skills>(out var skills) && skills.BaseSkill.Exists;

    protected override void Change(Entity target, PercentData buff, bool isOn) => Change<Power>(target, buff, isOn);
}

public struct EngineerHealthBuffTag;

public sealed class BuffHealthTowerEffectComponent
    : PropertyBuffEffectComponent<BuffHealthTowerEffectTask, EngineerHealthBuffTag>;

public sealed class BuffHealthTowerEffectTask : BuffEffectTask<EngineerHealthBuffTag>
{
    protected override bool Suits(Entity target, PercentData buff) => !target.Has<MainPlayerCastleTag>();

    protected override void Change(Entity target, PercentData buff, bool isOn) => Change<Health>(target, buff, isOn);
}

/// <summary>Makes the target as good as new, once.</summary>
public sealed class ResetHealthTowerEffectComponent : EffectComponent<ResetHealthTowerEffectTask>
{
    protected override ResetHealthTowerEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ResetHealthTowerEffectTask : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Has<Health>())
            target.Get<Health>().SetValue(float.MaxValue);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world) { }
}
