using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>Reads a kind by its name or its number, and writes the number, which servers know.</summary>
sealed class KindConverter<T> : JsonConverter<T>
    where T : struct, Enum
{
    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType != JsonTokenType.String)
            return (T)Enum.ToObject(type, reader.GetInt32());
        var text = reader.GetString();
        return Enum.TryParse<T>(text, ignoreCase: true, out var kind)
            ? kind
            : throw new JsonException(
                $"The JSON value could not be converted: \"{text}\" is no {type.Name} ({string.Join(", ", Enum.GetNames<T>())})"
            );
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WriteNumberValue(Convert.ToInt32(value));
}
