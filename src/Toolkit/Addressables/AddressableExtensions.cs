namespace Vendral.Toolkit.Addressables;

/// <summary>One picture of a file with many, for code that learns the two names apart.</summary>
public sealed class AddressableSpriteFromNamedAtlas(string atlasAddress, string spriteName)
    : AddressableSprite(atlasAddress.Length > 0 && spriteName.Length > 0 ? $"{atlasAddress}#{spriteName}" : "");

public enum LoadSceneMode
{
    Single,
    Additive,
}

/// <summary>Opens a scene with each load, in place of the others unless it is additive, and closes it.</summary>
public sealed class AddressableSceneAsset(string key) : BaseAddressableAsset<Node>(key)
{
    public LoadSceneMode SceneMode { get; private set; }

    public void SetLoadSceneMode(LoadSceneMode mode) => SceneMode = mode;

    protected override bool IsUsable(Node? scene) => scene is { Gone: false };

    protected override Node DoLoad() => Scenes.Load(AssetGUID, SceneMode == LoadSceneMode.Additive);

    protected override void DoRelease(Node scene)
    {
        if (!scene.Gone)
            Scenes.Unload(AssetGUID);
    }
}

public static class AddressableExtensions
{
    extension(AddressablesUtils)
    {
        /// <summary>Takes over another handle, unless it names what the present one holds already.</summary>
        public static void CreateOrUpdateAsset<T>(ref T? current, T replacement)
            where T : class, IAddressableAsset
        {
            if (current?.AssetGUID == replacement.AssetGUID)
                return;
            current?.Dispose();
            current = replacement;
        }
    }

    extension(BundlerManager bundler)
    {
        public bool ConfigurationExists => bundler.Configuration != null;
    }

    extension(BundleConfiguration bundles)
    {
        public BundleInfo? TryGetBundle(int id) => bundles.AllBundleInfo.FindLast(b => b.Id == id);

        /// <summary>Letter case does not matter.</summary>
        public BundleInfo? TryGetBundle(string bundleName) =>
            bundles.AllBundleInfo.Find(b => b.Name.Equals(bundleName, StringComparison.OrdinalIgnoreCase));
    }
}
