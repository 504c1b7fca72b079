using Vendral.Game.Pools;

namespace Vendral.Toolkit.AssetPools;

/// <summary>Lends objects of one template. Those that come back wait, switched off, below <paramref name="root"/>.</summary>
public class ObjectTemplatesPool(string assetGuid, Node? root, int maxPoolCount)
    : AssetReferencePool<Node>(assetGuid, useFlyweight: false, maxPoolCount)
{
    protected override BaseAddressableAsset<Node> CreateHandle() => new AddressableGameObject(AssetGuid);

    protected override void OnInstanceCreated(Node instance) =>
        (instance.Get<IPoolItem>() ?? instance.Add<DefaultPoolItem>()).AssetGuid = AssetGuid;

    protected override void OnBeforeRent(Node instance) => instance.Active = true;

    protected override void OnBeforeReturn(Node instance)
    {
        instance.Active = false;
        instance.MoveTo(root);
        instance.Get<IPoolItem>()?.ReturnsToPool();
    }
}

/// <summary>An effect plays when it is lent; it comes back without particles and follows nobody any more.</summary>
public sealed class ParticleEffectsPool(string assetGuid, Node? root, int maxPoolCount)
    : ObjectTemplatesPool(assetGuid, root, maxPoolCount)
{
    protected override void OnBeforeRent(Node instance)
    {
        base.OnBeforeRent(instance);
        foreach (var emitter in instance.Below<Emitter>())
            emitter.Play();
    }

    protected override void OnBeforeReturn(Node instance)
    {
        instance.Get<FollowBone>()?.Remove();
        foreach (var emitter in instance.Below<Emitter>(true))
            emitter.Stop(clear: true);
        base.OnBeforeReturn(instance);
    }
}

/// <summary>On a lent object: tells which pool it belongs to.</summary>
public interface IPoolItem
{
    string AssetGuid { get; set; }

    void ReturnsToPool() { }
}

sealed class DefaultPoolItem : Component, IPoolItem
{
    public string AssetGuid { get; set; } = "";
}

public sealed class SkeletonAssetPool(string assetGuid, bool useFlyweight = true)
    : AssetReferencePool<Look>(assetGuid, useFlyweight)
{
    protected override BaseAddressableAsset<Look> CreateHandle() => new AddressableSkeleton(AssetGuid);
}
