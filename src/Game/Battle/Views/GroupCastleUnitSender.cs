using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// The view of a castle or tower on which somebody stands: both do what the building is told. Its skills wait for the moments
/// of the person's animations.
/// </summary>
public sealed class GroupCastleUnitSender(UnitView castle) : IUnitController, IUnitViewController
{
    /// <summary>Null until his view is ready.</summary>
    UnitView? unit;

    public string Id => castle.Id;
    public IUnitMoveController UnitMoveController => castle.UnitMoveController;
    public IUnitViewController UnitViewController => this;
    public Node Node => castle.Node;
    public Node RenderRoot => castle.Figure.RenderRoot;
    public Vector2 HitPosition => castle.HitPosition;
    public Vector2 DamageInfoPosition => castle.DamageInfoPosition;

    /// <summary>Puts him on the building, as soon as both are there.</summary>
    public bool TryInjectGroupActivation(UnitView member)
    {
        var (below, above) = (castle.Figure, member.Figure);
        if (!below.IsAllInit || !above.TryAddListenerEventAnimation(castle.Entity))
            return false;
        unit = member;
        below.TryEquipObject(member.Node);
        castle.Entity.Set(member.Entity.Get<SkeletonPointsData>());
        above.PlayAnimation(below.GetCurrentAnimationType().Needed(), forceAnimation: true);
        above.FsmSwitchService.Follow(below.FsmSwitchService);
        return true;
    }

    public void SetTarget(Entity? target)
    {
        unit?.SetTarget(target);
        castle.SetTarget(target);
    }

    public float GetAnimationDuration(AnimationType aniKey) => (unit ?? castle).Figure.GetAnimationDuration(aniKey);

    public AnimationType? GetCurrentAnimationType() => (unit ?? castle).Figure.GetCurrentAnimationType();

    public bool CheckCurrentAnimation(AnimationType aniKey, bool subAnimation) =>
        (unit ?? castle).Figure.CheckCurrentAnimation(aniKey, subAnimation);

    public void PlayAnimation(
        AnimationType aniKey,
        int repeatCount,
        float timeScale,
        bool subAnimation,
        bool forceAnimation,
        bool ignoreLastLoopTrack
    )
    {
        unit?.Figure.PlayAnimation(aniKey, repeatCount, timeScale, subAnimation, forceAnimation, ignoreLastLoopTrack);
        castle.Figure.PlayAnimation(aniKey, repeatCount, timeScale, subAnimation, forceAnimation, ignoreLastLoopTrack);
    }

    public void ResetAnimationState(bool subAnimation)
    {
        unit?.Figure.ResetAnimationState(subAnimation);
        castle.Figure.ResetAnimationState(subAnimation);
    }

    public void AddColor(Colour color)
    {
        unit?.Figure.AddColor(color);
        castle.Figure.AddColor(color);
    }

    public void RemoveColor(Colour color)
    {
        unit?.Figure.RemoveColor(color);
        castle.Figure.RemoveColor(color);
    }

    public bool FacesLeft => castle.Figure.FacesLeft;

    public Colour GetColor() => castle.Figure.GetColor();
}

/// <summary>The entity's view is to join a building.</summary>
public readonly record struct InjectGroup(GroupCastleUnitSender Group);

/// <summary>Offers persons to their buildings until these take them.</summary>
sealed class InjectGroupAnimationSystem : ISystem
{
    [With(typeof(InjectGroup), typeof(UnitController))]
    readonly Filter members = null!;

    public void Run()
    {
        foreach (var member in members)
            if (
                member.Get<UnitController>().View is UnitView view
                && member.Get<InjectGroup>().Group.TryInjectGroupActivation(view)
            )
                member.Remove<InjectGroup>();
    }
}
