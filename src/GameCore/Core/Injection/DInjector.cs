namespace Vendral.GameCore.Core;

/// <summary>Adds and finds objects by the tag of their root.</summary>
public static class DI
{
    public static void Add<T>(T? obj, string tag)
        where T : class => DInjector.GetCompositionRoot(tag).Add(obj);

    public static T? Get<T>(string tag)
        where T : class => DInjector.GetCompositionRoot(tag).Get<T>();

    /// <summary>For what must be there: fails with the name of the type.</summary>
    public static T Need<T>(string tag = "core")
        where T : class => Get<T>(tag).Needed();
}

/// <summary>
/// A service of the root "core", looked up at first use and again as long as there is none. One that belongs to a screen
/// goes with it, and the screen's next opening brings another.
/// </summary>
public sealed class LazyInject<T>
    where T : class
{
    T? value;

    /// <summary>Fails with the name of the type where the service is not there.</summary>
    public T Value => OrNull.Needed();

    /// <summary>For callers that do without the service, as a battle without a window does without sound.</summary>
    public T? OrNull => value is null or Component { Gone: true } ? value = DI.Get<T>("core") : value;
}

/// <summary>The game's roots by tag.</summary>
public static class DInjector
{
    static Roots State => Context.Current.Part<Roots>();

    public static event Action<CompositionRoot> OnRootCreated
    {
        add => State.OnRootCreated += value;
        remove => State.OnRootCreated -= value;
    }

    /// <summary>Null when the tag is taken.</summary>
    public static CompositionRoot? CreateCompositionRoot(string tag)
    {
        var root = new CompositionRoot(tag);
        if (!State.RootByTag.TryAdd(tag, root))
        {
            Log.Error(nameof(DInjector), $"Create CompositionRoot with tag \"{tag}\" twice.");
            return null;
        }
        State.OnRootCreated?.Invoke(root);
        return root;
    }

    public static void DestroyCompositionRoot(CompositionRoot? root)
    {
        if (root is not { Disposed: false })
            return;
        State.RootByTag.Remove(root.Tag);
        root.Dispose();
    }

    public static void SetRootDependency(CompositionRoot root, string dependencyTag) =>
        root.SetDependency(State.RootByTag.GetValueOrDefault(dependencyTag));

    public static bool HasRootWithTag(string tag) => State.RootByTag.ContainsKey(tag);

    /// <summary>Fails for a tag without a root.</summary>
    public static CompositionRoot GetCompositionRoot(string tag)
    {
        var state = State;
        if (state.LastRoot is { Disposed: false } last && last.Tag == tag)
            return last;
        return state.LastRoot = state.RootByTag[tag];
    }

    sealed class Roots
    {
        public readonly Dictionary<string, CompositionRoot> RootByTag = [];
        public CompositionRoot? LastRoot;
        public Action<CompositionRoot>? OnRootCreated;
    }
}
