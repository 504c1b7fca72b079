using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>
/// What a saved record holds beyond what is read of it: a newer version has written it, or the balance lacks today what it
/// is about. It goes back into the record with each save, and so is there again for who can read it.
/// </summary>
public static class UnreadParts
{
    /// <summary>Members by which the entries of a list are known.</summary>
    static readonly string[] names = ["id", "key", "tutorial_id"];

    /// <summary>Null where all was read.</summary>
    /// <param name="written">What would be saved right after the reading.</param>
    public static JsonNode? Find(JsonNode? saved, JsonNode? written)
    {
        switch (saved, written)
        {
            case (JsonObject record, JsonObject known):
                var members = new JsonObject();
                foreach (var (name, value) in record)
                    if ((known.ContainsKey(name) ? Find(value, known[name]) : value?.DeepClone()) is { } unread)
                        members[name] = unread;
                return members.Count > 0 ? members : null;
            case (JsonArray list, JsonArray known):
                var entries = new JsonArray();
                foreach (var (name, entry) in Named(list))
                    if ((Entry(known, name) is { } same ? Find(entry, same) : entry.DeepClone()) is JsonObject unread)
                    {
                        unread[name.Member] ??= entry[name.Member]?.DeepClone();
                        entries.Add(unread);
                    }
                return entries.Count > 0 ? entries : null;
            default:
                return null;
        }
    }

    /// <summary>Changes the record. What it has itself counts.</summary>
    public static void PutBack(JsonNode? unread, JsonNode? record)
    {
        switch (unread, record)
        {
            case (JsonObject members, JsonObject known):
                foreach (var (name, value) in members)
                    if (known.ContainsKey(name))
                        PutBack(value, known[name]);
                    else
                        known[name] = value?.DeepClone();
                break;
            case (JsonArray entries, JsonArray known):
                foreach (var (name, entry) in Named(entries))
                    if (Entry(known, name) is { } same)
                        PutBack(entry, same);
                    else
                        known.Add(entry.DeepClone());
                break;
        }
    }

    static IEnumerable<((string Member, string Value) Name, JsonNode Entry)> Named(JsonArray list) =>
        from entry in list
        let member = names.FirstOrDefault(name => entry.Has(name))
        where member != null
        select ((member, entry.Text(member)), entry);

    static JsonNode? Entry(JsonArray list, (string Member, string Value) name) =>
        list.FirstOrDefault(entry => entry.Has(name.Member) && entry.Text(name.Member) == name.Value);
}
