using System.IO.Compression;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.SaveExchange;

/// <summary>A save travels as an archive with one file.</summary>
public static class Zipper
{
    public static byte[] Zip(EncodedSave save, DateTimeOffset time)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
        {
            var entry = zip.CreateEntry(LocalSaveStorage.FileName, CompressionLevel.Fastest);
            entry.LastWriteTime = time;
            using var stream = entry.Open();
            stream.Write(save.Data);
        }
        return archive.ToArray();
    }

    /// <summary>Null for anything but a sound archive with that file.</summary>
    public static EncodedSave? Unzip(byte[] archive)
    {
        try
        {
            return Unzipper.UnzipArchive(archive).TryGetValue(LocalSaveStorage.FileName, out var bytes)
                ? new(bytes)
                : null;
        }
        catch (Exception e) when (e is InvalidDataException or ForbiddenArchiveException)
        {
            Core.Logger.Warning(nameof(Zipper), e.Message);
            return null;
        }
    }
}
