using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>Lets each beam leap on to the next target.</summary>
sealed class CreateReboundBeamSystem : ISystem
{
    [With(typeof(CreateRebound), typeof(Rebound))]
    readonly Filter requests = null!;

    public void Run() => requests.EachApart(this, static (_, entity) => Leap(entity));

    static void Leap(Entity entity)
    {
        var (request, rebound) = (entity.Get<CreateRebound>(), entity.Get<Rebound>());
        entity.Remove<CreateRebound>();
        if (request.Target.Exists && rebound.Skill.Exists)
            rebound.Task.Needed().CreateBeam(entity, request, rebound, entity.World);
    }
}
