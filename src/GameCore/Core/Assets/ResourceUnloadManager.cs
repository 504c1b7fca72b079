namespace Vendral.GameCore.Core;

/// <summary>
/// Chooses the moment to clean the memory of what nothing uses any more: when asked, but not while somebody who still
/// loads holds it back.
/// </summary>
public static class ResourceUnloadManager
{
    const int ManyRequests = 3;

    static Requests State => Context.Current.Part<Requests>();

    /// <summary>Tells of each cleaning.</summary>
    public static event Action Unloaded
    {
        add => State.Unloaded += value;
        remove => State.Unloaded -= value;
    }

    public static void RequestUnload()
    {
        State.Count++;
        TryUnload();
    }

    public static void BlockUnload(object? blocker)
    {
        if (blocker != null)
            State.Blockers.Add(blocker);
    }

    public static void UnblockUnload(object blocker)
    {
        State.Blockers.Remove(blocker);
        TryUnload();
    }

    static void TryUnload()
    {
        var state = State;
        if (state.Count == 0)
            return;
        // one that was destroyed without a word would hold it back for good
        if (state.Count >= ManyRequests)
            state.Blockers.RemoveWhere(b => b is Node { Gone: true } or Component { Gone: true });
        if (state.Blockers.Count > 0)
            return;
        state.Count = 0;
        ResourceUtils.Collect();
        state.Unloaded?.Invoke();
    }

    sealed class Requests
    {
        public readonly HashSet<object> Blockers = new(ReferenceEqualityComparer.Instance);
        public int Count;
        public Action? Unloaded;
    }
}

public static class ResourceUtils
{
    /// <summary>Cleans up between two scenes, a moment after the old one went.</summary>
    public static async Task UnloadUnusedAssets()
    {
        await Wait.Seconds(.1f, Loop.Real);
        Collect();
    }

    // assets go with their last user by themselves: what remains is garbage, collected beside the game
    internal static void Collect() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
}

/// <summary>Folders among the player's files.</summary>
public static class DefaultPaths
{
    /// <summary>Holds files that may be gone at the next start.</summary>
    public const string TemporaryDirectory = "temp";
}
