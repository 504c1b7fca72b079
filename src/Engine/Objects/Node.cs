namespace Vendral.Engine;

/// <summary>
/// An object of the game: a name, a place, ordered children (a later one is drawn on top) and components that give it
/// behaviour. Building it runs no hook until it and all above it are active.
/// </summary>
public sealed partial class Node
{
    readonly List<Node> children = [];
    readonly List<Component> components = [];
    bool active;

    /// <summary>Without a parent it stands in the current scene.</summary>
    public Node(string name = "", Node? parent = null, bool active = true)
    {
        Name = name;
        this.active = active;
        (parent ?? Scenes.Current).Adopt(this, null);
    }

    Node(string name) => Name = name;

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>Null for a scene's root and for what is gone.</summary>
    public Node? Parent { get; private set; }

    public ListView<Node> Children => new(children);
    public ListView<Component> Components => new(components);

    /// <summary>How many objects it lies in, one inside the other.</summary>
    internal int Level
    {
        get
        {
            var level = 0;
            for (var above = Parent; above != null; above = above.Parent)
                level++;
            return level;
        }
    }

    /// <summary>Destroyed, though it may still be named until the frame ends.</summary>
    public bool Gone { get; private set; }

    /// <summary>Active itself, and so is all above it.</summary>
    public bool ActiveInTree { get; private set; }

    /// <summary>Builds this object anew from where it was written; set by templates.</summary>
    internal Func<Node?, Node>? Source { get; set; }

    /// <summary>Has a part of the game whose fields name what is below; outer ones do not look further.</summary>
    internal bool IsScope { get; set; }

    /// <summary>Has had a component that concerns drawing; the others need not be asked in every picture.</summary>
    internal bool IsDrawn { get; private set; }

    /// <summary>When the player first came upon it since it was switched on; asked of screens.</summary>
    internal double? MetAt { get; set; }

    /// <summary>What its template only copies; it lies elsewhere and is never active.</summary>
    internal List<Node>? Prototypes { get; set; }

    /// <summary>The object's own switch.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || Gone)
                return;
            active = value;
            Follow();
            Layout.Touch(Parent);
        }
    }

    /// <summary>The place among the parent's children.</summary>
    public int Index
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent)
                return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            Layout.Touch(parent);
        }
    }

    /// <summary>The names from the root down, for messages.</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <summary>Adds a component that was filled before, since an active object creates it within this call.</summary>
    public T Add<T>(T component)
        where T : Component
    {
        component.Join(this);
        components.Add(component);
        IsDrawn |= component is Graphic or IDrawGroup or Canvas;
        if (ActiveInTree)
        {
            component.Create();
            if (ActiveInTree)
                component.Enable();
        }
        Layout.Touch(this);
        return component;
    }

    /// <summary>The first component of this class or interface.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>The same for a component that must be there.</summary>
    public T Need<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"{this} has no {typeof(T).Name}.");

    /// <summary>The nearest one, here or upwards.</summary>
    public T? Above<T>()
        where T : class
    {
        for (var node = this; node != null; node = node.Parent)
            if (node.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All here and below, parents first.</summary>
    public IEnumerable<T> Below<T>(bool inactive = false)
        where T : class
    {
        if (!inactive && !active)
            yield break;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found)
                yield return found;
        for (var i = 0; i < children.Count; i++)
            foreach (var found in children[i].Below<T>(inactive))
                yield return found;
    }

    /// <summary>The child at a path of names like "bar/fill".</summary>
    public Node? Child(string path)
    {
        var node = this;
        foreach (var name in path.Split('/'))
        {
            node = node.children.Find(c => c.Name == name);
            if (node == null)
                return null;
        }
        return node;
    }

    /// <summary>The first active one in any scene.</summary>
    public static T? Find<T>()
        where T : class => Scenes.All.SelectMany(s => s.Below<T>()).FirstOrDefault();

    public void MoveTo(Node? parent, bool keepWorld = false)
    {
        parent ??= Scenes.Current;
        if (Gone || parent == Parent)
            return;
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Path} cannot move below itself.");
        var world = World;
        parent.Adopt(this, Parent);
        if (keepWorld)
            World = world;
    }

    /// <summary>
    /// Builds the object's template once more. Its present state is not copied, but for its own switch; references
    /// inside it point into the copy.
    /// </summary>
    public Node Copy(Node? parent = null)
    {
        var source = Source ?? throw new InvalidOperationException($"{Path} was not built from a template.");
        // out of the tree until its switch is right, so that an inactive one runs no hook
        var copy = source(Scenes.Limbo);
        copy.Active = active;
        copy.MoveTo(parent);
        return copy;
    }

    /// <summary>Keeps it when scenes are replaced.</summary>
    public void Persist() => MoveTo(Scenes.Persistent, true);

    /// <summary>
    /// Takes the object out of the tree at once, with all that waits or moves for it; its last hooks run when the
    /// frame ends.
    /// </summary>
    public void Destroy()
    {
        if (Gone)
            return;
        var parent = Parent;
        parent?.children.Remove(this);
        Parent = null;
        End();
        Context.Current.Part<Tree>().Removed.Add(this);
        Layout.Touch(parent);
    }

    public override string ToString() => Path;

    internal static Node Root(string name) => new(name) { active = true, ActiveInTree = true };

    /// <summary>A root that is never active, nor is anything below it.</summary>
    internal static Node Detached(string name) => new(name);

    internal void Drop(Component component) => components.Remove(component);

    /// <summary>The last hooks of everything in it.</summary>
    internal void RunLast()
    {
        foreach (var component in components)
            component.RunLast();
        foreach (var child in children)
            child.RunLast();
    }

    void End()
    {
        Gone = true;
        foreach (var component in components.ToArray())
            component.End();
        foreach (var child in children)
            child.End();
        // they lie in limbo, where nobody else would ever look for them
        Prototypes?.ForEach(prototype => prototype.Destroy());
    }

    void Adopt(Node child, Node? from)
    {
        from?.Drop(child);
        children.Add(child);
        child.Parent = this;
        child.Moved();
        child.Follow();
        Layout.Touch(from);
        Layout.Touch(this);
    }

    /// <summary>Searches from the end: a pool hands out what came back last.</summary>
    void Drop(Node child)
    {
        var index = children.Count - 1;
        while (index >= 0 && children[index] != child)
            index--;
        if (index >= 0)
            children.RemoveAt(index);
    }

    /// <summary>Brings all below to what the switches say now.</summary>
    void Follow()
    {
        var on = active && Parent is { ActiveInTree: true };
        if (on == ActiveInTree)
            return;
        var lists = Context.Current.Part<Tree>().Lists;
        var changed = lists.Take();
        Mark(on, changed);
        if (on)
        {
            // all are created even if one of them switches its object off
            foreach (var node in changed)
                for (var i = 0; i < node.components.Count; i++)
                    node.components[i].Create();
            foreach (var node in changed)
                for (var i = 0; i < node.components.Count && node.ActiveInTree; i++)
                    node.components[i].Enable();
        }
        else
        {
            foreach (var node in changed)
                for (var i = 0; i < node.components.Count; i++)
                    node.components[i].Disable();
        }
        lists.Give(changed);
    }

    void Mark(bool on, List<Node> changed)
    {
        (ActiveInTree, MetAt) = (on, null);
        changed.Add(this);
        foreach (var child in children)
            if (child.active && child.ActiveInTree != on)
                child.Mark(on, changed);
    }
}
