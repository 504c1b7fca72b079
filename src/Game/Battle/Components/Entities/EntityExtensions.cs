namespace Vendral.Game.Battle.Components;

public enum EntityType
{
    /// <summary>Lives across battles.</summary>
    Const = 0,

    /// <summary>Goes when its battle is left.</summary>
    Battle = 1,
}

public static class EntityExtensions
{
    public static Entity CreateEntity(this World world, EntityType type)
    {
        var entity = world.New();
        if (type == EntityType.Battle)
            entity.Get<BattleEntity>();
        else if (type == EntityType.Const)
            entity.Get<ConstEntity>();
        return entity;
    }

    /// <summary>Puts a tag on, or takes it off.</summary>
    public static void Tag<T>(this Entity entity, bool isOn)
        where T : struct
    {
        if (isOn)
            entity.Get<T>();
        else
            entity.Remove<T>();
    }

    public static bool IsDead(this Entity entity) => entity.Has<DeadTag>();

    /// <summary>A short name for logs.</summary>
    public static string ShortEntityName(this Entity entity) =>
        entity == default ? "Entity-Null"
        : entity.Exists ? $"Entity-{entity.Id}:{entity.Age}"
        : "Entity-NonAlive";
}
