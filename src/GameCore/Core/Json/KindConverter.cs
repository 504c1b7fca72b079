using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

/// <summary>Authors may name any kind, or give its number; servers know the number, so that is written.</summary>
public sealed class KindConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsEnum;

    public override JsonConverter? CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter?)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type));

    /// <summary>Publishing lists one for each kind, since native code makes none by itself.</summary>
    public sealed class Of<T> : JsonConverter<T>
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
}
