namespace Vendral.GameCore.Core;

/// <summary>
/// Opens a bundle for its first user, shares it with all further ones, and closes it behind the last. At the start it
/// makes the bundles of its configuration ready, one after another.
/// </summary>
public sealed class BundlerManager : Component
{
    const float LeastProgress = .001f;

    readonly Dictionary<BundleInfo, BundleUsingInfo> usingInfoByInfo = [];

    /// <summary>A caching pass began or ended.</summary>
    public event Block<BundlerEventArgs>? OnCachingStateChanged;

    /// <summary>Its listeners are forgotten when the pass ends.</summary>
    public event Block<CachingStatusEventArgs>? OnCachingItemStatusChanged;

    /// <summary>Without one there is nothing to cache.</summary>
    public BundleMetaConfiguration? Configuration { get; set; }

    public bool OnCachePreparing { get; private set; }
    public bool CachePrepared { get; private set; }

    /// <summary>The bundles of the running pass.</summary>
    public int CacheItemCount { get; private set; }

    /// <summary>Ends with the first bundle that fails; the next call then begins anew.</summary>
    public async Task<AsyncResult> PrepareCache()
    {
        if (OnCachePreparing || CachePrepared || Configuration == null)
            return default;
        var infoList = Configuration.GenerateBundleInfoToCacheList();
        (OnCachePreparing, CacheItemCount) = (true, infoList.Count);
        OnCachingItemStatusChanged.SafeInvoke(default);
        OnCachingStateChanged.SafeInvoke(new(IsStarted: true));
        CachePrepared = await Cache(infoList);
        OnCachePreparing = false;
        var error = CachePrepared ? "" : "Caching failed";
        OnCachingStateChanged.SafeInvoke(new(IsStarted: false, error));
        (OnCachingItemStatusChanged, CacheItemCount) = (null, 0);
        return CachePrepared ? default : AsyncResult.Failure(-1, error);
    }

    /// <summary>Calls back exactly once. Each success is given back with <see cref="UnloadAssetBundle"/>.</summary>
    public void LoadAssetBundle(BundleInfo bundleInfo, Block<BundleLoadInfo> onFinish)
    {
        var isFirst = !usingInfoByInfo.TryGetValue(bundleInfo, out var use);
        use ??= usingInfoByInfo[bundleInfo] = new();
        use.Counter++;
        if (use.Bundle != null)
            onFinish(new(use.Bundle, bundleInfo));
        else
            use.Requesters.Add(onFinish);
        if (isFirst)
            Load(bundleInfo, use).Forget();
    }

    /// <summary>A bundle that it did not count is left alone.</summary>
    public void UnloadAssetBundle(IBundleProxy bundle)
    {
        var (info, use) = usingInfoByInfo.FirstOrDefault(u => u.Value.Bundle == bundle);
        if (use == null || --use.Counter > 0)
            return;
        usingInfoByInfo.Remove(info);
        bundle.Unload(unloadAllLoadedObjects: true);
    }

    async Task Load(BundleInfo info, BundleUsingInfo use)
    {
        var request = new LoadBundleRequest(info);
        await request.Load();
        use.Bundle = request.ProxyBundle;
        // first, so that a callback that tries again begins a load of its own
        if (request.IsFailed)
            usingInfoByInfo.Remove(info);
        foreach (var requester in use.Requesters)
            requester(new(use.Bundle, info));
        use.Requesters.Clear();
    }

    async Task<bool> Cache(IReadOnlyList<BundleInfo> infoList)
    {
        foreach (var (index, info) in infoList.Index())
        {
            var told = new CachingStatusEventArgs(index, 0);
            // the first one was told with the beginning
            if (index > 0)
                OnCachingItemStatusChanged.SafeInvoke(told);
            var request = new LoadBundleRequest(info);
            for (request.Load().Forget(); !request.IsFinished; await NextFrame())
                if (request.Progress - told.ItemProgress > LeastProgress)
                    OnCachingItemStatusChanged.SafeInvoke(told = new(index, request.Progress));
            if (request.ProxyBundle is not { } bundle)
                return false;
            bundle.Unload(unloadAllLoadedObjects: true);
        }
        return true;
    }

    sealed class BundleUsingInfo
    {
        public readonly List<Block<BundleLoadInfo>> Requesters = [];
        public IBundleProxy? Bundle;
        public int Counter;
    }
}

public readonly record struct BundleLoadInfo(IBundleProxy? Bundle, BundleInfo Info)
{
    public bool Success => Bundle != null;
}

public readonly record struct BundlerEventArgs(bool IsStarted, string Error = "")
{
    public bool IsFinished => !IsStarted;
    public bool HasError => Error.Length > 0;
}

/// <summary>Which bundle of the pass is being made ready, and how far it is, from 0 to 1.</summary>
public readonly record struct CachingStatusEventArgs(int ItemIndex, float ItemProgress);
