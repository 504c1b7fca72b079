using Vendral.Game.Battle.Components;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Systems;

// What skills ask to change of others' health goes through these in their order before it is carried out.

/// <summary>Makes all that a skill does stronger or weaker, heals as well.</summary>
sealed class PowerModificatorSystem : ISystem
{
    [With(typeof(PowerModificator), typeof(CreateChangeHealth))]
    readonly Filter requests = null!;

    public void Run()
    {
        foreach (var request in requests)
        foreach (ref var item in request.Get<CreateChangeHealth>().Items)
            item.Value += item.Value * request.Get<PowerModificator>();
    }
}

/// <summary>Rolls once for all blows of a request.</summary>
sealed class CriticalChanceSystem : ISystem
{
    [With(typeof(Invoker), typeof(CreateChangeHealth))]
    readonly Filter requests = null!;

    public void Run()
    {
        foreach (var request in requests)
        {
            var invoker = request.Get<Invoker>().Entity;
            if (!invoker.Try<CriticalChance>(out var chance) || !new Chance(chance).Check)
                continue;
            var multiplier = invoker.Try<CriticalMultiplier>(out var factor) ? factor.Value : 1;
            foreach (ref var item in request.Get<CreateChangeHealth>().Items)
            {
                if (item.Value >= 0)
                    continue;
                item.Value *= multiplier;
                (item.InfoKey, item.ShowInfoValue) = (DamageInfoKeys.crit, false);
                if (item.Target.Exists)
                    item.Target.Get<ChangeHealthDebug>().For(invoker).CriticalValue = item.Value;
            }
        }
    }
}

/// <summary>Takes off what the armour of each target keeps away.</summary>
sealed class ArmorSystem : ISystem
{
    [With(typeof(CreateChangeHealth)), Without(typeof(IgnoreArmorTag))]
    readonly Filter requests = null!;

    public void Run()
    {
        foreach (var request in requests)
        {
            ref var changes = ref request.Get<CreateChangeHealth>();
            foreach (ref var item in changes.Items)
                if (item.Value < 0)
                    item.Value = Reduce(item.Value, item.Target, changes.DamageType);
        }
    }

    static float Reduce(float damage, Entity target, DamageType type)
    {
        var blocked = target.Try<Armor>(out var armor) ? Math.Abs(armor) : 0f;
        var absolute = target.Try<ArmorAbsolute>(out var points) ? points.Value : 0;
        var reduced = Math.Min(absolute + (1 - blocked) * damage, 0);
        return type switch
        {
            DamageType.Physical when target.Try<PhysicalArmor>(out var rating) => reduced * Factor(rating),
            DamageType.Magic when target.Try<MagicalArmor>(out var rating) => reduced * Factor(rating),
            _ => reduced,
        };
    }

    /// <summary>A rating of 100 halves the damage; below 0 the factor comes near 2.</summary>
    static float Factor(float rating) => rating > 0 ? 100 / (100 + rating) : 2 - 100 / (100 - rating);
}

/// <summary>Gives attackers a share of what reaches those who are protected so, past all armour.</summary>
sealed class ReturnDamageSystem : ISystem
{
    [With(typeof(Invoker), typeof(CreateChangeHealth))]
    readonly Filter requests = null!;

    public void Run()
    {
        foreach (var request in requests)
        foreach (var item in request.Get<CreateChangeHealth>().Items)
        {
            if (item.Value >= 0 || !item.Target.Try<ReturnDamageBuff>(out var buff))
                continue;
            var attacker = request.Get<Invoker>().Entity;
            if (!attacker.Has<UnitData>() && attacker.Try<Invoker>(out var owner))
                attacker = owner;
            if (attacker.Has<Health>())
                attacker.Get<Health>().AddValue(item.Value * buff.PercentReturn);
        }
    }
}
