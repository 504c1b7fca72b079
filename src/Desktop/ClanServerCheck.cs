/*
 * Loads the clan server's rules and reports a fault for each language whose troupe script differs
 * in shape from the English one; rules that cannot be read end it with a ContentException instead.
 */
using System.Text.Json;
using Vendral.Server.Clans;

namespace Vendral.Desktop;

/// <summary>Reads the clan server's rules, and holds the troupe's scripts against each other.</summary>
static class ClanServerCheck
{
    const string RulesFile = "server/clans.json";

    public static void Run(Action<Fault> report)
    {
        var rules = Read();
        foreach (var (language, script) in rules.Scripts)
            if (!Shape(script).SequenceEqual(Shape(rules.Scripts["en"])))
                report(new($"server/troupe/{language}.json", 0, "its lines do not match the English ones"));
    }

    static ClanRules Read()
    {
        try
        {
            return Servers.ClanRulesReader()();
        }
        catch (JsonException e)
        {
            throw new ContentException(RulesFile, 0, $"this or a file of server/troupe cannot be read: {e.Message}");
        }
    }

    /// <summary>
    /// One pair per line, occasion by occasion, so a missing line or a {0} on one side only makes
    /// two scripts unequal, while the wording may differ.
    /// </summary>
    static IEnumerable<(string Occasion, bool HasName)> Shape(Dictionary<string, string[]> script) =>
        script.SelectMany(occasion => occasion.Value.Select(line => (occasion.Key, line.Contains("{0}"))));
}
