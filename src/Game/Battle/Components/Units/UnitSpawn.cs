using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

/// <summary>The entity is to become this unit, or obstacle.</summary>
public readonly record struct UnitSpawn(UnitInfo UnitInfo, Vector2 Position, int Line);

/// <summary>Asks for all units of a card. Whose they are says the unit; the player's requests have his tag, too.</summary>
/// <param name="Position">Null for where the side's units begin on that lane.</param>
/// <param name="Level">Above 0: a single unit, as strong as a card of that level.</param>
public readonly record struct SpawnPlayerUnit(UnitInfo Info, int Line, Vector2? Position = null, int Level = 0);

/// <summary>
/// How a rule of battle brings a single unit. Who plays a whole card asks by <see cref="SpawnPlayerUnit"/>, and a skill
/// calls units by <see cref="SummonUnitAction"/>.
/// </summary>
public static class SpawnExtensions
{
    /// <summary>The entity becomes the unit before the battle's rules run next, in this frame or the one after it.</summary>
    public static Entity Spawn(this World world, UnitInfo unitInfo, Vector2 position, int line)
    {
        var entity = world.CreateEntity(EntityType.Battle);
        entity.Set(new UnitSpawn(unitInfo, position, line));
        return entity;
    }

    /// <summary>The same for the unit of a card, which is as strong as the card and the wave say.</summary>
    /// <param name="level">0 for that of its side's card.</param>
    public static Entity SpawnCard(
        this World world,
        UnitInfo card,
        Vector2 position,
        int line,
        StorylineBattleInfo? battle,
        int level = 0
    )
    {
        var properties = new Dictionary<UnitPropertyKey, float>();
        foreach (var property in battle?.WaveData.WaveProperties ?? [])
            properties[property.Key] = property.Value;
        var unit = world.Spawn(card, position, line);
        unit.Get<UnitWaveInfo>();
        unit.Tag<AwaitsCardStatsTag>();
        unit.Get<PendingUpgrade>().Init(properties);
        unit.Get<PendingUpgrade>().SetLevel(level);
        return unit;
    }
}
