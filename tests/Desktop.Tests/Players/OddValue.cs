using System.Text.Json.Nodes;

namespace Vendral.Desktop.Tests.Players;

enum Oddity
{
    Gone,
    Null,
    WrongKind,
    Zero,
    Negative,
    Huge,
    UnknownId,
    EmptyList,
}

/// <summary>One value of a JSON document that is not what a reader expects.</summary>
/// <param name="Way">The names and places that lead to it.</param>
sealed record OddValue(IReadOnlyList<object> Way, Oddity Oddity)
{
    /// <summary>The same for all entries of a list, which mostly share their fate.</summary>
    public string Kind => $"{string.Concat(Way.Select(step => step is int ? "[]" : $".{step}"))} {Oddity}";

    /// <summary>
    /// Who reads one of them may not come to the other: it lies in that one, or beside it in a record, or in the same entry
    /// of a list.
    /// </summary>
    public bool MayHide(OddValue other)
    {
        var (shorter, longer) = Way.Count <= other.Way.Count ? (Way, other.Way) : (other.Way, Way);
        var shared = 0;
        while (shared < shorter.Count && shorter[shared].Equals(longer[shared]))
            shared++;
        return shared == shorter.Count
            || shared == shorter.Count - 1 && (shorter.Count == longer.Count || shared > 0 && shorter[^2] is int);
    }

    /// <summary>Each value of a document in every odd form, always in the same order.</summary>
    public static IEnumerable<OddValue> All(JsonNode document) =>
        from way in Ways(document, [])
        from oddity in Enum.GetValues<Oddity>()
        select new OddValue(way, oddity);

    /// <summary>Changes the document. Nothing happens where the way leads nowhere any more.</summary>
    public void PutInto(JsonNode document)
    {
        var above = Way.SkipLast(1).Aggregate((JsonNode?)document, Step);
        if (above == null || Way[^1] is int place && (above as JsonArray)?.Count <= place)
            return;
        switch (above, Way[^1])
        {
            case (JsonObject record, string name) when Oddity == Oddity.Gone:
                record.Remove(name);
                break;
            case (JsonObject record, string name):
                record[name] = Make(record[name]);
                break;
            case (JsonArray list, int index) when Oddity == Oddity.Gone:
                list.RemoveAt(index);
                break;
            case (JsonArray list, int index):
                list[index] = Make(list[index]);
                break;
        }
    }

    public override string ToString() =>
        $"{string.Concat(Way.Select(step => step is int ? $"[{step}]" : $".{step}"))} {Oddity}";

    JsonNode? Make(JsonNode? was) =>
        Oddity switch
        {
            Oddity.WrongKind => IsText(was) ? new JsonObject { ["weather"] = "fine" } : "twenty",
            Oddity.Zero => 0,
            Oddity.Negative => -1,
            Oddity.Huge => 1e300,
            Oddity.UnknownId => IsText(was) ? "nobody" : 987654,
            Oddity.EmptyList => new JsonArray(),
            _ => null,
        };

    static bool IsText(JsonNode? value) => value?.GetValueKind() == System.Text.Json.JsonValueKind.String;

    static JsonNode? Step(JsonNode? from, object step) =>
        (from, step) switch
        {
            (JsonObject record, string name) => record[name],
            (JsonArray list, int index) when index < list.Count => list[index],
            _ => null,
        };

    static IEnumerable<object[]> Ways(JsonNode? value, object[] way)
    {
        if (way.Length > 0)
            yield return way;
        var below = value switch
        {
            JsonObject record => record.Select(member => ((object)member.Key, member.Value)),
            JsonArray list => list.Select((entry, index) => ((object)index, entry)),
            _ => [],
        };
        foreach (var (step, next) in below)
        foreach (var found in Ways(next, [.. way, step]))
            yield return found;
    }
}
