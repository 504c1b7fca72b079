using System.Globalization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Scaling;

public enum CacheState
{
    InitializeFailed = -1,
    NotInitiated,
    Initialising,
    Initialized,
}

/// <summary>Offers an atlas under a key of the <see cref="UICache"/>. The start waits for those of the application.</summary>
public abstract class ResourceCache(string key) : Component
{
    Task initializing = Task.CompletedTask;

    public event Block<CacheState>? OnCacheStateChanged;

    public CacheState State
    {
        get;
        private set
        {
            field = value;
            OnCacheStateChanged.SafeInvoke(value);
        }
    }

    /// <summary>Empty unless the last try failed.</summary>
    public string ErrorMessage { get; private set; } = "";

    protected abstract IAtlas Atlas { get; }

    /// <summary>The smallest one where nobody decides under the key.</summary>
    protected Scale GraphicScale => UICache.TakeSelector(key)?.GraphicScale ?? Scale.x2;

    /// <summary>Always ends, initialised or failed. Only a failed one tries again.</summary>
    public Task Initialize() =>
        State is CacheState.NotInitiated or CacheState.InitializeFailed ? initializing = Try() : initializing;

    /// <summary>Fills the atlas.</summary>
    protected virtual Task<AsyncResult> InitializeAsync() => Task.FromResult(default(AsyncResult));

    protected override void Created() => UICache.RegisterAtlas(key, Atlas);

    protected override void Destroyed()
    {
        if (UICache.TakeAtlas(key) == Atlas)
            UICache.UnregisterAtlas(key);
    }

    async Task Try()
    {
        State = CacheState.Initialising;
        try
        {
            ErrorMessage = (await InitializeAsync()).ErrorMessage ?? "";
        }
        catch (Exception e)
        {
            Log.Error(nameof(ResourceCache), e);
            ErrorMessage = e.Message;
        }
        State = ErrorMessage.Length > 0 ? CacheState.InitializeFailed : CacheState.Initialized;
    }
}

/// <summary>The framework's icons, each loaded when it is first needed.</summary>
public sealed class CoreCache() : ResourceCache(UICache.Core)
{
    readonly string pathTemplate = "art/icons#{0}";

    protected override IAtlas Atlas => field ??= Own(new AddressableAtlas(pathTemplate));
}

/// <summary>All pictures of the bundle for the present scale, loaded at once and kept.</summary>
public sealed class GameCache() : ResourceCache(UICache.Game)
{
    readonly EditableAtlas atlas = new();
    IBundleProxy? bundle;

    public BundleStorage Storage { get; init; } = new();

    /// <summary>What the names of its pictures begin with; {0} is the scale. The bundle may hold other things beside them.</summary>
    public string AtlasPathTemplate { get; init; } = "";

    protected override IAtlas Atlas => atlas;

    protected override async Task<AsyncResult> InitializeAsync()
    {
        if (Storage.GetBundleInfoForScale(GraphicScale) is not { } info)
            return AsyncResult.Failure(-1, "There is no bundle of pictures.");
        var request = new LoadBundleRequest(info);
        await request.Load();
        if ((bundle = request.ProxyBundle) == null)
            return AsyncResult.Failure(-1, $"Request for bundleInfo {info.Name} is Failed");
        var path = string.Format(CultureInfo.InvariantCulture, AtlasPathTemplate, GraphicScale);
        var pictures = bundle.GetAllAssetNames().ToLookup(n => n.StartsWith(path, StringComparison.OrdinalIgnoreCase));
        foreach (var other in pictures[false])
            Logger.Warning(nameof(ResourceCache), $"Undefined asset with name '{other}' in ResourceCache");
        atlas.AddSprites(pictures[true].Select(bundle.LoadAsset<Sprite>));
        return default;
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        bundle?.Unload(unloadAllLoadedObjects: true);
    }
}

/// <summary>A bundle for each scale. Drawings serve all scales, so one is enough.</summary>
public sealed class BundleStorage
{
    public List<StorageItem> Items { get; init; } = [];

    /// <summary>The first one for a scale without its own.</summary>
    public BundleInfo? GetBundleInfoForScale(Scale scale) =>
        (Items.Find(i => i.Scale == scale) ?? Items.FirstOrDefault())?.Info;
}

public sealed class StorageItem
{
    public Scale Scale { get; init; }
    public BundleInfo Info { get; init; } = new();
}
