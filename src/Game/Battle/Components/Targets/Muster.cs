namespace Vendral.Game.Battle.Components;

/// <summary>
/// Everybody whom skills could find in one pass of the battle, and where he stands. Shared filters cannot tell the
/// members of a <see cref="Party"/> apart, so each is asked for a party, not for an army.
/// </summary>
public sealed class Muster
{
    readonly List<(Entity Entity, Vector2 Place, int Party)> all = [];
    readonly Dictionary<Party, int> numbers = [];
    readonly List<Entity> speakers = [];
    readonly List<bool> passes = [];

    public bool IsEmpty => all.Count == 0;

    public void Add(Filter filter)
    {
        foreach (var entity in filter)
        {
            var party = Party.Of(entity);
            if (!numbers.TryGetValue(party, out var number))
            {
                numbers[party] = number = speakers.Count;
                speakers.Add(entity);
            }
            all.Add((entity, entity.Get<Position>(), number));
        }
    }

    /// <summary>Adds those who pass the skill's shared filters, in their order.</summary>
    public void Select(TargetFilterTasksContainer filters, Entity skill, Entity invoker, Candidates candidates)
    {
        passes.Clear();
        foreach (var speaker in speakers)
            passes.Add(filters.PassesShared(speaker, skill, invoker));
        foreach (var (entity, place, party) in all)
            if (passes[party])
                candidates.Add(entity, place);
    }

    public void Clear()
    {
        all.Clear();
        numbers.Clear();
        speakers.Clear();
    }

    /// <summary>All of a target that <see cref="SharedFilters"/> look at.</summary>
    readonly record struct Party(int Line, bool IsPlayer, bool IsAI, bool IsDead, bool IsLeaving, bool IsCastle)
    {
        public static Party Of(Entity entity) =>
            new(
                entity.Try<AssignedLine>(out var line) ? line.Value : 0,
                entity.Has<PlayerTag>(),
                entity.Has<AITag>(),
                entity.IsDead(),
                entity.Has<Destroy>(),
                ExcludeShipFilterTask.IsCastle(entity)
            );
    }
}
