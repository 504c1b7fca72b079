using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Views;

/// <summary>Keeps the looks of a battle, until one comes that does not need them.</summary>
public sealed class SkeletonsPreloader(
    UnitsViewConfig viewConfig,
    UnitPrefabsPreloader unitsView,
    ObstaclePrefabsPreloader obstaclesView
)
{
    readonly Dictionary<string, SkeletonViewInfo> skeletons = [];

    public IReadOnlyCollection<string> LoadedIds => skeletons.Keys;

    /// <summary>Loads a look that nobody foresaw.</summary>
    public SkeletonViewInfo GetSkeletonViewInfo(SkeletonViewData data) => GetSkeletonViewInfo(data, null);

    /// <param name="obstacle">What it shows, if that is no unit.</param>
    public SkeletonViewInfo GetSkeletonViewInfo(SkeletonViewData data, ObstacleType? obstacle)
    {
        if (skeletons.TryGetValue(data.Id, out var info))
            return info;
        var prefab = obstacle is { } type ? obstaclesView.GetPrefab(type, data) : unitsView.GetPrefab(data);
        return skeletons[data.Id] = new(data, viewConfig, prefab);
    }

    /// <summary>Lets all looks go but these.</summary>
    public void Unload(IEnumerable<string> neededIds)
    {
        foreach (var id in LoadedIds.Except(neededIds).ToList())
        {
            skeletons[id].ReleaseResource();
            skeletons.Remove(id);
        }
    }

    /// <summary>The look of a unit or obstacle, and those of who stands on it and whom it summons.</summary>
    public IEnumerable<SkeletonViewData> GetSkeletonsData(UnitInfo unit)
    {
        IReadOnlyList<EcsComponent> components = unit.Data?.Components ?? unit.ObstacleInfo?.Data.Components ?? [];
        if ((unit.SkeletonData ?? components.OfType<SkeletonAssetComponent>().FirstOrDefault()?.Data) is { } own)
            yield return own;
        if (
            (unit.Crew?.IdSkeleton ?? components.OfType<ISkeletonPreload>().FirstOrDefault()?.IdSkeleton) is { } other
            && viewConfig.GetSkeleton(other) is { } look
        )
            yield return look;
        foreach (var summoned in unit.Data?.Data.GetSummons() ?? [])
            if (summoned.GetComponent<SkeletonAssetComponent>() is { } asset)
                yield return asset.Data;
    }
}
