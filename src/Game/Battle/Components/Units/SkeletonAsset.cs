using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>How the entity looks. It is used up when its view is made.</summary>
public readonly record struct SkeletonAsset(SkeletonViewData Data);

public sealed class SkeletonAssetComponent : EcsComponent<SkeletonAsset>
{
    public SkeletonViewData Data { get; init; } = null!;

    protected override SkeletonAsset GetComponent(Entity entity, OverridesContainer? overrides) => new(Data);
}
