using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Data.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>A look that is ready for use: its figure is there, and what it does not say comes from the defaults.</summary>
public sealed class SkeletonViewInfo
{
    readonly Dictionary<AnimationType, string> animations;
    readonly SkinData skins;
    readonly string key;

    public SkeletonViewInfo(SkeletonViewData data, UnitsViewConfig config, Node template)
    {
        (Data, Template) = (data, template);
        key = data.Figure;
        Skeleton = Assets.Load<Look>(key);
        skins = data.SkinsOverrides ?? config.DefaultSkinNames;
        animations = new(config.DefaultAnimationNames);
        foreach (var (type, name) in data.AnimationsOverrides)
            animations[type] = name;
    }

    public SkeletonViewData Data { get; }

    /// <summary>The prototype of its views.</summary>
    public Node Template { get; }

    /// <summary>Null where the figure is missing: the unit fights unseen.</summary>
    public Look? Skeleton { get; }

    public string? GetAnimationName(AnimationType type) => animations.GetValueOrDefault(type);

    public string GetSkinName(bool isPlayer) => isPlayer ? skins.PlayerSkin : skins.EnemySkin;

    /// <summary>Bakes the figure, so that it need not come late.</summary>
    public Task Prepare() => Skeleton?.Prepare() ?? Task.CompletedTask;

    public void ReleaseResource()
    {
        if (Skeleton != null)
            Assets.Release(key);
    }
}

/// <summary>Keeps the looks of a battle.</summary>
public sealed class SkeletonsPreloader(UnitsViewConfig viewConfig, BattleConfig battleConfig)
{
    readonly Dictionary<string, SkeletonViewInfo> skeletons = [];
    readonly Dictionary<string, Node> templates = [];

    public SkeletonViewInfo GetSkeletonViewInfo(SkeletonViewData data)
    {
        if (!skeletons.TryGetValue(data.Id, out var info))
            skeletons[data.Id] = info = new(data, viewConfig, GetTemplate(data.TemplateOverride));
        return info;
    }

    /// <summary>Loads what a battle with these units needs and lets all else go.</summary>
    public void Preload(IEnumerable<UnitInfo> units)
    {
        var datas = units.SelectMany(GetSkeletonsData).DistinctBy(d => d.Id).ToList();
        foreach (var id in skeletons.Keys.Except(datas.Select(d => d.Id)).ToList())
        {
            skeletons[id].ReleaseResource();
            skeletons.Remove(id);
        }
        datas.ForEach(d => GetSkeletonViewInfo(d));
    }

    /// <summary>Bakes all of them. A battle that nobody sees does without.</summary>
    public Task Prepare() => Task.WhenAll(skeletons.Values.Select(s => s.Prepare()));

    /// <summary>The unit's look and those of who stands on it and whom it summons.</summary>
    IEnumerable<SkeletonViewData> GetSkeletonsData(UnitInfo unit)
    {
        IReadOnlyList<EcsComponent> components = unit.Data?.Components ?? unit.ObstacleInfo?.Data.Components ?? [];
        if ((unit.SkeletonData ?? components.OfType<SkeletonAssetComponent>().FirstOrDefault()?.Data) is { } own)
            yield return own;
        if (
            components.OfType<ISkeletonPreload>().FirstOrDefault() is { } other
            && viewConfig.GetSkeleton(other.IdSkeleton) is { } look
        )
            yield return look;
        foreach (var summoned in unit.Data?.Data.GetSummons() ?? [])
            if (summoned.GetComponent<SkeletonAssetComponent>() is { } asset)
                yield return asset.Data;
    }

    Node GetTemplate(string? key)
    {
        key ??= battleConfig.UnitAsset;
        if (!templates.TryGetValue(key, out var template))
            templates[key] = template = Templates.Build(key, Scenes.Limbo);
        return template;
    }
}
