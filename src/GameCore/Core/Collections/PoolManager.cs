namespace Vendral.GameCore.Core;

/// <summary>
/// Rents copies of templates that come and go many times a minute. Those given back wait under one object that
/// outlives all scenes.
/// </summary>
public sealed class PoolManager
{
    readonly Dictionary<Node, Pool<Node>> templateLookup = [];

    /// <summary>The template of every copy that is out.</summary>
    readonly Dictionary<Node, Node> instanceLookup = [];

    public PoolManager()
    {
        Root = new("~~PoolManager");
        Root.Persist();
    }

    public Node Root { get; }

    /// <summary>Makes copies beforehand. They are active if the template is.</summary>
    public void WarmPool(Node objectTemplate, int size)
    {
        var pool = new Pool<Node>(() => objectTemplate.Copy(Root), drop: copy => copy.Destroy());
        if (!templateLookup.TryAdd(objectTemplate, pool))
            throw new InvalidOperationException($"Pool for {objectTemplate.Name} has already been created");
        var copies = Enumerable.Range(0, size).Select(_ => pool.Take()).ToList();
        copies.ForEach(pool.Give);
    }

    public Node SpawnObject(Node objectTemplate, bool isActivate = true) =>
        SpawnObject(objectTemplate, default, 0, null, isActivate);

    /// <summary>Without a parent it stays under <see cref="Root"/>.</summary>
    public Node SpawnObject(Node objectTemplate, Vector2 position, float rotation, Node? parent, bool isActivate = true)
    {
        if (!templateLookup.TryGetValue(objectTemplate, out var pool))
        {
            WarmPool(objectTemplate, 1);
            pool = templateLookup[objectTemplate];
        }
        var copy = pool.Take();
        for (; copy.Gone; copy = pool.Take())
            Logger.Warning(nameof(PoolManager), $"из пула был уничтожен объект, созданный от {objectTemplate.Name}!!!");
        instanceLookup[copy] = objectTemplate;
        copy.MoveTo(parent ?? Root);
        copy.World = position;
        copy.Angle = rotation;
        copy.Active = isActivate;
        return copy;
    }

    /// <summary>Puts a copy away that stays rented.</summary>
    public void DeactiveObject(Node clone)
    {
        clone.Active = false;
        clone.MoveTo(Root);
        clone.World = default;
        clone.Angle = 0;
    }

    /// <summary>False for what was not rented here, which is put away all the same.</summary>
    public bool ReleaseObject(Node clone)
    {
        DeactiveObject(clone);
        clone.Scale = Vector2.One;
        if (!instanceLookup.Remove(clone, out var template))
        {
            Logger.Warning(nameof(PoolManager), $"No pool contains the object: {clone.Name}");
            return false;
        }
        templateLookup[template].Give(clone);
        return true;
    }

    /// <summary>Destroys all copies of a template, which may be named by one that is out.</summary>
    public void ClearObjects(Node? objectTemplate)
    {
        if (objectTemplate == null)
            return;
        var template = instanceLookup.GetValueOrDefault(objectTemplate, objectTemplate);
        if (!templateLookup.TryGetValue(template, out var pool))
            return;
        pool.Clear();
        foreach (var copy in instanceLookup.Where(i => i.Value == template).Select(i => i.Key).ToList())
        {
            instanceLookup.Remove(copy);
            copy.Destroy();
        }
    }

    public void ClearAllObjectsFromPool()
    {
        foreach (var template in templateLookup.Keys)
            ClearObjects(template);
        templateLookup.Clear();
    }

    /// <summary>How many copies of a template there are, in use or not.</summary>
    public int GetCountSize(Node objectTemplate) =>
        templateLookup.TryGetValue(objectTemplate, out var pool) ? pool.Free + Used(objectTemplate) : 0;

    public int GetAllCountSize() => templateLookup.Keys.Sum(GetCountSize);

    public void PrintStatus()
    {
        foreach (var template in templateLookup.Keys)
            Logger.Log(nameof(PoolManager), $"{template.Name}: {Used(template)} of {GetCountSize(template)} in use");
    }

    int Used(Node template) => instanceLookup.Values.Count(t => t == template);
}
