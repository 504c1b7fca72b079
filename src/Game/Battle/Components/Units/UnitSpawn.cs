using Vendral.Game.Battle.Flow;

namespace Vendral.Game.Battle.Components;

/// <summary>The entity is to become this unit, or obstacle.</summary>
public readonly record struct UnitSpawn(UnitInfo UnitInfo, Vector2 Position, int Line);

/// <summary>Asks for all units of a card. Whose they are says the unit; the player's requests have his tag, too.</summary>
/// <param name="Position">Null for where the side's units begin on that lane.</param>
/// <param name="Level">Above 0: a single unit, as strong as a card of that level.</param>
public readonly record struct SpawnPlayerUnit(UnitInfo Info, int Line, Vector2? Position = null, int Level = 0);

public static class SpawnExtensions
{
    /// <summary>An entity that is a unit before the next fight of this frame, or of the next one.</summary>
    public static Entity Spawn(this World world, UnitInfo unitInfo, Vector2 position, int line)
    {
        var entity = world.CreateEntity(EntityType.Battle);
        entity.Set(new UnitSpawn(unitInfo, position, line));
        return entity;
    }
}
