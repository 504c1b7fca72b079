using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Components;

/// <summary>Ties an entity to its view, once there is one.</summary>
public struct UnitController
{
    public Entity Entity { get; private set; }
    public IUnitController? View { get; private set; }
    public readonly IUnitMoveController? Move => View?.UnitMoveController;
    public readonly IUnitViewController? Animation => View?.UnitViewController;

    public void Init(Entity entity, IUnitController view) => (Entity, View) = (entity, view);
}
