using System.Security.Cryptography;
using System.Text;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>The key that a player's game makes for its saves. None can be read without it, so it is kept twice.</summary>
static class SaveKeyFile
{
    const int RandomLength = 32;
    const int DigestLength = 8;

    static readonly string[] names = ["main.state.key", "main.state.lastvalidated.key"];

    /// <summary>
    /// A copied or synchronised folder may hold another player's key beside the own one. So the one counts that opens the
    /// newest save, and only then does it replace the other.
    /// </summary>
    public static string ReadOrCreate(Func<string, ISaveCodec> codecOf)
    {
        var known = names.Select(Files.TryReadText).OfType<string>().Where(IsWhole).Distinct().ToList();
        var key =
            (
                known.Count > 1
                    ? known.MinBy(k => new LocalSaveStorage(codecOf(k)).FindReadable())
                    : known.SingleOrDefault()
            ) ?? WithDigest(RandomNumberGenerator.GetHexString(RandomLength, lowercase: true));
        foreach (var name in names.Where(n => Files.TryReadText(n) != key))
            Files.Write(name, key);
        return key;
    }

    /// <summary>Puts it back where somebody has emptied the folder of the running game. Any thread may call.</summary>
    public static void Restore(FileStore files, string key)
    {
        foreach (var name in names)
            if (!files.Exists(name))
                files.Write(name, Encoding.UTF8.GetBytes(key));
    }

    static bool IsWhole(string key) => key.Length > RandomLength && key == WithDigest(key[..RandomLength]);

    static string WithDigest(string random) => random + Security.GetMD5Hash(random, MD5Format.Lower)[..DigestLength];
}
