using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Views;

/// <summary>A look that is ready for use: its figure is there, and what it does not say comes from the defaults.</summary>
public sealed class SkeletonViewInfo
{
    readonly Dictionary<AnimationType, string> animations;
    readonly SkinData skins;

    public SkeletonViewInfo(SkeletonViewData data, UnitsViewConfig config, Node prefab)
    {
        (SkeletonViewData, Prefab) = (data, prefab);
        Skeleton = Assets.Load<Look>(data.Figure);
        skins = data.SkinsOverrides ?? config.DefaultSkinNames;
        animations = new(config.DefaultAnimationNames);
        foreach (var (type, name) in data.AnimationsOverrides)
            animations[type] = name;
    }

    public SkeletonViewData SkeletonViewData { get; }

    public SkeletonPointsType SkeletonPointsType => SkeletonViewData.InitPointType;

    /// <summary>The template of its views.</summary>
    public Node Prefab { get; }

    /// <summary>Null where the figure is missing: the unit fights unseen.</summary>
    public Look? Skeleton { get; }

    public string? GetAnimationName(AnimationType type) => animations.GetValueOrDefault(type);

    public string GetSkinName(bool isPlayer) => isPlayer ? skins.PlayerSkin : skins.EnemySkin;

    /// <summary>Every kind of ground has a fog of its own.</summary>
    public static string GetSkinName(ObstacleType obstacle, LocationType ground) =>
        obstacle != ObstacleType.Fog
            ? "default"
            : ground switch
            {
                LocationType.Gloomy => "1",
                LocationType.Ruins => "2",
                LocationType.Desert => "3",
                LocationType.Snow => "4",
                _ => "5",
            };

    public void ReleaseResource()
    {
        if (Skeleton != null)
            Assets.Release(SkeletonViewData.Figure);
    }
}
