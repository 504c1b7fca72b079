using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>Lends views of rewards, each kind from its own template, and keeps those that come back.</summary>
/// <param name="templateOf">Null for a kind without a view.</param>
sealed class RewardViewPool<TType>(Func<TType, string?> templateOf)
    where TType : struct, Enum
{
    readonly Dictionary<TType, Pool<IRewardItem>> pools = [];
    readonly Dictionary<IRewardItem, TType> lent = [];

    /// <summary>Makes one of each kind now, so that the first reward of a battle costs no reading.</summary>
    public void Preload()
    {
        foreach (var type in Enum.GetValues<TType>())
            if (PoolOf(type) is { Free: 0 } pool)
                pool.Give(pool.Take());
    }

    /// <summary>Puts it last below the parent, upright and switched on.</summary>
    public IRewardItem? Take(TType type, Node parent)
    {
        if (PoolOf(type)?.Take() is not { } item)
        {
            DebugUtils.Error(nameof(RewardViewPool<>), $"Can't create reward item {type}");
            return null;
        }
        lent[item] = type;
        var node = item.ItemObject.Node;
        node.MoveTo(parent);
        (node.Scale, node.Angle, node.Active) = (Vector2.One, 0, true);
        return item;
    }

    /// <summary>False for one that is not lent from here.</summary>
    public bool Release(IRewardItem item)
    {
        if (!lent.Remove(item, out var type))
            return false;
        if (!item.ItemObject.Gone)
            pools[type].Give(item);
        return true;
    }

    Pool<IRewardItem>? PoolOf(TType type)
    {
        if (!pools.TryGetValue(type, out var pool) && templateOf(type) is { } template)
            pools[type] = pool = new(() => Templates.Build<IRewardItem>(template, Scenes.Limbo), give: PutAway);
        return pool;
    }

    static void PutAway(IRewardItem item)
    {
        var node = item.ItemObject.Node;
        Tween.StopAll(node);
        node.Active = false;
        node.MoveTo(Scenes.Limbo);
    }
}
