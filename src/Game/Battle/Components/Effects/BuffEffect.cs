using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Strengthens a target by a percentage, once: while it lasts, no other buff with the same marker does anything there.
/// </summary>
/// <typeparam name="TMarker">Says on the target that it has the buff.</typeparam>
public abstract class BuffEffectTask<TMarker> : EffectTask
    where TMarker : struct
{
    /// <summary>The properties of the battle that show the buff.</summary>
    public IReadOnlyList<UnitPropertyKey> PropertyKeys { get; init; } = [];

    /// <summary>It lasts as long as its giver lives, whatever the duration.</summary>
    protected virtual bool IsAura => false;

    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        var buff = PercentData.OfPercent(GetPercent(invoker, skill));
        if (target.Has<TMarker>() || !IsFor(target))
            return false;
        if (!Suits(target, buff))
            return true;
        Keep(effectEntity, buff.Value);
        target.Tag<TMarker>();
        if (IsAura)
            effectEntity.Tag<AuraBuffTag>();
        Change(target, buff, true);
        ShowBuff(invoker, buff.Value);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (Kept(effectEntity) is not { } amount)
            return;
        target.Remove<TMarker>();
        Change(target, PercentData.OfFraction(amount), false);
        HideBuff(amount);
    }

    protected virtual float GetPercent(Entity invoker, Entity skill) => skill.Get<Percent>();

    /// <summary>False discards the whole application, as a second one is discarded.</summary>
    protected virtual bool IsFor(Entity target) => true;

    /// <summary>False: this buff does nothing, and what was applied with it stays.</summary>
    protected virtual bool Suits(Entity target, PercentData buff) => true;

    /// <param name="isOn">False takes the same back. The target may be gone by then.</param>
    protected abstract void Change(Entity target, PercentData buff, bool isOn);

    protected virtual void ShowBuff(Entity invoker, float buff)
    {
        var hero = invoker.Try<UnitData>(out var data) ? data.UnitInfo.Id : "";
        for (var i = 0; i < PropertyKeys.Count; i++)
            DI.Get<IBattleProperties>("core")?.GetProperty(PropertyKeys[i])?.SetBuff(buff, hero);
    }

    protected virtual void HideBuff(float buff)
    {
        for (var i = 0; i < PropertyKeys.Count; i++)
            DI.Get<IBattleProperties>("core")?.GetProperty(PropertyKeys[i])?.RemoveBuff(buff);
    }

    protected static void Change<TStat>(Entity entity, PercentData buff, bool isOn)
        where TStat : struct, IChangeableByEffect
    {
        if (!entity.Exists)
            return;
        if (isOn)
            entity.Get<TStat>().ApplyEffect(buff);
        else
            entity.Get<TStat>().RemoveEffect(buff);
    }
}

/// <summary>A buff that a property of the battle shows.</summary>
public abstract class PropertyBuffEffectComponent<TTask, TMarker> : EffectComponent<TTask>
    where TTask : BuffEffectTask<TMarker>, new()
    where TMarker : struct
{
    [Optional]
    public UnitPropertyKey? PropertyKey { get; init; }

    protected override TTask CreateTask(OverridesContainer? overrides) =>
        new() { PropertyKeys = overrides.GetValue(this, PropertyKey) is { } key ? [key] : [] };
}
