using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

/// <summary>
/// Records as they stand in the save document. Protected numbers keep their saved form there; a damaged one is 0, so
/// that the rest still opens.
/// </summary>
public static class SaveJson
{
    static readonly JsonSerializerOptions options = new()
    {
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        Converters =
        {
            new SavedNumber<PInt, int>(),
            new SavedNumber<PLong, long>(),
            new SavedNumber<PFloat, float>(),
            new SavedNumber<PDouble, double>(),
            new SavedNumber<PBigInteger, System.Numerics.BigInteger>(),
        },
    };

    public static JsonNode? Write<T>(T record) => JsonSerializer.SerializeToNode(record, options);

    /// <summary>A <see cref="JsonException"/> where a value is of the wrong kind.</summary>
    public static T? Read<T>(JsonNode? node) => node.Deserialize<T>(options);

    sealed class SavedNumber<TSelf, T> : JsonConverter<TSelf>
        where TSelf : struct, IProtected<TSelf, T>
        where T : struct, System.Numerics.INumber<T>
    {
        public override TSelf Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.String || !TSelf.TryParse(reader.GetString(), out var value))
            {
                Logger.Warning(type.Name, "A saved number is damaged and counts as 0.");
                reader.Skip();
                return default;
            }
            return value;
        }

        public override void Write(Utf8JsonWriter writer, TSelf value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
