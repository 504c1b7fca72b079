namespace Vendral.GameCore.Core;

public interface IAddressableAsset : IDisposable
{
    /// <summary>The key of the thing; "" names nothing.</summary>
    string AssetGUID { get; }
}

/// <summary>
/// Names a thing of the shipped content, and holds at most one load of it: whoever loads through a handle of his own
/// lets go exactly what he took. Loading completes inside the call.
/// </summary>
public abstract class BaseAddressableAsset<TAsset>(string key) : IAddressableAsset
    where TAsset : class
{
    TAsset? asset;

    public string AssetGUID => key;
    public bool RuntimeKeyIsValid => key.Length > 0;

    /// <summary>Whether there is such a file; a picture that it lacks shows only when it is loaded.</summary>
    public virtual bool Exists() => AddressablesUtils.AssetExists(key);

    /// <summary>Whether the handle holds its thing now.</summary>
    public bool AssetExist() => IsUsable(asset);

    /// <summary>
    /// Loads it and goes on when its pictures are baked, too. Null where the handle was released meanwhile.
    /// </summary>
    public async Task<TAsset?> LoadAsync(CancellationToken token = default)
    {
        if (Load() is { } loaded)
            await Prepare(loaded).WaitAsync(token);
        return asset;
    }

    /// <summary>Null where there is no such thing.</summary>
    public TAsset? Load()
    {
        if (!AssetExist())
            asset = RuntimeKeyIsValid ? DoLoad() : null;
        return asset;
    }

    /// <summary>It can be loaded again afterwards.</summary>
    public void Release()
    {
        if (asset == null)
            return;
        DoRelease(asset);
        asset = null;
    }

    public void Dispose() => Release();

    /// <summary>A handle of the same thing that holds no load yet.</summary>
    public BaseAddressableAsset<TAsset> Clone()
    {
        var copy = (BaseAddressableAsset<TAsset>)MemberwiseClone();
        copy.asset = null;
        return copy;
    }

    protected virtual Task Prepare(TAsset loaded) => Task.CompletedTask;

    protected virtual bool IsUsable(TAsset? loaded) => loaded != null;

    protected virtual TAsset? DoLoad() => Engine.Assets.Load<TAsset>(key);

    protected virtual void DoRelease(TAsset loaded) => Engine.Assets.Release(key);
}

/// <summary>A sound or a piece of music.</summary>
public sealed class AddressableAudioClip(string key) : BaseAddressableAsset<Clip>(key);

/// <summary>How a jointed figure looks and moves.</summary>
public sealed class AddressableSkeleton(string key) : BaseAddressableAsset<Look>(key)
{
    protected override Task Prepare(Look loaded) => loaded.Prepare();
}

/// <summary>Builds an object of a template with each load, and destroys it.</summary>
public sealed class AddressableGameObject(string key) : BaseAddressableAsset<Node>(key)
{
    Node? parent;
    Vector2? position;

    /// <summary>Where the object will stand: as the template says, or at a place in the world.</summary>
    public void SetParent(Node? under, Vector2? at = null) => (parent, position) = (under, at);

    protected override bool IsUsable(Node? built) => built is { Gone: false };

    protected override Node? DoLoad()
    {
        if (!Exists())
            return null;
        var built = Templates.Build(AssetGUID, parent);
        if (position is { } place)
            built.World = place;
        return built;
    }

    protected override void DoRelease(Node built) => built.Destroy();
}

public static class AddressablesUtils
{
    public static bool AssetExists(string? key) => Engine.Assets.Exists(key);
}
