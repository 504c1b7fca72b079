using System.Diagnostics;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Vendral.Engine;

/// <summary>
/// Bakes drawings on other threads and keeps what came out among the player's files, so that a drawing costs its time
/// only once.
/// </summary>
static class Bakery
{
    public const string Cache = "art";

    /// <summary>Another build of the engine may bake differently.</summary>
    public static readonly string Folder = $"{Cache}/{typeof(Bakery).Module.ModuleVersionId:N}";

    public static Task<IReadOnlyList<Baked>> Bake(string svg, Finish finish)
    {
        var files = Files.Store;
        var baking = Context.Current.Part<Baking>();
        return Task.Run(async () =>
        {
            await baking.Ovens.WaitAsync();
            try
            {
                return Find(files, svg, finish);
            }
            finally
            {
                baking.Ovens.Release();
            }
        });
    }

    static IReadOnlyList<Baked> Find(FileStore files, string svg, Finish finish)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes($"{finish} {svg}"));
        var path = $"{Folder}/{Convert.ToHexStringLower(hash.AsSpan(0, 16))}";
        try
        {
            if (files.Read(path) is { } kept)
                return Read(kept);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warn("Baking", $"{path} is unreadable and is baked again: {e.Message}");
        }
        var baked = Enamel.Bake(svg, finish);
        try
        {
            files.Write(path, Write(baked));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn("Baking", $"{path} cannot be kept: {e.Message}");
        }
        return baked;
    }

    /// <summary>A file ends with the digest of all before it, since damaged pictures may well unpack.</summary>
    static IReadOnlyList<Baked> Read(byte[] bytes)
    {
        var length = bytes.Length - SHA256.HashSizeInBytes;
        if (length < 0 || !bytes.AsSpan(length).SequenceEqual(SHA256.HashData(bytes.AsSpan(0, length))))
            throw new InvalidDataException("It does not match its digest.");
        using var file = new BinaryReader(
            new DeflateStream(new MemoryStream(bytes, 0, length), CompressionMode.Decompress)
        );
        return [.. Enumerable.Range(0, file.ReadInt32()).Select(_ => Baked.Read(file))];
    }

    static byte[] Write(IReadOnlyList<Baked> parts)
    {
        var bytes = new MemoryStream();
        using (var file = new BinaryWriter(new DeflateStream(bytes, CompressionLevel.Fastest)))
        {
            file.Write(parts.Count);
            foreach (var part in parts)
                part.Write(file);
        }
        var packed = bytes.ToArray();
        return [.. packed, .. SHA256.HashData(packed)];
    }
}

/// <summary>What is baked for one game.</summary>
sealed class Baking
{
    /// <summary>Milliseconds of a picture that is covered: half of them, within these limits.</summary>
    const double LeastShare = 8;
    const double MostShare = 30;

    /// <summary>Milliseconds of a picture for what is laid on pages before anybody sees it.</summary>
    const double LayingShare = 5;

    long began;
    (long Picture, long Since) laying;
    double share;
    bool hasTaken;
    bool hasSpared;

    /// <summary>Throws away what other builds kept.</summary>
    public Baking()
    {
        try
        {
            foreach (
                var old in Files.List(Bakery.Cache).Where(f => !f.StartsWith(Bakery.Folder, StringComparison.Ordinal))
            )
                Files.Delete(old);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn("Baking", $"Old pictures stay: {e.Message}");
        }
    }

    /// <summary>Each drawing is baked by several threads: more at once would wait for one another's.</summary>
    public SemaphoreSlim Ovens { get; } = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Something was to be drawn that is still being baked.</summary>
    public bool Lacks { get; set; }

    /// <inheritdoc cref="Painter.Cover"/>
    public Node? Cover { get; set; }

    /// <summary>What is drawn now lies behind the cover.</summary>
    public bool IsHidden { get; private set; }

    /// <summary>Pictures drawn so far.</summary>
    public long Pictures { get; private set; }

    /// <param name="waits">The picture must lack nothing.</param>
    public void Begin(bool waits)
    {
        Pictures++;
        IsHidden = Cover is { Gone: false } && !waits;
        share = Math.Clamp(Stopwatch.GetElapsedTime(began).TotalMilliseconds / 2, LeastShare, MostShare);
        began = Stopwatch.GetTimestamp();
        Lacks = hasTaken = hasSpared = false;
    }

    public void End() => IsHidden = false;

    /// <summary>Asked for all that is new in a picture: whether it still gets its pixels now. If not, the picture lacks it.</summary>
    public bool HasTime()
    {
        if (IsHidden && hasTaken && Stopwatch.GetElapsedTime(began).TotalMilliseconds > share)
        {
            Lacks = true;
            return false;
        }
        return hasTaken = true;
    }

    /// <summary>The same for what is out of sight: one thing in each picture.</summary>
    public bool HasSpareTime() => !hasSpared && (hasSpared = true);

    /// <summary>
    /// Asked before each thing that is laid on a page beforehand: a large one takes some milliseconds, which nobody sees behind
    /// a cover.
    /// </summary>
    public bool HasTimeToLay()
    {
        if (laying.Picture != Pictures)
            laying = (Pictures, Stopwatch.GetTimestamp());
        return !Device.HasWindow
            || Cover != null
            || Stopwatch.GetElapsedTime(laying.Since).TotalMilliseconds < LayingShare;
    }
}
