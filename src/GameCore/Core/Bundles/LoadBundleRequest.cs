namespace Vendral.GameCore.Core;

/// <summary>One try to open a bundle and make its things ready. Whoever made it unloads the bundle.</summary>
public sealed class LoadBundleRequest(BundleInfo bundleInfo)
{
    Task? operation;

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Null unless it succeeded.</summary>
    public IBundleProxy? ProxyBundle { get; private set; }

    public bool IsSuccess => ProxyBundle != null;
    public bool IsFailed { get; private set; }
    public bool IsFinished => IsSuccess || IsFailed;

    /// <summary>The first call begins it. It always ends, and never throws.</summary>
    public Task Load() => operation ??= Open();

    async Task Open()
    {
        try
        {
            if ((bundleInfo.IsLocal ? AssetBundleProxy.Open(bundleInfo.Path) : await Download()) is not { } bundle)
                return;
            var names = bundle.GetAllAssetNames();
            foreach (var (index, preparing) in names.Select(bundle.Prepare).ToArray().Index())
            {
                await preparing;
                Progress = Math.Max(Progress, (index + 1f) / names.Count);
            }
            ProxyBundle = bundle;
        }
        catch (Exception e)
        {
            Log.Error(nameof(LoadBundleRequest), e);
        }
        finally
        {
            IsFailed = !IsSuccess;
        }
    }

    async Task<AssetBundleProxy?> Download()
    {
        var download = new BundleDownload(bundleInfo);
        var files = download.Get();
        for (; !files.IsCompleted; await Wait.NextFrame())
            Progress = download.Progress;
        return (await files) is { Success: true } got ? AssetBundleProxy.Open(got.Result) : null;
    }
}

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
