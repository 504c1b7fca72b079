using System.Security.Cryptography;
using System.Text;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>The key that a player's game makes for its saves: random digits, and a few that follow from them.</summary>
static class SaveKey
{
    const int RandomLength = 32;
    const int DigestLength = 8;

    public static string Create() => Complete(RandomNumberGenerator.GetHexString(RandomLength, lowercase: true));

    /// <summary>
    /// The key in a file, whatever an editor or a transfer did to its case and its line ends, and without the digits that
    /// follow from the others. Null for too few. Only a save can tell whether it is the right one.
    /// </summary>
    public static string? Read(ReadOnlySpan<byte> file)
    {
        var digits = string.Concat(Encoding.Latin1.GetString(file).Where(char.IsAsciiHexDigit)).ToLowerInvariant();
        return digits.Length < RandomLength ? null : Complete(digits[..RandomLength]);
    }

    static string Complete(string random) => random + Security.GetMD5Hash(random, MD5Format.Lower)[..DigestLength];
}
