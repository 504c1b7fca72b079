using System.Buffers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>The document that holds all of a player's progress. It never changes, so any thread may read it.</summary>
public sealed partial class Save
{
    const string ManagerKey = "gm";
    const string FeaturesKey = "ftrs";
    const string MetaKey = "save_meta";

    // The digest of all before it ends the text. Without it damage inside of a text or a number would go unseen.
    const string DigestStart = ",\"check\":\"";
    const string DigestEnd = "\"}";
    const int DigestLength = 32;

    // one absurd number would else keep all the others from being saved
    static readonly JsonSerializerOptions anyNumber = new()
    {
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    readonly JsonObject? data;
    readonly Lazy<string> text;

    /// <param name="manager">The section of <see cref="SaveManager"/>.</param>
    /// <param name="features">Their entries by <see cref="Features.ICoreSaveable.SaveKey"/>.</param>
    public Save(JsonObject manager, JsonObject features, SaveMetaInfo meta)
        : this(new JsonObject { [ManagerKey] = manager, [FeaturesKey] = features }) => SaveMetaInfo = meta;

    /// <summary>Reads a document. One that cannot be read is not <see cref="Valid"/>.</summary>
    public Save(string document)
        : this(Read(document))
    {
        // documents from before there were notes of their own tell the time elsewhere
        SaveMetaInfo = data.Get(MetaKey) is { } meta
            ? new(meta)
            : new()
            {
                SaveTime = data.Long("saveTime", Features.Get("chrnmtr").Get("tt").GetPLongOrDefault()),
                CloudSaveTimer = data.Float("cst"),
            };
    }

    Save(JsonObject? data)
    {
        this.data = data;
        text = new(Write);
    }

    public bool Valid => data.Has(ManagerKey);
    public JsonNode? Manager => data.Get(ManagerKey);
    public JsonNode? Features => data.Get(FeaturesKey);

    public SaveMetaInfo SaveMetaInfo { get; } = new();
    public string AsString => text.Value;

    string Write()
    {
        var members = (data ?? []).Where(m => m.Key != MetaKey).Append(new(MetaKey, SaveMetaInfo.ToJson()));
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer))
        {
            // it stays open for the digest
            writer.WriteStartObject();
            foreach (var (key, value) in members)
            {
                writer.WritePropertyName(key);
                JsonSerializer.Serialize(writer, value, anyNumber);
            }
        }
        var document = Encoding.UTF8.GetString(buffer.WrittenSpan);
        return $"{document}{DigestStart}{Digest(document)}{DigestEnd}";
    }

    static JsonObject? Read(string document)
    {
        // what no codec could read; it told so
        if (document.Length == 0)
            return null;
        // a cipher fills its last block with zeros
        document = document.TrimEnd('\0');
        var end = document.Length - DigestStart.Length - DigestLength - DigestEnd.Length;
        if (end > 0 && document.AsSpan(end).StartsWith(DigestStart))
        {
            if (document[^(DigestLength + DigestEnd.Length)..^DigestEnd.Length] != Digest(document[..end]))
                return Fail("its digest differs");
            document = $"{document[..end]}}}";
        }
        try
        {
            return Json.Parse(MendHalves(document));
        }
        catch (JsonException e)
        {
            return Fail($"byte {e.BytePositionInLine} is wrong");
        }

        // the text itself holds the player's keys and is for no log
        JsonObject? Fail(string reason)
        {
            Logger.Exception($"A save of {document.Length} characters cannot be read: {reason}.");
            return null;
        }
    }

    /// <summary>A name that was cut within a character would else cost the player all that he has.</summary>
    static string MendHalves(string document) =>
        Escapes().Replace(document, escape => escape.Groups["half"].Success ? @"\ufffd" : escape.Value);

    /// <summary>All of them, for "\\ud83d" is no character.</summary>
    [GeneratedRegex(@"\\u[dD][89abAB]..\\u[dD][c-fC-F]..|(?<half>\\u[dD][89a-fA-F]..)|\\.")]
    private static partial Regex Escapes();

    static string Digest(string part) => Security.GetMD5Hash(part, MD5Format.Upper);
}

/// <summary>What is known of a document without reading all of it.</summary>
public sealed record SaveMetaInfo
{
    public SaveMetaInfo() { }

    public SaveMetaInfo(JsonNode json)
    {
        SaveTime = json.Long("save_time");
        CloudSaveTimer = json.Float("cloud_save_timer");
        PlayerId = json.Text("player_id");
        BeganAt = json.Long("began_at");
    }

    /// <summary>Seconds that were played when it was made.</summary>
    public long SaveTime { get; init; }

    /// <summary>
    /// The play time at which this game began: it goes on from the one before, where that could not be read.
    /// </summary>
    public long BeganAt { get; init; }

    /// <summary>Seconds of this game alone.</summary>
    public long PlayTime => SaveTime - BeganAt;

    /// <summary>Seconds until the next save in the cloud.</summary>
    public float CloudSaveTimer { get; init; }
    public string PlayerId { get; init; } = "";

    public JsonObject ToJson()
    {
        var json = new JsonObject { ["save_time"] = SaveTime, ["cloud_save_timer"] = CloudSaveTimer };
        if (PlayerId.Length > 0)
            json["player_id"] = PlayerId;
        if (BeganAt > 0)
            json["began_at"] = BeganAt;
        return json;
    }
}

/// <summary>What one <see cref="ISaveable"/> keeps.</summary>
public sealed record SaveData(string Key, JsonNode? Data)
{
    public SaveData(JsonNode? json)
        : this(json.Text("key"), json.Get("data")) { }

    /// <summary>Takes the data over; only what stands in a document already is copied.</summary>
    public JsonObject ToJson() => new() { ["key"] = Key, ["data"] = Data?.Parent == null ? Data : Data.DeepClone() };
}

/// <summary>A document as it is stored or sent.</summary>
public sealed class EncodedSave(ReadOnlySpan<byte> data)
{
    readonly byte[] data = [.. data];

    public ReadOnlySpan<byte> Data => data;
}
