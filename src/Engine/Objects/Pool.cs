/*
 * Hands out the item given back last, or makes one when none lies free. A stack and a set, matched
 * by reference, hold the same free items and must change together.
 */
namespace Vendral.Engine;

/// <summary>Keeps things that are costly to make for their next use.</summary>
public sealed class Pool<T>(
    Func<T> make,
    Action<T>? take = null,
    Action<T>? give = null,
    Action<T>? drop = null,
    int keep = 10_000
)
    where T : class
{
    readonly Stack<T> free = new(10);
    readonly HashSet<T> isFree = new(ReferenceEqualityComparer.Instance);

    public int Free => free.Count;

    public T Take()
    {
        if (!free.TryPop(out var item))
            item = make();
        isFree.Remove(item);
        take?.Invoke(item);
        return item;
    }

    public void Give(T item)
    {
        // Comes before the hook, so an item already lying free is not cleaned twice.
        if (isFree.Contains(item))
            throw new InvalidOperationException($"{item} was given back before.");
        give?.Invoke(item);
        // With keep at 2 and two free, a third runs give, then drop.
        if (free.Count >= keep)
        {
            drop?.Invoke(item);
            return;
        }
        free.Push(item);
        isFree.Add(item);
    }

    public void Clear()
    {
        foreach (var item in free)
            drop?.Invoke(item);
        free.Clear();
        isFree.Clear();
    }
}
