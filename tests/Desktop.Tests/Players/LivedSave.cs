using System.Text.Json.Nodes;
using Vendral.GameCore.Persistence;

namespace Vendral.Desktop.Tests.Players;

/// <summary>The save in "LivedFolder", of a player who has met nearly all that there is.</summary>
static class LivedSave
{
    const string KeyFile = "main.state.key";

    static readonly string folder = Path.Combine(AppContext.BaseDirectory, "LivedFolder");
    static readonly string key = File.ReadAllText(Path.Combine(folder, KeyFile));

    static BlowFishSaveCodec Codec => new(key);

    public static JsonObject Read() => Read(File.ReadAllBytes(Path.Combine(folder, LocalSaveStorage.FileName)));

    /// <summary>What a visit has saved that began with <see cref="Put"/>.</summary>
    public static JsonObject ReadBack() => Read(Files.Read(LocalSaveStorage.FileName)!);

    /// <summary>The record of the game itself.</summary>
    public static JsonNode GameOf(JsonObject document) => document["gm"]!["save"]![0]!["data"]!;

    /// <summary>Before the first start of a visit whose files lie in memory.</summary>
    public static void Put(JsonObject document)
    {
        Files.Write(KeyFile, key);
        Files.Write(LocalSaveStorage.FileName, Encode(document));
    }

    public static ReadOnlySpan<byte> Encode(JsonObject document) => Codec.EncodeSave(new(document.ToJsonString())).Data;

    static JsonObject Read(byte[] file)
    {
        var document = Json.Parse(Codec.DecodeSave(new(file)).AsString);
        // its digest would give each change away
        document.Remove("check");
        return document;
    }
}
