using System.Text;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Parameters;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>Turns documents into bytes and back, on any thread.</summary>
public interface ISaveCodec
{
    EncodedSave EncodeSave(Save save);

    /// <summary>Damaged bytes, and those of another codec, give an invalid document.</summary>
    Save DecodeSave(EncodedSave encodedSave);
}

/// <summary>The bytes do not tell which codec wrote them, so a game keeps to one.</summary>
public enum SaveCodecType
{
    Base64Obsolete,
    Blowfish,
}

public sealed class SaveCodecFactory(SaveCodecType defaultCodecType, string defaultSalt)
{
    public ISaveCodec Create() => Create(defaultCodecType, defaultSalt);

    public static ISaveCodec Create(SaveCodecType type, string salt) =>
        type switch
        {
            SaveCodecType.Blowfish => new BlowFishSaveCodec(salt),
            SaveCodecType.Base64Obsolete => new Base64SaveCodec(salt),
            _ => throw new NotSupportedException($"Dont use type save codec {type}"),
        };
}

public abstract class SaveCodec : ISaveCodec
{
    public EncodedSave EncodeSave(Save save) => new(EncodeState(save.AsString));

    public Save DecodeSave(EncodedSave encodedSave)
    {
        try
        {
            return new(DecodeState(encodedSave.Data));
        }
        catch (FormatException e)
        {
            Logger.Warning(nameof(SaveCodec), $"Validation failed: {e.Message}");
            return new("");
        }
    }

    protected abstract byte[] EncodeState(string state);

    /// <summary>Empty, or a <see cref="FormatException"/>, for what is none of this codec's.</summary>
    protected abstract string DecodeState(ReadOnlySpan<byte> data);
}

/// <summary>Enciphers the document with the salt as its key.</summary>
public sealed class BlowFishSaveCodec(string configurableSalt) : SaveCodec
{
    const int BlockSize = 8;

    // equal documents may give equal bytes: nobody but the player ever sees two
    static readonly byte[] initVector = "tinstage"u8.ToArray();

    readonly KeyParameter key = Key(configurableSalt);

    protected override byte[] EncodeState(string state)
    {
        var blocks = new byte[(Encoding.UTF8.GetByteCount(state) + BlockSize - 1) / BlockSize * BlockSize];
        Encoding.UTF8.GetBytes(state, blocks);
        return Encoding.ASCII.GetBytes(Convert.ToBase64String(Process(blocks, true)));
    }

    protected override string DecodeState(ReadOnlySpan<byte> data)
    {
        var blocks = Convert.FromBase64String(Encoding.Latin1.GetString(data));
        if (blocks.Length % BlockSize != 0)
            throw new FormatException("The save ends within a block.");
        var state = Encoding.UTF8.GetString(Process(blocks, false));
        return state.StartsWith('{') ? state : throw new FormatException("The save has another key.");
    }

    byte[] Process(byte[] blocks, bool encrypt)
    {
        var cipher = new CbcBlockCipher(new BlowfishEngine());
        cipher.Init(encrypt, new ParametersWithIV(key, initVector));
        for (var i = 0; i < blocks.Length; i += BlockSize)
            cipher.ProcessBlock(blocks, i, blocks, i);
        return blocks;
    }

    static KeyParameter Key(string salt)
    {
        var bytes = Encoding.UTF8.GetBytes(salt);
        if (bytes.Length is 0 or > 56)
            throw new ArgumentException("The salt of saves has 1 to 56 bytes.");
        // the cipher repeats a key by itself, but the library refuses short ones
        return new([.. Enumerable.Repeat(bytes, bytes.Length < 4 ? 4 : 1).SelectMany(b => b)]);
    }
}

/// <summary>Leaves the document readable behind a digest.</summary>
public sealed class Base64SaveCodec(string configurableSalt) : SaveCodec
{
    const string Salt = "hQ7vNw2kTz9RbXc4LmE8sJd1YpG6uFa3";
    const int DigestLength = 32;
    const int MinLength = 40;

    protected override byte[] EncodeState(string state)
    {
        var encoded = Security.ToBase64(state);
        return Encoding.UTF8.GetBytes(GetSaveMd5(encoded) + encoded);
    }

    protected override string DecodeState(ReadOnlySpan<byte> data)
    {
        var text = Encoding.UTF8.GetString(data);
        return text.Length >= MinLength && text[..DigestLength] == GetSaveMd5(text[DigestLength..])
            ? Security.FromBase64(text[DigestLength..])
            : "";
    }

    string GetSaveMd5(string input) => Security.GetMD5Hash(input + Salt + configurableSalt, MD5Format.Upper);
}
