using System.Buffers;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

static class TargetSorting
{
    /// <summary>The least value first; those that are alike keep their order. It makes no garbage.</summary>
    /// <param name="valueOf">Asked once for each target, with its place in the list.</param>
    public static void Sort<T>(List<Entity> targets, T state, Func<T, Entity, int, float> valueOf)
    {
        var ranks = ArrayPool<long>.Shared.Rent(targets.Count);
        var unsorted = targets.ToListPool();
        for (var place = 0; place < targets.Count; place++)
            ranks[place] = Rank(valueOf(state, targets[place], place), place);
        Array.Sort(ranks, 0, targets.Count);
        for (var place = 0; place < targets.Count; place++)
            targets[place] = unsorted[(int)ranks[place]];
        unsorted.ReleaseListPool();
        ArrayPool<long>.Shared.Return(ranks);
    }

    /// <summary>One whole number that sorts by the value and then by the place, which is its lower half.</summary>
    static long Rank(float value, int place) =>
        ((long)(Math.Sign(value) * BitConverter.SingleToInt32Bits(Math.Abs(value))) << 32) + place;
}
