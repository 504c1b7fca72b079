using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>All components of one kind in a world.</summary>
abstract class Store(int kind)
{
    /// <summary>Entities a page, and a word of <see cref="present"/>.</summary>
    public const int PageSize = 64;

    protected ulong[] present = [];

    public readonly int Kind = kind;

    /// <summary>The filters that ask for the kind.</summary>
    public readonly List<Filter> With = [];

    /// <summary>The filters that exclude it.</summary>
    public readonly List<Filter> Without = [];

    public bool Has(int id) => (present[id / PageSize] >> id & 1) != 0;

    /// <summary>The first entity from this number on that has the kind, or -1.</summary>
    public int Next(int id)
    {
        for (var page = id / PageSize; page < present.Length; page++, id = page * PageSize)
        {
            var left = present[page] >> id;
            if (left != 0)
                return id + System.Numerics.BitOperations.TrailingZeroCount(left);
        }
        return -1;
    }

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

    public Store(int pages)
        : base(Kind<T>.Number) => Grow(pages);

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
        present[entity.Id / PageSize] |= 1ul << entity.Id;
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
        present[id / PageSize] &= ~(1ul << id);
        reset?.Invoke(ref slot.Value);
        slot.Value = default;
    }

    public override void Grow(int count)
    {
        var old = pages.Length;
        Array.Resize(ref present, count);
        Array.Resize(ref pages, count);
        Array.Fill(pages, noPage, old, count - old);
    }

    static Resetter? FindReset() =>
        typeof(T)
            .GetInterfaces()
            .FirstOrDefault(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IReset<>)) == null
            ? null
            : typeof(T)
                .GetInterfaceMap(typeof(IReset<>).MakeGenericType(typeof(T)))
                .TargetMethods[0]
                .CreateDelegate<Resetter>();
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
