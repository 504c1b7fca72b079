using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>The skills of a battle entity by their type, and the one that it performs now.</summary>
public struct Skills
{
    /// <summary>By type, then in the order in which they came. One array, since every frame walks it several times.</summary>
    (SkillType Type, Entity Entity)[]? entries;

    /// <summary>Type None and no entity while it performs nothing.</summary>
    public (SkillType Type, Entity Entity) Current { get; private set; }

    public readonly Entity BaseSkill => TryGetSkill(SkillType.Base);
    public readonly Entity UltimateSkill => TryGetSkill(SkillType.Ultimate);
    public readonly Entity PassiveSkill => TryGetSkill(SkillType.Passive);

    /// <summary>Those that are gone, too.</summary>
    public readonly ReadOnlySpan<(SkillType Type, Entity Entity)> Entries => entries;

    public void Init() => ResetCurrentSkill();

    public void Add(SkillType type, Entity entity)
    {
        if (Entries.Contains((type, entity)))
            return;
        var place = 0;
        while (place < Entries.Length && Entries[place].Type <= type)
            place++;
        entries = [.. Entries[..place], (type, entity), .. Entries[place..]];
    }

    /// <summary>Takes out those that are gone, too.</summary>
    public void Remove(Entity entity) =>
        entries = Array.FindAll(entries ?? [], e => e.Entity != entity && e.Entity.Exists);

    /// <summary>The first one of the type, also when it is gone; no entity when there never was one.</summary>
    public readonly Entity TryGetSkill(SkillType type)
    {
        foreach (var entry in Entries)
            if (entry.Type == type)
                return entry.Entity;
        return default;
    }

    public readonly IEnumerable<Entity> PassiveSkills() => OfType(SkillType.Passive);

    public void SetCurrentSkill(SkillType type, Entity entity) => Current = (type, entity);

    public void ResetCurrentSkill() => Current = (SkillType.None, default);

    /// <summary>All skills that exist, by type.</summary>
    public readonly Enumerator GetEnumerator() => new(entries ?? []);

    readonly IEnumerable<Entity> OfType(SkillType type) =>
        (entries ?? []).Where(e => e.Type == type).Select(e => e.Entity);

    public struct Enumerator((SkillType Type, Entity Entity)[] entries)
    {
        int index = -1;

        public readonly Entity Current => entries[index].Entity;

        public bool MoveNext()
        {
            while (++index < entries.Length)
                if (Current.Exists)
                    return true;
            return false;
        }
    }
}
