/*
 * Components enter through Follow, and the loop then calls their hooks at fixed steps of the
 * frame. Entries are not taken out when a component goes: each run skips and drops those that are
 * stale or gone. What is destroyed waits in the two public lists until the Remove step runs its
 * last hooks.
 */
namespace Vendral.Engine;

/// <summary>Runs the hooks of all components, step by step.</summary>
sealed class Tree
{
    /// <summary>
    /// Remembers the component's Life at entry; once that number changes, the entry no longer
    /// counts.
    /// </summary>
    readonly record struct Entry(Component Component, int Life)
    {
        public bool IsStale => Component.Life != Life;
    }

    readonly List<Entry> starting = [];
    readonly List<Entry> fixedSteps = [];
    readonly List<Entry> updates = [];
    readonly List<Entry> lateUpdates = [];

    public readonly List<Node> Removed = [];
    public readonly List<Component> RemovedComponents = [];

    /// <summary>For the objects that one switch concerns; their hooks may throw further switches.</summary>
    public readonly Pool<List<Node>> Lists = new(() => [], give: list => list.Clear());

    public Tree()
    {
        Loop.At(FrameStep.Start, Start);
        Loop.At(FrameStep.Fixed, () => Run(fixedSteps, Component.RunFixedStep));
        Loop.At(FrameStep.Update, () => Run(updates, Component.RunUpdate));
        Loop.At(FrameStep.LateUpdate, () => Run(lateUpdates, Component.RunLateUpdate));
        Loop.At(FrameStep.Remove, Remove);
    }

    public void Follow(Component component, Hooks hooks)
    {
        var entry = new Entry(component, component.Life);
        if (!component.HasStarted)
            starting.Add(entry);
        if (hooks.Fixed)
            fixedSteps.Add(entry);
        if (hooks.Updates)
            updates.Add(entry);
        if (hooks.Late)
            lateUpdates.Add(entry);
    }

    /// <summary>What a start builds starts in the same step.</summary>
    void Start()
    {
        for (var i = 0; i < starting.Count; i++)
            if (!starting[i].IsStale)
                starting[i].Component.Start();
        starting.Clear();
    }

    static void Run(List<Entry> list, Action<Component> hook)
    {
        // The count is taken first, so entries added by a hook wait for the next run. Kept ones
        // move forward over dropped ones: of 5 with 2 stale, 3 stay, and one added meanwhile
        // slides to index 3.
        var (count, kept) = (list.Count, 0);
        for (var i = 0; i < count; i++)
        {
            var entry = list[i];
            if (entry.IsStale || entry.Component.Gone)
                continue;
            list[kept++] = entry;
            // One that is off or not yet started keeps its entry and is only passed over.
            if (entry.Component is { On: true, HasStarted: true } component)
                component.Run(hook);
        }
        list.RemoveRange(kept, count - kept);
    }

    void Remove()
    {
        // a last hook may destroy more
        for (var i = 0; i < RemovedComponents.Count; i++)
            RemovedComponents[i].RunLast();
        RemovedComponents.Clear();
        // Components that these hooks add to the other list, already emptied, wait for the next
        // Remove step.
        for (var i = 0; i < Removed.Count; i++)
            Removed[i].RunLast();
        Removed.Clear();
    }
}
