/*
 * Answers questions about health changes by their sign: below 0 is damage, above 0 is healing, and
 * 0 counts as neither. The request and the two change types are read entry by entry, without
 * changing them. GetInvokerInfo instead turns the debug record of one entity into a log line.
 */
using Vendral.Game.Battle.Components;

namespace Vendral.Toolkit.Battle;

/// <summary>More about hits and healing.</summary>
public static class HealthExtensions
{
    extension(CreateChangeHealth request)
    {
        public bool HasDamage => request.Items.ToArray().Any(item => item.Value < 0);
    }

    extension(HealthChanged changed)
    {
        // The net of damage and healing: -30 and +10 give -20. A result of 0 can therefore hide a
        // hit that healing evened out.
        public float Delta => changed.All.ToArray().Sum(change => change.Delta);
        public bool HasHeal => changed.All.ToArray().Any(change => change.Delta > 0);
    }

    extension(HealthChangeInvoker changed)
    {
        public bool HasHeal => changed.All.ToArray().Any(change => change.Delta > 0);

        /// <summary>All damage together, 0 or below.</summary>
        public float GetDamage() => changed.All.ToArray().Sum(change => Math.Min(change.Delta, 0));
    }

    extension(ref ChangeHealthDebug debug)
    {
        /// <summary>How the damage was reckoned that an entity did, as a line for logs.</summary>
        public string GetInvokerInfo(Entity entity)
        {
            // A projectile has its invoker's unit id in the line, but the numbers and the short
            // name below still come from the projectile itself.
            var unit = entity.Has<ProjectileTag>() ? entity.Get<Invoker>().Entity : entity;
            var id = unit.Try<UnitData>(out var data) ? data.UnitInfo.Id : "";
            var change = debug.For(entity);
            var text = $"{id} : {entity.ShortEntityName()} => ";
            // A miss ends the line here, so no shield, armor or critical parts follow.
            if (change.Miss)
                return text + "[MISS]";
            if (change.Absorbed != 0)
                text += $" [SHIELDED: {change.Absorbed}]";
            text +=
                $"[ARM: {change.Armor} ^ PEN: {change.Penetration} = MOD: {change.ArmorMod} => {change.ArmorValue}]";
            if (change.CriticalValue != 0)
                text += $" [CRIT: {change.CriticalValue}]";
            if (change.SuperCriticalValue != 0)
                text += $" [SUPER_CRIT: {change.SuperCriticalValue}]";
            return text;
        }
    }
}
