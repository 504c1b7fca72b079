using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>The object of a unit, castle or obstacle. It serves one after the other.</summary>
public class UnitView : Component, IUnitController
{
    /// <summary>Whose view it is.</summary>
    public Entity Entity { get; private set; }
    public string Id => Entity.Try<UnitData>(out var data) ? data.UnitInfo.Id : "";

    /// <summary>Whom it turns to while it stands.</summary>
    public Entity? Target { get; private set; }
    public UnitViewController Figure => field ??= Node.Need<UnitViewController>();
    public IUnitMoveController UnitMoveController => field ??= Node.Need<IUnitMoveController>();
    public IUnitViewController UnitViewController => Figure;
    public Vector2 HitPosition => Figure.HitPosition;
    public Vector2 DamageInfoPosition => Figure.DamageInfoPosition;

    public void SetTarget(Entity? target) => Target = target;

    public virtual void InjectActivation(Entity entity, SkeletonViewInfo info, string skinName)
    {
        (Entity, Target) = (entity, null);
        UnitMoveController.SetDeathState(false);
        Figure.InjectActivation(this, info, skinName);
    }

    /// <summary>Gives the unit up.</summary>
    public virtual void Disable()
    {
        Figure.Disable();
        Node.Get<FollowBone>()?.Remove();
    }
}
