namespace Vendral.Game.Battle.Components;

public static class EntityExtensions
{
    public static bool IsDead(this Entity entity) => entity.Has<DeadTag>();

    /// <summary>A short name for logs.</summary>
    public static string ShortEntityName(this Entity entity) =>
        entity == default ? "Entity-Null"
        : entity.Exists ? $"Entity-{entity.Id}:{entity.Age}"
        : "Entity-NonAlive";
}
