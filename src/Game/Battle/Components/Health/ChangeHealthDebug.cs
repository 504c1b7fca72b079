using System.Runtime.InteropServices;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>How the health that an entity lost in this frame was reckoned, for each who took it.</summary>
public struct ChangeHealthDebug : IReset<ChangeHealthDebug>
{
    List<Reckoning>? all;

    public record struct Reckoning(Entity Invoker)
    {
        public float Armor;
        public float Penetration;
        public float ArmorMod;
        public float ArmorValue;
        public float CriticalValue;
        public float SuperCriticalValue;
        public float Absorbed;
        public bool Miss;
    }

    /// <summary>In its place, begun when there is none.</summary>
    public ref Reckoning For(Entity invoker)
    {
        all ??= Array.Empty<Reckoning>().ToListPool();
        foreach (ref var known in CollectionsMarshal.AsSpan(all))
            if (known.Invoker == invoker)
                return ref known;
        all.Add(new(invoker));
        return ref CollectionsMarshal.AsSpan(all)[^1];
    }

    /// <summary>A line for logs.</summary>
    public string GetInvokerInfo(Entity entity)
    {
        var unit = entity.Has<ProjectileTag>() ? entity.Get<Invoker>().Entity : entity;
        var id = unit.Try<UnitData>(out var data) ? data.UnitInfo.Id : "";
        var change = For(entity);
        var text = $"{id} : {entity.ShortEntityName()} => ";
        if (change.Miss)
            return text + "[MISS]";
        if (change.Absorbed != 0)
            text += $" [SHIELDED: {change.Absorbed}]";
        text += $"[ARM: {change.Armor} ^ PEN: {change.Penetration} = MOD: {change.ArmorMod} => {change.ArmorValue}]";
        if (change.CriticalValue != 0)
            text += $" [CRIT: {change.CriticalValue}]";
        if (change.SuperCriticalValue != 0)
            text += $" [SUPER_CRIT: {change.SuperCriticalValue}]";
        return text;
    }

    static void IReset<ChangeHealthDebug>.Reset(ref ChangeHealthDebug debug) => debug.all.ReleaseListPool();
}
