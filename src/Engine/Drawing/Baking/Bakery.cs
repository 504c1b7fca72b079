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
    /// <summary>Another build of the engine may bake differently.</summary>
    static readonly string folder = $"art/{typeof(Bakery).Module.ModuleVersionId:N}";

    public static Task<IReadOnlyList<Baked>> Bake(string svg, Finish finish)
    {
        var files = Files.Store;
        Context.Current.Part<Swept>();
        return Task.Run(() => Find(files, svg, finish));
    }

    static IReadOnlyList<Baked> Find(FileStore files, string svg, Finish finish)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes($"{finish} {svg}"));
        var path = $"{folder}/{Convert.ToHexStringLower(hash.AsSpan(0, 16))}";
        try
        {
            if (files.Read(path) is { } kept)
                return Read(kept);
        }
        catch (Exception e)
            when (e is IOException or InvalidDataException or OverflowException or UnauthorizedAccessException)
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

    static IReadOnlyList<Baked> Read(byte[] bytes)
    {
        using var file = new BinaryReader(new DeflateStream(new MemoryStream(bytes), CompressionMode.Decompress));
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
        return bytes.ToArray();
    }

    /// <summary>Throws away what other builds kept, once a game.</summary>
    sealed class Swept
    {
        public Swept()
        {
            foreach (var old in Files.List("art").Where(f => !f.StartsWith(folder, StringComparison.Ordinal)))
                Files.Delete(old);
        }
    }
}
