using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>The skills of a battle entity by their type, and the one that it performs now.</summary>
public struct Skills
{
    /// <summary>By type, in the order in which the types came. Made at first use.</summary>
    List<(SkillType Type, List<Entity> Entities)>? lists;

    /// <summary>Type None and no entity while it performs nothing.</summary>
    public (SkillType Type, Entity Entity) Current { get; private set; }

    public readonly Entity BaseSkill => TryGetSkill(SkillType.Base);
    public readonly Entity UltimateSkill => TryGetSkill(SkillType.Ultimate);
    public readonly Entity PassiveSkill => TryGetSkill(SkillType.Passive);

    public readonly IReadOnlyList<(SkillType Type, List<Entity> Entities)> Lists =>
        lists ?? (IReadOnlyList<(SkillType, List<Entity>)>)[];

    public void Init() => ResetCurrentSkill();

    public void Add(SkillType type, Entity entity)
    {
        lists ??= [];
        if (Find(type) is not { } list)
            lists.Add((type, list = []));
        if (!list.Contains(entity))
            list.Add(entity);
    }

    /// <summary>Takes out those that are gone, too.</summary>
    public readonly void Remove(Entity entity)
    {
        foreach (var (_, entities) in Lists)
            entities.RemoveAll(e => e == entity || !e.Exists);
    }

    /// <summary>The first one of the type, also when it is gone; no entity when there never was one.</summary>
    public readonly Entity TryGetSkill(SkillType type) => Find(type) is [var first, ..] ? first : default;

    public readonly IReadOnlyList<Entity>? PassiveSkills() => Find(SkillType.Passive);

    public void SetCurrentSkill(SkillType type, Entity entity) => Current = (type, entity);

    public void ResetCurrentSkill() => Current = (SkillType.None, default);

    /// <summary>The place among the skills of its type, or -1.</summary>
    public readonly int GetSkillIndex(SkillType type, Entity entity) => Find(type)?.IndexOf(entity) ?? 0;

    /// <summary>Those that run now.</summary>
    public readonly IEnumerable<Entity> CurrentSkills =>
        Lists.SelectMany(l => l.Entities).Where(e => e.Has<ExecutingTag>());

    /// <summary>All skills that exist, by type.</summary>
    public readonly Enumerator GetEnumerator() => new(this);

    readonly List<Entity>? Find(SkillType type)
    {
        if (lists != null)
            foreach (var list in lists)
                if (list.Type == type)
                    return list.Entities;
        return null;
    }

    public struct Enumerator(Skills skills)
    {
        SkillType type = SkillType.None;
        int index = -1;

        public Entity Current { get; private set; }

        public bool MoveNext()
        {
            for (; type <= SkillType.Hidden; type++, index = -1)
            {
                var list = skills.Find(type);
                while (++index < list?.Count)
                {
                    Current = list[index];
                    if (Current.Exists)
                        return true;
                }
            }
            return false;
        }
    }
}
