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

    static void IReset<ChangeHealthDebug>.Reset(ref ChangeHealthDebug debug) => debug.all.ReleaseListPool();
}
