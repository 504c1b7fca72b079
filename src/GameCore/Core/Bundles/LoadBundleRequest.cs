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
