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

/// <summary>A folder of the content as a bundle: one that is shipped, or what was downloaded. No path leads out of it.</summary>
public sealed class AssetBundleProxy : IBundleProxy
{
    readonly string folder;
    readonly string[] names;
    readonly bool isBrought;
    readonly List<string> loaded = [];

    AssetBundleProxy(string folder, bool isBrought = false)
    {
        (this.folder, this.isBrought) = (folder, isBrought);
        names = [.. Assets.List(folder).Select(f => f.Key[(folder.Length + 1)..])];
    }

    public bool Unloaded { get; private set; }

    /// <summary>Null for one that is not there.</summary>
    public static AssetBundleProxy? Open(string folder) =>
        folder.Length > 0 && new AssetBundleProxy(folder) is { names.Length: > 0 } bundle ? bundle : null;

    /// <summary>Takes them into the content until it is closed.</summary>
    public static AssetBundleProxy Open(IReadOnlyDictionary<string, byte[]> files) =>
        new(Assets.Bring(files), isBrought: true);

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
        if (isBrought)
            Assets.TakeAway(folder);
    }

    string Key(string name) => $"{folder}/{name}";
}
