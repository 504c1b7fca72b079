/*
 * Keeps the selected targets in a pooled list that the struct owns: Init copies the given entities
 * and gives the former list back, and so does Reset with the last one.
 */
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Whom the next actions of the skill act on, for one frame.</summary>
public struct SelectedTargets : IReset<SelectedTargets>
{
    List<Entity>? entities;

    public readonly int Count => entities?.Count ?? 0;
    public readonly Entity this[int index] => entities![index];

    public void Init(IEnumerable<Entity> entities)
    {
        // The old list is released only after the copy, since the new entities may be read from
        // it.
        var old = this.entities;
        this.entities = entities.ToListPool();
        old.ReleaseListPool();
    }

    /// <summary>Passes over those that were destroyed since.</summary>
    public readonly Enumerator GetEnumerator() => new(entities);

    static void IReset<SelectedTargets>.Reset(ref SelectedTargets selected) => selected.entities.ReleaseListPool();

    public struct Enumerator(List<Entity>? entities)
    {
        int index = -1;

        public readonly Entity Current => entities![index];

        public bool MoveNext()
        {
            // Without a list the comparison with null is false, so the loop ends at once. Count
            // and the indexer, however, still include destroyed entities.
            while (++index < entities?.Count)
                if (Current.Exists)
                    return true;
            return false;
        }
    }
}
