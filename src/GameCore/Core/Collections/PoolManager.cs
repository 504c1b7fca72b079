namespace Vendral.GameCore.Core;

/// <summary>
/// Rents copies of templates that come and go many times a minute. Those given back wait under one object that
/// outlives all scenes.
/// </summary>
public sealed class PoolManager
{
    readonly Dictionary<Node, ObjectPool<Node>> templateLookup = [];

    /// <summary>The pool of every copy that is out.</summary>
    readonly Dictionary<Node, ObjectPool<Node>> instanceLookup = [];

    public PoolManager()
    {
        Root = new("~~PoolManager");
        Root.Persist();
    }

    public Node Root { get; }

    /// <summary>Makes copies beforehand. They are active if the template is.</summary>
    public void WarmPool(Node objectTemplate, int size)
    {
        if (templateLookup.ContainsKey(objectTemplate))
            throw new InvalidOperationException($"Pool for {objectTemplate.Name} has already been created");
        templateLookup[objectTemplate] = new(() => objectTemplate.Copy(Root), size);
    }

    /// <summary>Without a parent it stays under <see cref="Root"/>.</summary>
    public Node SpawnObject(Node objectTemplate, Vector2 position, float rotation, Node? parent, bool isActivate = true)
    {
        if (!templateLookup.TryGetValue(objectTemplate, out var pool))
        {
            WarmPool(objectTemplate, 1);
            pool = templateLookup[objectTemplate];
        }
        var copy = pool.GetItem();
        if (copy.Gone)
        {
            Logger.Warning(nameof(PoolManager), $"из пула был уничтожен объект, созданный от {objectTemplate.Name}!!!");
            copy = pool.RepairLastItem();
        }
        instanceLookup[copy] = pool;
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
        if (!instanceLookup.Remove(clone, out var pool))
        {
            Logger.Warning(nameof(PoolManager), $"No pool contains the object: {clone.Name}");
            return false;
        }
        pool.ReleaseItem(clone);
        return true;
    }

    /// <summary>Destroys all copies of a template, which may be named by one that is out.</summary>
    public void ClearObjects(Node? objectTemplate)
    {
        if (objectTemplate == null)
            return;
        var pool = instanceLookup.GetValueOrDefault(objectTemplate) ?? templateLookup.GetValueOrDefault(objectTemplate);
        pool?.Clear();
        foreach (var (copy, from) in instanceLookup)
            if (from == pool)
                instanceLookup.Remove(copy);
    }

    public void ClearAllObjectsFromPool()
    {
        foreach (var template in templateLookup.Keys)
            ClearObjects(template);
        templateLookup.Clear();
    }

    /// <summary>How many copies of a template there are, in use or not.</summary>
    public int GetCountSize(Node objectTemplate) => templateLookup.GetValueOrDefault(objectTemplate)?.Count ?? 0;

    public int GetAllCountSize() => templateLookup.Values.Sum(pool => pool.Count);

    public void PrintStatus()
    {
        foreach (var (template, pool) in templateLookup)
            Logger.Log(nameof(PoolManager), $"{template.Name}: {pool.CountUsedItems} of {pool.Count} in use");
    }
}
