using System.IO.Compression;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>The version check, the newer files that it offers, and the bundles that parameters name.</summary>
sealed class BackendFiles : Subject
{
    const string ArchivePath = "archive/files.zip";

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["backend/version/check"] = CheckVersion };

    public override Dictionary<string, Func<Query, byte[]>> Downloads =>
        new()
        {
            [$"backend/{ArchivePath}"] = _ => PackFiles(),
            ["backend/bundle"] = query =>
                Setup.ReadBundle(query["name"]) is { Count: > 0 } bundle
                    ? Pack(bundle)
                    : throw new RefusedException(Refusal.Invalid, "There is no such bundle."),
        };

    JsonObject CheckVersion(Query query)
    {
        var answer = Setup.StandIns["version_check"]?.DeepClone() ?? new JsonObject();
        if (answer["files"] is JsonObject offer)
        {
            var files = Setup.ReadRemoteFiles();
            offer["zip"] = $"http://backend.local/{ArchivePath}";
            offer["hash"] = query.SignFile(PackFiles());
            offer["resources_list"] = new JsonArray([
                .. files.Select(file => new JsonObject
                {
                    ["filename"] = file.Key,
                    ["hash"] = query.SignFile(file.Value),
                }),
            ]);
        }
        return new() { ["q"] = answer };
    }

    byte[] PackFiles() =>
        Pack(Setup.ReadRemoteFiles().ToDictionary(file => $"Resources/{file.Key}", file => file.Value));

    /// <summary>The same files give the same bytes, which were signed before they are asked for.</summary>
    static byte[] Pack(IReadOnlyDictionary<string, byte[]> files)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
            foreach (var (name, content) in files)
            {
                var entry = zip.CreateEntry(name);
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(content);
            }
        return archive.ToArray();
    }
}
