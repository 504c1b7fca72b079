using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Builds each template once and fills its pool. Both stay from battle to battle.</summary>
public abstract class PrefabsPreloader(PoolManager poolManager)
{
    readonly Dictionary<string, Node> templates = [];

    /// <param name="count">How many copies wait in its pool, if this is the first time that it is asked for.</param>
    protected Node WarmPool(string asset, int count)
    {
        if (templates.TryGetValue(asset, out var template))
            return template;
        template = Templates.Build(asset, Scenes.Limbo);
        template.Active = false;
        poolManager.WarmPool(template, count);
        return templates[asset] = template;
    }
}

/// <summary>The templates of the views of units and castles. One view serves all looks of its template.</summary>
public sealed class UnitPrefabsPreloader(
    PoolManager poolManager,
    PrepoolConfig prepoolConfig,
    BattleConfig battleConfig
) : PrefabsPreloader(poolManager)
{
    public Node GetPrefab(SkeletonViewData look) =>
        look.TemplateOverride is { } own
            ? WarmPool(own, prepoolConfig.BuildingsCount)
            : WarmPool(battleConfig.UnitAsset, prepoolConfig.UnitsCount);
}

/// <summary>The templates of the views of obstacles: one for each kind, which its first look names.</summary>
public sealed class ObstaclePrefabsPreloader(PoolManager poolManager, PrepoolConfig prepoolConfig)
    : PrefabsPreloader(poolManager)
{
    readonly Dictionary<ObstacleType, Node> prefabs = [];

    public Node GetPrefab(ObstacleType type, SkeletonViewData look)
    {
        if (prefabs.TryGetValue(type, out var prefab))
            return prefab;
        var asset =
            look.TemplateOverride ?? throw new InvalidOperationException($"The look {look.Id} names no template.");
        return prefabs[type] = WarmPool(asset, prepoolConfig.BuildingsCount);
    }
}

/// <summary>The templates of effects and projectiles.</summary>
public sealed class VfxPreloader(
    PoolManager poolManager,
    PrepoolConfig prepoolConfig,
    FXConfig fxConfig,
    BattleConfig battleConfig
) : PrefabsPreloader(poolManager)
{
    /// <summary>What flies; the look of a shot hangs below it.</summary>
    public Node Projectile => WarmPool(battleConfig.ProjectileAsset, prepoolConfig.ProjectilesCount);

    /// <summary>The templates of all that the presets name, each made ready when its turn comes.</summary>
    public IEnumerable<Node> PreloadPresets() =>
        fxConfig
            .Presets.OfType<IPreloadable>()
            .SelectMany(preset => preset.FXContainers)
            .SelectMany(container => container.Assets)
            .Distinct()
            .Select(GetPrefab)
            .Prepend(Projectile);

    public Node GetPrefab(string asset) => WarmPool(asset, prepoolConfig.VfxCount);

    /// <summary>One of the preset's, by chance; null where no preset has the key.</summary>
    public Node? GetPrefabByKeys(VfxKey key) =>
        fxConfig.GetVFXPreset(key)?.Asset is { } asset ? GetPrefab(asset) : null;
}
