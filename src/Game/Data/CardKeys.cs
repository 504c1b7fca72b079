using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>
/// The cards whose id is not their name. Saves and servers know them by the id; files may write the name, as they do for
/// all other cards.
/// </summary>
public static class CardKeys
{
    public const string Guard = "087d78d063914b02a920b2b58bf18e39";
    public const string Finch = "ba064f9b84b74fc292378b160bd65b56";
    public const string Tumblers = "1006896564c24aa3906b0b9b84fd2dd6";
    public const string Ember = "06a7441b3db3412db8dd630311382b79";
    public const string Arrows = "d429821a4a7d456398a8be7c574151e0";
    public const string Post = "b63d15ad776246488cd55a22b0169c83";
    public const string Inkwell = "bcca25b6526540c085589326b25dfd5c";

    static readonly Dictionary<string, string> byName = typeof(CardKeys)
        .GetFields()
        .ToDictionary(f => f.Name.ToLowerInvariant(), f => (string)f.GetRawConstantValue()!);

    /// <summary>The id of a card that a file names.</summary>
    public static string Parse(string text) => byName.GetValueOrDefault(text, text);

    /// <summary>As files write it: the name of its blueprint.</summary>
    public static string NameOf(string id) => byName.FirstOrDefault(card => card.Value == id).Key ?? id;
}

/// <summary>Marks a text of a file that names a card.</summary>
sealed class CardKeyConverter : JsonConverter<string>
{
    public override string Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        CardKeys.Parse(reader.GetString() ?? "");

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value);
}
