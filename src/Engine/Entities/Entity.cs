using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>
/// Names a thing in a world, a bundle of components. It may outlive the thing: then it has nothing and
/// <see cref="Exists"/> is false. The default value names nothing.
/// </summary>
public readonly record struct Entity(World World, int Id, ushort Age)
{
    public bool Exists => World != null && World.Holds(Id, Age);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Has<T>()
        where T : struct => World != null && World.StoreOf<T>().At(Id).Age == Age;

    /// <summary>The component in its place, added with its reset values when missing.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref T Get<T>()
        where T : struct
    {
        if (World == null)
            throw new InvalidOperationException($"No entity has no {typeof(T).Name}.");
        ref var slot = ref World.StoreOf<T>().At(Id);
        if (slot.Age == Age)
            return ref slot.Value;
        return ref World.Add<T>(this);
    }

    /// <summary>A copy of the component. Lists and maps inside stay shared with the original.</summary>
    public bool Try<T>(out T component)
        where T : struct
    {
        var has = Has<T>();
        component = has ? World.StoreOf<T>().At(Id).Value : default;
        return has;
    }

    /// <summary>Puts the component whole, in place of a present one; listeners see it filled.</summary>
    public void Set<T>(in T component)
        where T : struct
    {
        if (Has<T>())
            World.StoreOf<T>().At(Id).Value = component;
        else
            World.Add(this, component);
    }

    public void Remove<T>()
        where T : struct
    {
        if (Has<T>())
            World.Remove(this, World.StoreOf<T>());
    }

    /// <summary>Removes the components, last first, and gives the number free.</summary>
    public void Destroy()
    {
        if (Exists)
            World.Destroy(this);
    }

    public override string ToString() => $"{Id}:{Age}";
}

/// <summary>
/// Gives a component other first values than zeros, and gives back what it held when it is removed: runs on both
/// occasions.
/// </summary>
public interface IReset<T>
    where T : struct
{
    static abstract void Reset(ref T component);
}
