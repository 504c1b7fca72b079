using System.Security.Cryptography;
using System.Text;

namespace Vendral.GameCore.Core;

/// <summary>The letter case of a digest text.</summary>
public enum MD5Format
{
    Standard,
    Upper,
    Lower,
}

/// <summary>Digests, keys and encodings as the servers expect them in requests.</summary>
public static class Security
{
    public const int RandKeyLength = 6;

    const string KeyAlphabet = "0123456789abcdef";

    /// <summary>The digest of the UTF-8 bytes as 32 hexadecimal digits.</summary>
    public static string GetMD5Hash(string input, MD5Format format) =>
        ToReadable(MD5.HashData(Encoding.UTF8.GetBytes(input)), format);

    /// <summary>The signature of a file: the random key, "-" and a digest of key, secret and the file's own.</summary>
    public static string GetMD5Hash(string randKey, string secret, string fileDigest) =>
        $"{randKey}-{GetMD5Hash(randKey + secret + fileDigest, MD5Format.Lower)}";

    public static string DigestOf(byte[] file) => ToReadable(MD5.HashData(file), MD5Format.Lower);

    public static string ToReadable(byte[] hash, MD5Format format) =>
        format == MD5Format.Lower ? Convert.ToHexStringLower(hash) : Convert.ToHexString(hash);

    public static string GetRandKey() => RandomNumberGenerator.GetString(KeyAlphabet, RandKeyLength);

    public static string ToBase64(string input) => Convert.ToBase64String(Encoding.UTF8.GetBytes(input));

    public static string FromBase64(string input) => Encoding.UTF8.GetString(Convert.FromBase64String(input));

    public static bool EqualHashes(string? firstHash, string? secondHash) => firstHash == secondHash;
}
