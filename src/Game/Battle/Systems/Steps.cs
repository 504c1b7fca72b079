using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Keeps a fault of one entity from all others: it is told, and the walk goes on.</summary>
static class Steps
{
    /// <param name="step">Takes its request off the entity first, or it would fail in every frame.</param>
    public static void EachApart<TSystem>(this Filter entities, TSystem system, Action<TSystem, Entity> step)
    {
        foreach (var entity in entities)
        {
            try
            {
                step(system, entity);
            }
            catch (Exception e)
            {
                Log.Write(new(LogLevel.Error, typeof(TSystem).Name, $"{NameOf(entity)} was passed over.", e));
            }
        }
    }

    /// <summary>For logs.</summary>
    public static string NameOf(Entity entity) =>
        entity.Try<UnitData>(out var data) ? data.UnitInfo.Id : entity.ShortEntityName();
}
