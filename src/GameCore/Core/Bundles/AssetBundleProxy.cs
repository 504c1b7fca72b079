namespace Vendral.GameCore.Core;

/// <summary>One open bundle. Its things are named by their path inside it, without ending.</summary>
public interface IBundleProxy
{
    bool Unloaded { get; }

    IReadOnlyList<string> GetAllAssetNames();

    /// <summary>Null where the bundle has no such thing, or is closed.</summary>
    T? LoadAsset<T>(string name)
        where T : class;

    /// <param name="unloadAllLoadedObjects">Lets go of what was taken from it, too; what others use stays.</param>
    void Unload(bool unloadAllLoadedObjects);
}

/// <summary>A folder of the shipped content as a bundle. No path leads out of the content.</summary>
public sealed class AssetBundleProxy : IBundleProxy
{
    readonly string folder;
    readonly string[] names;
    readonly List<string> loaded = [];

    AssetBundleProxy(string folder, string[] names) => (this.folder, this.names) = (folder, names);

    public bool Unloaded { get; private set; }

    /// <summary>Null for a bundle that would have to be downloaded, and for one that is not there.</summary>
    public static AssetBundleProxy? Open(BundleInfo info)
    {
        if (!info.IsLocal || info.Path.Length == 0)
            return null;
        string[] names = [.. Assets.List(info.Path).Select(f => f.Key[(info.Path.Length + 1)..])];
        return names.Length > 0 ? new(info.Path, names) : null;
    }

    public IReadOnlyList<string> GetAllAssetNames() => names;

    public T? LoadAsset<T>(string name)
        where T : class
    {
        if (Unloaded || !Assets.Exists(Key(name)) || Assets.Load<T>(Key(name)) is not { } asset)
            return null;
        loaded.Add(Key(name));
        return asset;
    }

    /// <summary>Does the slow part of a later load: pictures are baked, sounds rendered.</summary>
    public Task Prepare(string name) => Assets.Prepare([Key(name)]);

    public void Unload(bool unloadAllLoadedObjects)
    {
        Unloaded = true;
        if (unloadAllLoadedObjects)
            loaded.ForEach(Assets.Release);
        loaded.Clear();
    }

    string Key(string name) => $"{folder}/{name}";
}
