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

    public static string ReadOrCreate()
    {
        var key =
            names.Select(Files.ReadText).FirstOrDefault(IsWhole)
            ?? WithDigest(RandomNumberGenerator.GetHexString(RandomLength, lowercase: true));
        foreach (var name in names.Where(n => Files.ReadText(n) != key))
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

    static bool IsWhole(string? key) => key?.Length > RandomLength && key == WithDigest(key[..RandomLength]);

    static string WithDigest(string random) => random + Security.GetMD5Hash(random, MD5Format.Lower)[..DigestLength];
}
