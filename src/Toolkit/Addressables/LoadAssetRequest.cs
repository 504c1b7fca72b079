namespace Vendral.Toolkit.Addressables;

/// <summary>Takes one thing out of a bundle that is opened for it alone.</summary>
public sealed class LoadAssetRequest<T>(BundleInfo bundleInfo, string assetPath)
    where T : class
{
    Task? operation;

    /// <summary>Null, too, where the bundle has no such thing.</summary>
    public T? Asset { get; private set; }

    public bool IsLoaded { get; private set; }
    public bool IsFailed { get; private set; }

    /// <inheritdoc cref="LoadBundleRequest.Load"/>
    public Task Load() => operation ??= Take();

    async Task Take()
    {
        var request = new LoadBundleRequest(bundleInfo);
        await request.Load();
        Asset = request.ProxyBundle?.LoadAsset<T>(assetPath.ToLowerInvariant());
        request.ProxyBundle?.Unload(unloadAllLoadedObjects: false);
        (IsLoaded, IsFailed) = (request.IsSuccess, request.IsFailed);
    }
}
