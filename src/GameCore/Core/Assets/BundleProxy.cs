using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

/// <summary>A folder of the shipped content that parameters name, such as a pack of stickers.</summary>
public sealed record BundleInfo
{
    public int Id { get; init; }
    public string Name { get; init; } = "";

    [JsonPropertyName("local_path")]
    public string LocalPath { get; init; } = "";
}

/// <summary>
/// One user's view of such a folder. It lets go of all that it loaded when it is disposed; what others use, too, stays.
/// </summary>
public sealed class BundleProxy(BundleInfo info) : IDisposable
{
    readonly List<string> loaded = [];

    public IReadOnlyList<string> GetAllAssetNames() =>
        [.. Engine.Assets.List(info.LocalPath).Select(f => f.Key[(info.LocalPath.Length + 1)..])];

    /// <summary>Null where the folder has no such thing.</summary>
    public T? LoadAsset<T>(string name)
        where T : class
    {
        var key = $"{info.LocalPath}/{name}";
        if (!Engine.Assets.Exists(key) || Engine.Assets.Load<T>(key) is not { } asset)
            return null;
        loaded.Add(key);
        return asset;
    }

    public void Dispose()
    {
        loaded.ForEach(Engine.Assets.Release);
        loaded.Clear();
    }
}
