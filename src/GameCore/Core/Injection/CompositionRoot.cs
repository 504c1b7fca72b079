namespace Vendral.GameCore.Core;

public interface ICompositionRoot
{
    string Tag { get; }

    void Add<T>(T? obj)
        where T : class;

    T? Get<T>()
        where T : class;
}

/// <summary>
/// Holds one object for a type, under exactly that type: what was added as a class is not found by its interface.
/// What the root lacks it asks of the root it depends on. A component that was destroyed is not found any more.
/// </summary>
public sealed class CompositionRoot(string tag) : ICompositionRoot, IDisposable
{
    readonly Dictionary<Type, object> objectByType = [];
    readonly List<CompositionRoot> childs = [];
    CompositionRoot? dependency;

    public string Tag { get; } = tag;
    public bool Disposed { get; private set; }

    public void Add<T>(T? obj)
        where T : class
    {
        if (obj != null)
            Add(typeof(T), obj);
    }

    public void Add(Type type, object obj)
    {
        if (!Disposed)
            objectByType[type] = obj;
    }

    public T? Get<T>()
        where T : class
    {
        for (var root = this; root is { Disposed: false }; root = root.dependency)
            if (root.objectByType.TryGetValue(typeof(T), out var obj))
                return obj is Component { Gone: true } ? null : obj as T;
        return null;
    }

    public void SetDependency(CompositionRoot? dependencyRoot)
    {
        var refusal = this switch
        {
            { Disposed: true } => $"Can't set dependncy to Disposed CompositionRoot. Tag \"{Tag}\"",
            _ when dependencyRoot == this => $"Can't set as dependency root as self. Tag \"{Tag}\"",
            _ when dependencyRoot is not { Disposed: false } => "Can't set null or Disposed Root",
            _ when HasChild(dependencyRoot) =>
                $"Can't set as dependency own child. Tag \"{Tag}\", DependencyTag \"{dependencyRoot.Tag}\"",
            _ => null,
        };
        if (refusal != null)
        {
            Log.Warn(nameof(CompositionRoot), refusal);
            return;
        }
        dependency?.childs.Remove(this);
        dependency = dependencyRoot;
        dependencyRoot.Needed().childs.Add(this);
    }

    /// <summary>Grandchildren count, too: a look-up would go round a ring for ever.</summary>
    bool HasChild(CompositionRoot root) => childs.Exists(child => child == root || child.HasChild(root));

    public void Dispose()
    {
        if (Disposed)
            return;
        objectByType.Clear();
        foreach (var child in childs)
            child.dependency = null;
        childs.Clear();
        dependency?.childs.Remove(this);
        dependency = null;
        Disposed = true;
    }
}
