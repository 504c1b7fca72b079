using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>
/// Entities and their components. Filters follow every change at once, inside the call that makes it.
/// </summary>
public sealed class World : IDisposable
{
    struct Record
    {
        /// <summary>Of the entity that has the number now; 0 while it is free.</summary>
        public ushort Age;
        public ushort LastAge;
        public int Count;

        /// <summary>What it has, in the order of adding. The array stays with the number.</summary>
        public Store[] Stores;
    }

    readonly Stack<int> free = [];
    readonly List<Filter> filters = [];
    Record[] records = [];
    Holders?[] holders = [];
    Store?[] stores = [];
    int used;

    public Entity New()
    {
        if (!free.TryPop(out var id))
        {
            if (used == records.Length)
                Grow();
            id = used++;
            records[id].Stores = new Store[8];
        }
        ref var record = ref records[id];
        record.Age = ++record.LastAge == 0 ? ++record.LastAge : record.LastAge;
        return new(this, id, record.Age);
    }

    /// <summary>All entities with the component, by number.</summary>
    public IEnumerable<Entity> Having<T>()
        where T : struct
    {
        var holders = HoldersOf(typeof(T));
        for (var id = holders.Next(0); id >= 0; id = holders.Next(id + 1))
            yield return new(this, id, records[id].Age);
    }

    /// <summary>
    /// The entities that have all of the first and none of the others. Who asks alike shares one, so asking again costs
    /// little.
    /// </summary>
    public Filter Filter(Type[] with, params Type[] without)
    {
        foreach (var known in filters)
            if (known.Asks(with, without))
                return known;
        var filter = new Filter(this, [.. with.Select(HoldersOf)], [.. without.Select(HoldersOf)]);
        filters.Add(filter);
        for (var id = 0; id < used; id++)
            if (filter.Matches(id))
                filter.Enter(new(this, id, records[id].Age));
        return filter;
    }

    /// <summary>Destroys all entities.</summary>
    public void Dispose()
    {
        for (var id = 0; id < used; id++)
            if (records[id].Age != 0)
                Destroy(new(this, id, records[id].Age));
    }

    internal bool Holds(int id, ushort age) => records[id].Age == age;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal Store<T> StoreOf<T>()
        where T : struct
    {
        var kind = Kind<T>.Number;
        if ((uint)kind < (uint)stores.Length && stores[kind] is { } store)
            return Unsafe.As<Store<T>>(store);
        return AddStore<T>();
    }

    internal ref T Add<T>(Entity entity)
        where T : struct => ref Add(entity, StoreOf<T>().Fresh());

    internal ref T Add<T>(Entity entity, scoped in T component)
        where T : struct
    {
        if (!entity.Exists)
            throw new InvalidOperationException($"Entity {entity} is gone and gets no {typeof(T).Name}.");
        var store = StoreOf<T>();
        store.Put(entity, component);
        ref var record = ref records[entity.Id];
        if (record.Count == record.Stores.Length)
            Array.Resize(ref record.Stores, record.Count * 2);
        record.Stores[record.Count++] = store;
        // by index, since whoever hears of it may ask for new filters
        var kind = store.Holders;
        for (var i = 0; i < kind.Without.Count; i++)
            if (kind.Without[i].Matches(entity.Id, kind))
                kind.Without[i].Leave(entity);
        for (var i = 0; i < kind.With.Count; i++)
            if (kind.With[i].Matches(entity.Id))
                kind.With[i].Enter(entity);
        return ref store.At(entity.Id).Value;
    }

    internal void Remove(Entity entity, Store store)
    {
        // who hears of it can still read the component
        var kind = store.Holders;
        for (var i = 0; i < kind.With.Count; i++)
            if (kind.With[i].Matches(entity.Id))
                kind.With[i].Leave(entity);
        if (!entity.Exists || !kind.Has(entity.Id))
            return;
        ref var record = ref records[entity.Id];
        var place = Array.LastIndexOf(record.Stores, store, record.Count - 1);
        record.Count--;
        Array.Copy(record.Stores, place + 1, record.Stores, place, record.Count - place);
        store.Clear(entity.Id);
        for (var i = 0; i < kind.Without.Count; i++)
            if (kind.Without[i].Matches(entity.Id))
                kind.Without[i].Enter(entity);
    }

    internal void RemoveEach<T>()
        where T : struct
    {
        var store = StoreOf<T>();
        for (var id = store.Holders.Next(0); id >= 0; id = store.Holders.Next(id + 1))
            Remove(new(this, id, records[id].Age), store);
    }

    internal void Destroy(Entity entity)
    {
        while (records[entity.Id] is { Count: > 0 } record)
            Remove(entity, record.Stores[record.Count - 1]);
        records[entity.Id].Age = 0;
        free.Push(entity.Id);
    }

    Store<T> AddStore<T>()
        where T : struct
    {
        var store = new Store<T>(HoldersOf(typeof(T)), records.Length / Store.PageSize);
        stores[store.Holders.Kind] = store;
        return store;
    }

    Holders HoldersOf(Type type)
    {
        var kind = Kinds.Of(type);
        if (kind >= holders.Length)
        {
            Array.Resize(ref holders, kind + 32);
            Array.Resize(ref stores, kind + 32);
        }
        return holders[kind] ??= new(kind, records.Length / Store.PageSize);
    }

    void Grow()
    {
        Array.Resize(ref records, Math.Max(records.Length * 2, 1024));
        foreach (var kind in holders)
            kind?.Grow(records.Length / Store.PageSize);
        foreach (var store in stores)
            store?.Grow(records.Length / Store.PageSize);
    }
}
