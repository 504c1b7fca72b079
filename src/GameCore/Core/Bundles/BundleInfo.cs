using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>
/// Names a bundle: a folder of the shipped content that is used as one, such as a pack of stickers, or an archive of such
/// a folder on a server. Records are told apart by identity.
/// </summary>
public sealed class BundleInfo
{
    public BundleInfo() { }

    public BundleInfo(JsonNode? node)
    {
        Id = node.Int("id");
        ApplyPatch(node);
    }

    public int Id { get; init; }
    public string Name { get; set; } = "";

    /// <summary>Another one is downloaded anew.</summary>
    public long Version { get; set; }
    public bool IsLocal { get; set; }
    public string LocalPath { get; set; } = "";
    public string RemotePathIOS { get; set; } = "";
    public string RemotePathAndroid { get; set; } = "";

    /// <summary>The digest of the archive; an empty one lets any pass.</summary>
    public string Hash { get; set; } = "";

    /// <summary>Made ready while the game starts.</summary>
    public bool IsForceCached { get; set; }

    public string Path => IsLocal && LocalPath.Length > 0 ? LocalPath : RemotePathAndroid;

    /// <summary>Takes over all but the id; what the patch lacks is emptied.</summary>
    public void ApplyPatch(JsonNode? patch)
    {
        (Name, Version) = (patch.Text("name"), patch.Long("version"));
        (IsLocal, LocalPath) = (patch.Bool("is_local"), patch.Text("local_path"));
        (RemotePathIOS, RemotePathAndroid) = (patch.Text("remote_path_ios"), patch.Text("remote_path_android"));
        (Hash, IsForceCached) = (patch.Text("hash"), patch.Bool("is_force_cached"));
    }
}

/// <summary>A list of bundles that parameters may change and lengthen.</summary>
public sealed class BundleConfiguration
{
    public List<BundleInfo> AllBundleInfo { get; init; } = [];

    /// <summary>The records under "data". A known one is changed in place, so that its users keep it.</summary>
    public void ApplyPatch(JsonNode? node)
    {
        foreach (var record in (node.Get("data") as JsonArray ?? []).Where(r => r.Int("id") >= 1))
            if (AllBundleInfo.Find(b => b.Id == record.Int("id")) is { } known)
                known.ApplyPatch(record);
            else
                AllBundleInfo.Add(new(record));
    }
}

/// <summary>Says which bundles there are, and which of them the start waits for.</summary>
public class BundleMetaConfiguration(BundleConfiguration bundles)
{
    public virtual IReadOnlyList<BundleInfo> GenerateAllBundleInfoList() => bundles.AllBundleInfo;

    public virtual IReadOnlyList<BundleInfo> GenerateBundleInfoToCacheList() =>
        bundles.AllBundleInfo.FindAll(b => b.IsForceCached);

    public virtual void ApplyPatch(JsonNode? node) => bundles.ApplyPatch(node);
}
