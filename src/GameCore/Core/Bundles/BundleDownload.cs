using System.Text;
using System.Text.Json;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Core;

/// <summary>
/// Gets the archive of a bundle from its server, once for each version, and keeps it among the player's files. It comes
/// from outside: only pictures, texts and settings are let in, and one with anything else is not fetched again. An answer
/// that is no whole archive may come from a hotel's network: then the server is asked again the next time.
/// </summary>
sealed class BundleDownload(BundleInfo info)
{
    const string Folder = "bundles";

    /// <summary>Stands in place of an archive that holds what it may not.</summary>
    static readonly byte[] forbidden = "forbidden"u8.ToArray();

    /// <summary>The code of a failure that will not pass.</summary>
    const long Forbidden = 1;

    NetworkFileRequest? request;

    /// <summary>From 0 to 1.</summary>
    public float Progress => request?.Progress ?? 0;

    string Owner => $"{Folder}/{Digest($"{info.Id} {info.Name}")}";
    string Kept => $"{Owner}-{Digest($"{info.Path} {info.Version} {info.Hash}")}.zip";

    /// <summary>The files by their names; a failure for a bundle that cannot be had, or may not be used.</summary>
    public async Task<AsyncResult<Dictionary<string, byte[]>>> Get()
    {
        if (Files.Read(Kept) is { } kept)
        {
            if (kept.SequenceEqual(forbidden))
                return Refuse("It was refused before.");
            if (await Read(kept) is { Success: true } whole)
                return whole;
        }
        var download = await Fetch();
        if (!download.Success)
            return Refuse(download.ErrorMessage);
        var archive = download.Result;
        var files = await Read(archive);
        if (files.Success || files.ErrorCode == Forbidden)
            Files.Try(nameof(BundleDownload), () => Keep(files.Success ? archive : forbidden));
        return files;
    }

    /// <summary>In place of other versions.</summary>
    void Keep(byte[] archive)
    {
        Files.Write(Kept, archive);
        foreach (var old in Files.List(Folder).Where(f => f.StartsWith(Owner, StringComparison.Ordinal) && f != Kept))
            Files.Delete(old);
    }

    async Task<AsyncResult<byte[]>> Fetch()
    {
        AsyncResult<byte[]> answer = default;
        request = new(
            "bundle_{0}.tmp",
            info.Path,
            path =>
            {
                answer = new(Files.Read(path) ?? []);
                Files.Delete(path);
            },
            (code, message) => answer = AsyncResult<byte[]>.Failure(code, message)
        )
        {
            RequestTimeout = 60,
            MostSilence = TimeSpan.FromSeconds(10),
            MostBytes = Unzipper.MostArchiveBytes,
        };
        await request.Start();
        return answer;
    }

    async Task<AsyncResult<Dictionary<string, byte[]>>> Read(byte[] archive)
    {
        if (info.Hash.Length > 0 && !Security.EqualHashes(info.Hash, Security.DigestOf(archive)))
            return Refuse("It is not the archive that was announced.");
        try
        {
            var files = await Background.Run(() => Unzipper.UnzipArchive(archive));
            return
                files.Where(file => !MayHold(file.Key, file.Value)).Select(file => file.Key).FirstOrDefault() is { } odd
                ? Refuse($"\"{odd}\" is no picture, text or setting.", Forbidden)
                : new(files);
        }
        catch (ForbiddenArchiveException e)
        {
            return Refuse(e.Message, Forbidden);
        }
        catch (InvalidDataException e)
        {
            return Refuse(e.Message);
        }
    }

    static bool MayHold(string name, byte[] content)
    {
        try
        {
            return Path.GetExtension(name) switch
            {
                ".svg" => ArtCheck.IsHarmless(Encoding.UTF8.GetString(content)),
                ".json" => Json.Read(Encoding.UTF8.GetString(content)) != null,
                ".txt" => true,
                _ => false,
            };
        }
        catch (JsonException)
        {
            return false;
        }
    }

    AsyncResult<Dictionary<string, byte[]>> Refuse(string? why, long code = -1)
    {
        Log.Warn(nameof(BundleDownload), $"The bundle {info.Id} cannot be used: {why}");
        return AsyncResult<Dictionary<string, byte[]>>.Failure(code, why);
    }

    static string Digest(string text) => Security.GetMD5Hash(text, MD5Format.Lower)[..12];
}
