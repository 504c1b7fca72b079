using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>An entity of a walk with two of its components in their places.</summary>
public readonly ref struct Row<TOne, TTwo>(Entity entity, ref TOne one, ref TTwo two)
{
    public readonly Entity Entity = entity;
    public readonly ref TOne One = ref one;
    public readonly ref TTwo Two = ref two;
}

/// <summary>Looks a page of components up once for all its entities, which mostly follow one another.</summary>
public ref struct Each<TOne, TTwo>
    where TOne : struct
    where TTwo : struct
{
    readonly Filter filter;
    readonly World world;
    readonly Store<TOne> ones;
    readonly Store<TTwo> twos;
    readonly ref Filter.Member end;
    ref Filter.Member next;
    Filter.Member member;

    /// <summary>The number of the first entity of the pages at hand.</summary>
    int first = -Store.PageSize;
    ref Store<TOne>.Slot one;
    ref Store<TTwo>.Slot two;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal Each(Filter filter, World world)
    {
        this.filter = filter;
        this.world = world;
        ones = world.StoreOf<TOne>();
        twos = world.StoreOf<TTwo>();
        var members = filter.Begin();
        next = ref MemoryMarshal.GetReference(members);
        end = ref Unsafe.Add(ref next, members.Length);
    }

    public readonly Row<TOne, TTwo> Current
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            var place = (uint)(member.Id - first);
            return new(
                new(world, member.Id, member.Age),
                ref Unsafe.Add(ref one, place).Value,
                ref Unsafe.Add(ref two, place).Value
            );
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool MoveNext()
    {
        if (Unsafe.AreSame(ref next, ref end))
            return false;
        member = next;
        next = ref Unsafe.Add(ref next, 1);
        if ((uint)(member.Id - first) < Store.PageSize)
            return true;
        first = member.Id & -Store.PageSize;
        one = ref ones.At(first);
        two = ref twos.At(first);
        return true;
    }

    public readonly Each<TOne, TTwo> GetEnumerator() => this;

    public readonly void Dispose() => filter.End();
}
