using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// For saves that leave this computer. The key of its own files would open them nowhere else, so they travel under a
/// secret that both ends know.
/// </summary>
public sealed class TravelCodec(string sharedSecret)
{
    /// <summary>Many times the largest save that play can make.</summary>
    public const int MostBytes = 4 << 20;

    readonly BlowFishSaveCodec codec = new(Security.GetMD5Hash(sharedSecret, MD5Format.Lower));

    public EncodedSave Encode(Save save) => codec.EncodeSave(save);

    /// <summary>Only a whole document that this version can play on from.</summary>
    public AsyncResult<Save> Decode(EncodedSave encoded)
    {
        if (encoded.Data.Length > MostBytes)
            return new(-1, "The save is too large.");
        return codec.DecodeSave(encoded) is { Valid: true } save && SaveManager.CanRead(save.Manager)
            ? new(save)
            : new(-1, "The save cannot be read.");
    }
}
