/*
 * Converts records to and from JSON nodes with one set of options, so that both directions agree
 * on the form of protected numbers. Write serializes directly, while Read goes through
 * ForgivingJson, which leaves out values that do not fit. SavedNumber writes a protected number as
 * text and reads such text back.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Core;

/// <summary>
/// Records as they stand in the save document. Protected numbers keep their saved form there; a damaged one is 0.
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

    /// <summary>A damaged value is logged by its place and costs only itself.</summary>
    public static T? Read<T>(JsonNode? node) =>
        new ForgivingJson(
            options,
            path => Logger.Error(typeof(T).Name, $"The saved value \"{path}\" is damaged and begins anew.")
        ).Read<T>(node);

    sealed class SavedNumber<TSelf, T> : JsonConverter<TSelf>
        where TSelf : struct, IProtected<TSelf, T>
        where T : struct, System.Numerics.INumber<T>
    {
        public override TSelf Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            // Answers 0 instead of throwing, so ForgivingJson sees a value that fits and does not
            // fall back to the member's default. A bare number such as 5 counts as damaged, too.
            if (reader.TokenType != JsonTokenType.String || !TSelf.TryParse(reader.GetString(), out var value))
            {
                Logger.Warning(type.Name, "A saved number is damaged and counts as 0.");
                // Goes to the end of an object or array, as a converter has to consume its whole
                // value.
                reader.Skip();
                return default;
            }
            return value;
        }

        public override void Write(Utf8JsonWriter writer, TSelf value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
