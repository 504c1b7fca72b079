using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows a number, or what an authored look says, above an entity. Registered by the battle screen.</summary>
public interface IDamageInfoContainer
{
    /// <param name="value">Null shows no number.</param>
    void ShowInfo(DamageInfoKey key, Entity entity, float? value = null);
}

/// <summary>Carries out the changes of health, and notes for the triggers of skills who did what to whom.</summary>
sealed class ChangeHealthSystem : ISystem
{
    [With(typeof(Invoker), typeof(CreateChangeHealth))]
    readonly Filter requests = null!;
    readonly LazyInject<IDamageInfoContainer> damageInfo = new();

    public void Run() => requests.EachApart(this, static (system, request) => system.CarryOut(request));

    void CarryOut(Entity request)
    {
        var invoker = request.Get<Invoker>().Entity;
        ref var changes = ref request.Get<CreateChangeHealth>();
        var skill = changes.Items.IsEmpty ? default : FindSkill(invoker, changes.SkillId);
        foreach (var item in changes.Items)
            if (item.Target.Has<Health>() && !(item.Value < 0 && item.Target.Has<IceBlock>()))
                Change(item, invoker, skill);
    }

    void Change(in ChangeHealthData item, Entity invoker, Entity skill)
    {
        ref var health = ref item.Target.Get<Health>();
        var before = health.CurrentValue;
        health.AddValue(item.Value);
        ShowInfo(item);
        if (invoker.Exists)
        {
            item.Target.Get<HealthChanged>().Add(GetAttacker(invoker), item.Value, before, health.CurrentValue);
            invoker.Get<HealthChangeInvoker>().Add(item.Target, item.Value);
        }
        if (skill.Exists)
            skill.Get<HealthChangeInvoker>().Add(item.Target, item.Value);
    }

    void ShowInfo(in ChangeHealthData item)
    {
        if (item.InfoKey is not { } key || item.Target.IsDead() || damageInfo.OrNull is not { } info)
            return;
        if (string.IsNullOrEmpty(key))
            info.ShowInfo(DamageInfoKeys.damage, item.Target, -item.Value);
        else
            info.ShowInfo(key, item.Target, item.ShowInfoValue ? Math.Abs(item.Value) : null);
    }

    /// <summary>What the attacker performs now, or else the skill that asked.</summary>
    static Entity FindSkill(Entity invoker, string? skillId)
    {
        if (!invoker.Try<Skills>(out var skills))
            return default;
        if (skills.Current.Entity.Exists)
            return skills.Current.Entity;
        foreach (var skill in skills)
            if (skill.Get<Skill>().Blueprint.Id == skillId)
                return skill;
        return default;
    }

    /// <summary>The unit behind a projectile.</summary>
    static Entity GetAttacker(Entity invoker) =>
        invoker.Has<ParentSkill>() && invoker.Try<Invoker>(out var owner) ? owner : invoker;
}

/// <summary>Credits what a projectile or summoned unit did to the skill that made it, and to its owner.</summary>
sealed class HealthChangeForwardingSystem : ISystem
{
    [With(typeof(ParentSkill), typeof(HealthChangeInvoker))]
    readonly Filter made = null!;

    public void Run()
    {
        foreach (var entity in made)
        {
            var skill = entity.Get<ParentSkill>().Skill;
            if (!skill.Exists)
                continue;
            var owner = skill.Get<Invoker>().Entity;
            foreach (var change in entity.Get<HealthChangeInvoker>().All)
            {
                skill.Get<HealthChangeInvoker>().Add(change.Other, change.Delta);
                if (owner.Exists)
                    owner.Get<HealthChangeInvoker>().Add(change.Other, change.Delta);
            }
        }
    }
}

/// <summary>Lets those flash who are hit.</summary>
sealed class HitImpactSystem : ISystem
{
    [With(typeof(CreateChangeHealth)), Without(typeof(DeadTag))]
    readonly Filter requests = null!;

    public void Run()
    {
        foreach (var request in requests)
        foreach (var item in request.Get<CreateChangeHealth>().Items)
        {
            if (item.Value >= 0 || !item.Target.Try<UnitController>(out var unit) || unit.Animation is not { } view)
                continue;
            view.AddColor(VfxColors.Hit);
            view.RemoveColor(VfxColors.Hit);
        }
    }
}
