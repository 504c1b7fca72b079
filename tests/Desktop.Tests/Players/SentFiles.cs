using Vendral.Game.Data;

namespace Vendral.Desktop.Tests.Players;

/// <summary>The files of balance and parameters as a server might send them: with odd values.</summary>
sealed class SentFiles
{
    readonly Dictionary<string, string> files = Assets
        .List("balance", ".json")
        .Concat(Assets.List("params", ".json"))
        .Where(file => Json.Parse(file.Text).Count > 0)
        .ToDictionary(file => Path.GetFileName(file.Name), file => file.Text);

    public IReadOnlyCollection<string> Names => files.Keys;
    public IEnumerable<OddFile> All => files.Keys.SelectMany(OddOnesOf);

    public IEnumerable<OddFile> OddOnesOf(string name) =>
        OddValue.All(Json.Parse(files[name])).Select(odd => new OddFile(name, odd));

    /// <summary>Those that have one of these, by the names under which the game asks for them.</summary>
    public Dictionary<string, string> With(params IReadOnlyList<OddFile> odds) =>
        odds.GroupBy(odd => odd.Name).ToDictionary(file => SentName(file.Key), Spoil);

    static string SentName(string name) => name == $"{TrzaFilenames.MainConfig}.json" ? TrzaFilenames.MainConfig : name;

    string Spoil(IGrouping<string, OddFile> odds)
    {
        var document = Json.Parse(files[odds.Key]);
        foreach (var odd in odds)
            odd.Value.PutInto(document);
        return document.ToJsonString();
    }
}
