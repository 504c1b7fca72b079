namespace Vendral.Game;

// What entities of all kinds have: those of battles, and the labs and bonuses that live between them.

public enum EntityType
{
    /// <summary>Lives across battles.</summary>
    Const = 0,

    /// <summary>Goes when its battle is left.</summary>
    Battle = 1,
}

/// <summary>The entity outlives battles.</summary>
public struct ConstEntity;

/// <summary>The entity belongs to the battle that goes on.</summary>
public struct BattleEntity;

/// <summary>The entity, and all that it owns, goes at the end of this frame.</summary>
public struct Destroy;

/// <summary>On a skill, lab or bonus: all triggers agreed. Only such skills are chosen.</summary>
public struct ReadyToActivateTag;

/// <summary>A run is under way.</summary>
public struct ExecutingTag;

/// <summary>The run is to be undone.</summary>
public struct CancelExecutingTag;

/// <summary>For one frame: the triggers begin again.</summary>
public struct ResetTriggersTag;

public static class Entities
{
    public static Entity CreateEntity(this World world, EntityType type)
    {
        var entity = world.New();
        if (type == EntityType.Battle)
            entity.Tag<BattleEntity>();
        else if (type == EntityType.Const)
            entity.Tag<ConstEntity>();
        return entity;
    }

    /// <summary>Puts a tag on, or takes it off.</summary>
    public static void Tag<T>(this Entity entity, bool isOn = true)
        where T : struct
    {
        if (isOn)
            entity.Get<T>();
        else
            entity.Remove<T>();
    }
}
