using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Localization;

/// <summary>
/// The shipped texts by key: the files of content/texts, in a folder for each language. A text that counts something is
/// a list of the language's plural forms. One form more is for exactly one, and can do without the number.
/// </summary>
sealed class StringTables
{
    sealed record Entry(string File, string[] Forms);

    const string Folder = "texts";

    readonly OrderedDictionary<string, Dictionary<string, Entry>> languages = [];

    public StringTables()
        : this(fault => Log.Error("Texts", fault.ToString())) { }

    StringTables(Action<Fault> report)
    {
        // English first, wherever it stands in the alphabet: who reads none of the languages gets the first one
        foreach (var file in Assets.List(Folder, ".json").OrderBy(file => !file.Key.StartsWith($"{Folder}/en/")))
        {
            var language = file.Key.Split('/')[1];
            if (!languages.TryGetValue(language, out var table))
                languages[language] = table = [];
            try
            {
                foreach (var (key, value) in Json.Parse(file.Text))
                    if (!table.TryAdd(key, new(file.Name, Forms(value))))
                        report(FaultAt(file.Name, key, $"\"{key}\" stands in {table[key].File}, too"));
            }
            catch (JsonException e)
            {
                report(new(file.Name, (int)(e.LineNumber ?? -1) + 1, e.Message));
            }
        }
    }

    public IReadOnlyList<string> Languages => languages.Keys;

    /// <summary>The text in this language, else in the first one that has it.</summary>
    /// <param name="count">What the text counts.</param>
    public string? Find(string key, string language, string? count = null)
    {
        foreach (var code in languages.Keys.Prepend(language))
            if (languages.TryGetValue(code, out var table) && table.TryGetValue(key, out var entry))
                return count == "1" && entry.Forms.Length > Plural.Count(code)
                    ? entry.Forms[^1]
                    : entry.Forms[Math.Min(Plural.Form(code, count), entry.Forms.Length - 1)];
        return null;
    }

    /// <summary>What is no text, or an empty one, leaves the shipped one.</summary>
    public void Replace(string language, JsonObject texts)
    {
        foreach (var (key, value) in texts)
            if (Forms(value) is { Length: > 0 } forms && !forms.Contains(""))
                languages[language][key] = new("", forms);
    }

    /// <summary>Reports texts that a language lacks, and plural forms that do not fit it.</summary>
    public static void CheckAll(Action<Fault> report)
    {
        var languages = new StringTables(report).languages;
        foreach (var (language, table) in languages)
        foreach (var (key, entry) in table)
        {
            if (entry.Forms.Length != 1 && entry.Forms.Length - Plural.Count(language) is not (0 or 1))
                report(FaultAt(entry.File, key, $"\"{key}\" needs {Plural.Count(language)} plural forms"));
            foreach (var (other, otherTable) in languages)
                if (!otherTable.ContainsKey(key))
                    report(FaultAt(entry.File, key, $"\"{key}\" lacks in \"{other}\""));
        }
    }

    static string[] Forms(JsonNode? value) =>
        value is JsonArray forms ? [.. forms.Select(f => f.Scalar() ?? "")] : [value.Scalar() ?? ""];

    static Fault FaultAt(string file, string key, string text)
    {
        var lines = Assets.Find(file).Needed().Text.Split('\n');
        return new(file, Array.FindIndex(lines, l => l.Contains($"\"{key}\"")) + 1, text);
    }
}

/// <summary>Which form of a counted text a number takes.</summary>
static class Plural
{
    /// <summary>How many forms a language has.</summary>
    public static int Count(string language) => language == "ru" ? 3 : 2;

    public static int Form(string language, string? count)
    {
        var many = Count(language) - 1;
        if (!decimal.TryParse(count, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return many;
        number = Math.Abs(number);
        if (language != "ru")
            return number == 1 ? 0 : many;
        if (number != decimal.Truncate(number))
            return 1;
        return (number % 10, number % 100) switch
        {
            (_, >= 11 and <= 14) => many,
            (1, _) => 0,
            (>= 2 and <= 4, _) => 1,
            _ => many,
        };
    }
}
