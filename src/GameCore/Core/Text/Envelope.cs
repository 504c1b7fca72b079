using System.Buffers.Text;

namespace Vendral.GameCore.Core;

/// <summary>A salted digest followed by the content in Base64: it shows that a stored text was damaged or changed.</summary>
public sealed record Envelope(string PrefixSalt, string PostfixSalt)
{
    const int DigestLength = 32;

    public string Encode(byte[] content)
    {
        var body = Convert.ToBase64String(content);
        return Digest(body) + body;
    }

    /// <summary>Null for anything but what <see cref="Encode"/> gave.</summary>
    public byte[]? Decode(string text)
    {
        if (text.Length < DigestLength)
            return null;
        var body = text[DigestLength..];
        return text[..DigestLength] == Digest(body) && Base64.IsValid(body) ? Convert.FromBase64String(body) : null;
    }

    string Digest(string body) => Security.GetMD5Hash(PrefixSalt + body + PostfixSalt, MD5Format.Upper);
}
