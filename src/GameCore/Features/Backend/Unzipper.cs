using System.IO.Compression;

namespace Vendral.GameCore.Features.Backend;

/// <summary>An archive is whole, and no game should unpack it.</summary>
public sealed class ForbiddenArchiveException(string why) : IOException(why);

/// <summary>Reads an archive from outside into memory, so that nothing is written before all of it is known to be sound.</summary>
public static class Unzipper
{
    public const int MostArchiveBytes = 16 << 20;
    const int MostUnpackedBytes = 32 << 20;
    const int MostEntries = 1000;

    /// <summary>The files by their paths, none of which leads out of a folder.</summary>
    /// <exception cref="InvalidDataException">It is damaged, or none.</exception>
    /// <exception cref="ForbiddenArchiveException">It is too large or has such a path.</exception>
    public static Dictionary<string, byte[]> UnzipArchive(byte[] archive)
    {
        using var zip = new ZipArchive(new MemoryStream(archive));
        if (zip.Entries.Count > MostEntries)
            throw new ForbiddenArchiveException("The archive holds too many files.");
        Dictionary<string, byte[]> files = [];
        long room = MostUnpackedBytes;
        foreach (var entry in zip.Entries.Where(entry => !entry.FullName.EndsWith('/')))
        {
            if (!StaysInside(entry.FullName))
                throw new ForbiddenArchiveException("The archive names a path outside of its folder.");
            if (entry.Length < 0 || (room -= entry.Length) < 0)
                throw new ForbiddenArchiveException("The archive is too large.");
            using var stream = entry.Open();
            var content = files[entry.FullName] = new byte[entry.Length];
            if (stream.ReadAtLeast(content, content.Length, throwOnEndOfStream: false) < content.Length)
                throw new InvalidDataException("A file of the archive is cut.");
        }
        return files;
    }

    /// <summary>On every system: also drives and backslashes are refused.</summary>
    public static bool StaysInside(string path) =>
        !path.Any(c => c is '\\' or ':' || char.IsControl(c))
        && path.Split('/').All(name => name.Trim('.', ' ').Length > 0);
}
