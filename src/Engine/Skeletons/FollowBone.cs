namespace Vendral.Engine;

/// <summary>Keeps its object at a joint or point of a figure; it takes the place but never the turn.</summary>
public sealed class FollowBone : Component
{
    public SkeletonView? View { get; set; }

    public string Name { get; set; } = "";

    protected override void Enabled() => LateUpdate();

    protected override void LateUpdate()
    {
        if (View is { Gone: false } view && (view.Skeleton.Point(Name) ?? view.Skeleton.Bone(Name)) is { } place)
            Node.World = Vector2.Transform(place, view.Node.ToWorld);
    }
}
