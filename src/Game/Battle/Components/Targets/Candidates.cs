using System.Runtime.InteropServices;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Who passed some <see cref="SharedFilters"/> at one moment, and where each stood. All skills that searched then share
/// it; it is used again when the last has let go.
/// </summary>
public sealed class Candidates(Stack<Candidates> spare)
{
    readonly List<Entity> entities = [];
    readonly List<Vector2> places = [];
    int holders;

    public int Count => entities.Count;

    public void Add(Entity entity, Vector2 place)
    {
        entities.Add(entity);
        places.Add(place);
    }

    public void Hold() => holders++;

    public void Release()
    {
        if (--holders > 0)
            return;
        entities.Clear();
        places.Clear();
        spare.Push(this);
    }

    public bool Contains(Entity entity) => entities.Contains(entity);

    /// <summary>The first of several that are as near. There must be somebody.</summary>
    public Entity Nearest(Vector2 origin)
    {
        var all = CollectionsMarshal.AsSpan(places);
        var (nearest, least) = (0, float.PositiveInfinity);
        for (var i = 0; i < all.Length; i++)
            if (Vector2.DistanceSquared(all[i], origin) is var distance && distance < least)
                (nearest, least) = (i, distance);
        return entities[nearest];
    }

    /// <summary>Fills the list with those in reach, or with all.</summary>
    public void CopyTo(List<Entity> list, Reach? reach = null)
    {
        list.Clear();
        if (reach is not { } area)
            list.AddRange(entities);
        else
            for (var i = 0; i < places.Count; i++)
                if (area.Contains(places[i]))
                    list.Add(entities[i]);
    }

    /// <summary>Fills the list with all, the nearest first.</summary>
    public void CopyByDistanceTo(List<Entity> list, Vector2 origin)
    {
        CopyTo(list);
        TargetSorting.Sort(
            list,
            (places, origin),
            static (at, _, i) => Vector2.DistanceSquared(at.places[i], at.origin)
        );
    }
}
