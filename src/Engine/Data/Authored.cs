using System.Text;
using System.Text.Json;

namespace Vendral.Engine;

/// <summary>
/// A value of a data file that knows its line, so that a fault names the place. Exactly one of text, items and members
/// is there; all lack for null.
/// </summary>
sealed record Authored(string File, int Line)
{
    public string? Text { get; init; }
    public List<Authored>? Items { get; init; }
    public OrderedDictionary<string, Authored>? Members { get; init; }

    public bool IsNull => Text == null && Items == null && Members == null;

    public Authored? this[string name] => Members?.GetValueOrDefault(name);

    public ContentException Fault(string text) => new(File, Line, text);

    public static Authored Parse(string file, byte[] content)
    {
        var text = content.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? content.AsSpan(3) : content;
        var reader = new Utf8JsonReader(
            text,
            new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }
        );
        try
        {
            var lines = new Lines(text);
            reader.Read();
            var value = Value(ref reader, ref lines, file);
            reader.Read();
            return value;
        }
        catch (JsonException e)
        {
            throw new ContentException(file, (int)(e.LineNumber ?? 0) + 1, Cause(e));
        }
        catch (InvalidOperationException)
        {
            throw new ContentException(
                file,
                text[..(int)reader.TokenStartIndex].Count((byte)'\n') + 1,
                "expected UTF-8"
            );
        }
    }

    /// <summary>
    /// Lays what an heir says over this: members one by one, list entries onto those of the same id or kind, or in the
    /// same place when they have neither, and new ones behind. There null changes nothing. Another kind, a plain value
    /// or a list of such replaces what was there.
    /// </summary>
    public Authored With(Authored heir)
    {
        if (Members != null && heir.Members != null)
        {
            if (heir["$kind"] is { } kind && this["$kind"] is { } own && kind.Text != own.Text)
                return heir;
            var members = new OrderedDictionary<string, Authored>(Members);
            foreach (var (name, value) in heir.Members)
                members[name] = members.TryGetValue(name, out var old) ? old.With(value) : value;
            return heir with { Members = members };
        }
        if (Items?.TrueForAll(IsObject) == true && heir.Items is { Count: > 0 } && heir.Items.TrueForAll(IsObject))
        {
            var names = Named(Items).Select(n => n.Name).ToList();
            var items = Items.ToList();
            foreach (var (place, (name, item)) in Named(heir.Items).Index())
            {
                var at = item.Name == null ? place : names.IndexOf(name);
                if (at < 0 || at >= Items.Count)
                    items.Add(item);
                else if (!item.IsNull)
                    items[at] = Items[at].With(item);
            }
            return heir with { Items = items };
        }
        return heir;
    }

    string? Name => this["id"]?.Text ?? this["$kind"]?.Text;

    /// <summary>The entries of a list with what tells them apart: "id", else "$kind", else their place.</summary>
    public static IEnumerable<(string Name, Authored Item)> Named(IEnumerable<Authored> items)
    {
        var seen = new Dictionary<string, int>();
        foreach (var (place, item) in items.Index())
        {
            var name = item.Name ?? $"{place + 1}";
            var count = seen[name] = seen.GetValueOrDefault(name) + 1;
            yield return (count == 1 ? name : $"{name}{count}", item);
        }
    }

    /// <summary>The same with other texts.</summary>
    public Authored Replace(Func<string, string> change) =>
        this with
        {
            Text = Text == null ? null : change(Text),
            Items = Items?.ConvertAll(i => i.Replace(change)),
            Members =
                Members == null ? null : new(Members.Select(m => KeyValuePair.Create(m.Key, m.Value.Replace(change)))),
        };

    static bool IsObject(Authored item) => item.Members != null || item.IsNull;

    static Authored Value(ref Utf8JsonReader reader, ref Lines lines, string file)
    {
        var here = new Authored(file, lines.At((int)reader.TokenStartIndex));
        switch (reader.TokenType)
        {
            case JsonTokenType.StartArray:
                var items = new List<Authored>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                    items.Add(Value(ref reader, ref lines, file));
                return here with { Items = items };
            case JsonTokenType.StartObject:
                var members = new OrderedDictionary<string, Authored>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    var line = lines.At((int)reader.TokenStartIndex);
                    reader.Read();
                    if (!members.TryAdd(name, Value(ref reader, ref lines, file)))
                        throw new ContentException(file, line, $"\"{name}\" stands twice");
                }
                return here with { Members = members };
            case JsonTokenType.Null:
                return here;
            case JsonTokenType.String:
                return here with { Text = reader.GetString() };
            default:
                return here with { Text = Encoding.UTF8.GetString(reader.ValueSpan) };
        }
    }

    /// <summary>The reader's own message without the place, which is told apart.</summary>
    static string Cause(JsonException e) => e.Message.Split(" LineNumber:")[0].Split(" Path:")[0];

    /// <summary>Turns places in a file into lines, forwards only.</summary>
    ref struct Lines(ReadOnlySpan<byte> text)
    {
        readonly ReadOnlySpan<byte> text = text;
        int place;
        int line = 1;

        public int At(int index)
        {
            line += text[place..index].Count((byte)'\n');
            place = index;
            return line;
        }
    }
}
