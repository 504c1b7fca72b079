namespace Vendral.Toolkit.Pools;

/// <summary>A pool of copies of a template, which wait switched off under one object.</summary>
public class ComponentBehaviourPool<T> : Pool<T>
    where T : Component
{
    readonly Node root;

    public ComponentBehaviourPool(T template, int count, Node? root = null)
    {
        this.root = root ?? new Node($"~{typeof(T).Name}_pool");
        var prototype = Copy(template);
        prototype.Node.Name = $"~{typeof(T).Name}_proto_{prototype.Node.GetHashCode()}";
        Initialize(prototype, count);
    }

    /// <summary>The item is switched on; under a new parent it keeps its place in the world.</summary>
    public override T TakeItem(Node? root = null)
    {
        var item = base.TakeItem();
        if (root != null)
            item.Node.MoveTo(root, keepWorld: true);
        item.Node.Active = true;
        return item;
    }

    public override void Dispose()
    {
        Prototype.Node.Destroy();
        base.Dispose();
    }

    protected override T CreateItem(T prototype) => Copy(prototype);

    protected override void DisableItem(T item)
    {
        item.Node.MoveTo(root);
        item.Node.Active = false;
    }

    protected override void DestroyItem(T item) => item.Node.Destroy();

    T Copy(T original)
    {
        // not active anywhere before its first use, whatever the template is
        var copy = original.Node.Copy(Scenes.Limbo);
        copy.Active = false;
        copy.MoveTo(root);
        return copy.Need<T>();
    }
}

public interface IPoolActivityItem
{
    void Activate();
    void Deactivate();
}

/// <summary>Also tells its items when they are handed out and taken back.</summary>
public sealed class ComponentActivityPool<T>(T template, int count, Node? root = null)
    : ComponentBehaviourPool<T>(template, count, root)
    where T : Component, IPoolActivityItem
{
    public override T TakeItem(Node? root = null)
    {
        var item = base.TakeItem(root);
        item.Activate();
        return item;
    }

    protected override void DisableItem(T item)
    {
        base.DisableItem(item);
        item.Deactivate();
    }
}
