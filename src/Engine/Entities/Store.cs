using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// Which entities of a world have one kind of component. It is all that filters need, who know a kind only as a type and
/// may ask for it before anything has it.
/// </summary>
sealed class Holders(int kind, int pages)
{
    /// <summary>A bit for each entity, a word for each page.</summary>
    ulong[] present = new ulong[pages];

    public readonly int Kind = kind;

    /// <summary>The filters that ask for the kind.</summary>
    public readonly List<Filter> With = [];

    /// <summary>The filters that exclude it.</summary>
    public readonly List<Filter> Without = [];

    public bool Has(int id) => (present[id / Store.PageSize] >> id & 1) != 0;

    public void Add(int id) => present[id / Store.PageSize] |= 1ul << id;

    public void Remove(int id) => present[id / Store.PageSize] &= ~(1ul << id);

    /// <summary>The first entity from this number on that has the kind, or -1.</summary>
    public int Next(int id)
    {
        for (var page = id / Store.PageSize; page < present.Length; page++, id = page * Store.PageSize)
        {
            var left = present[page] >> id;
            if (left != 0)
                return id + System.Numerics.BitOperations.TrailingZeroCount(left);
        }
        return -1;
    }

    public void Grow(int pages) => Array.Resize(ref present, pages);
}

/// <summary>All components of one kind in a world.</summary>
abstract class Store(Holders holders)
{
    /// <summary>Entities a page.</summary>
    public const int PageSize = 64;

    public readonly Holders Holders = holders;

    public abstract void Grow(int pages);

    public abstract void Clear(int id);
}

/// <summary>
/// Components lie in pages by the entity's number and never move, so a reference to one survives whatever is added.
/// </summary>
sealed class Store<T> : Store
    where T : struct
{
    public struct Slot
    {
        public T Value;

        /// <summary>The age of the entity that has it; 0 while there is none.</summary>
        public ushort Age;
    }

    delegate void Resetter(ref T component);

    static readonly Slot[] noPage = new Slot[PageSize];
    static readonly Resetter? reset = FindReset();

    Slot[][] pages = [];

    public Store(Holders holders, int pages)
        : base(holders) => Grow(pages);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref Slot At(int id) =>
        ref Unsafe.Add(
            ref MemoryMarshal.GetArrayDataReference(pages[(uint)id / PageSize]),
            (nint)((uint)id % PageSize)
        );

    public void Put(Entity entity, in T component)
    {
        ref var page = ref pages[entity.Id / PageSize];
        if (page == noPage)
            page = new Slot[PageSize];
        ref var slot = ref page[entity.Id % PageSize];
        slot.Value = component;
        slot.Age = entity.Age;
        Holders.Add(entity.Id);
    }

    public T Fresh()
    {
        T component = default;
        reset?.Invoke(ref component);
        return component;
    }

    public override void Clear(int id)
    {
        ref var slot = ref At(id);
        slot.Age = 0;
        Holders.Remove(id);
        reset?.Invoke(ref slot.Value);
        slot.Value = default;
    }

    public override void Grow(int count)
    {
        var old = pages.Length;
        Array.Resize(ref pages, count);
        Array.Fill(pages, noPage, old, count - old);
    }

    /// <summary>Found by its name: generic code cannot call a static member that only some structs have.</summary>
    static Resetter? FindReset() =>
        default(T) is IReset<T>
            ? typeof(T)
                .GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
                .Single(method => method.Name.EndsWith(nameof(IReset<>.Reset), StringComparison.Ordinal))
                .CreateDelegate<Resetter>()
            : null;
}

/// <summary>Numbers the kinds of components, the same in every world, so that finding a store is one array access.</summary>
static class Kinds
{
    static readonly ConcurrentDictionary<Type, int> numbers = new();
    static int last = -1;

    public static int Of(Type type) => numbers.GetOrAdd(type, static _ => Interlocked.Increment(ref last));
}

static class Kind<T>
    where T : struct
{
    public static readonly int Number = Kinds.Of(typeof(T));
}
