using System.Runtime.CompilerServices;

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
    readonly ReadOnlySpan<Filter.Member> members;
    int index = -1;
    uint page = uint.MaxValue;
    ref Store<TOne>.Slot one;
    ref Store<TTwo>.Slot two;

    internal Each(Filter filter, World world)
    {
        this.filter = filter;
        this.world = world;
        ones = world.StoreOf<TOne>();
        twos = world.StoreOf<TTwo>();
        members = filter.Begin();
    }

    public readonly Row<TOne, TTwo> Current
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            var member = members[index];
            var place = (nint)((uint)member.Id % Store.PageSize);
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
        if (++index >= members.Length)
            return false;
        var id = members[index].Id;
        if ((uint)id / Store.PageSize == page)
            return true;
        page = (uint)id / Store.PageSize;
        one = ref ones.PageOf(id);
        two = ref twos.PageOf(id);
        return true;
    }

    public readonly Each<TOne, TTwo> GetEnumerator() => this;

    public readonly void Dispose() => filter.End();
}
