using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tests;

/// <summary>Whatever a server or an older save holds, after two starts at most the player has his game.</summary>
public sealed class OddFileTests
{
    [Fact]
    public void No_odd_value_that_a_server_sends_keeps_a_player_out()
    {
        using var content = new Stage();
        var files = Assets
            .List("balance", ".json")
            .Concat(Assets.List("params", ".json"))
            .ToDictionary(file => Path.GetFileName(file.Name), file => file.Text);
        var all = files.SelectMany(file =>
            OddValue.All(Json.Parse(file.Value)).Select(odd => new OddFile(file.Key, odd))
        );

        var found = new OddHunt(IsTaken, Play).Run(OddHunt.Choose(all, 400, seed: 1));
        Assert.True(found.Length == 0, found);

        bool IsTaken(IReadOnlyList<OddFile> odds)
        {
            using var stage = new Stage();
            Modules.Add();
            var check = BalanceCheck.CheckDownloaded(Spoilt(odds));
            stage.Until(() => check.IsCompleted);
            return check.IsCompletedSuccessfully;
        }

        void Play(IReadOnlyList<OddFile> odds)
        {
            using var visit = new Visit();
            visit.Send(Spoilt(odds));
            Newcomer.LookAround(visit, starts: odds.Count > 1 ? 1 : 2);
        }

        Dictionary<string, string> Spoilt(IReadOnlyList<OddFile> odds) =>
            odds.GroupBy(odd => odd.Name).ToDictionary(file => SentName(file.Key), Spoil);

        // the one that goes by its bare name
        static string SentName(string name) =>
            name == $"{TrzaFilenames.MainConfig}.json" ? TrzaFilenames.MainConfig : name;

        string Spoil(IGrouping<string, OddFile> odds)
        {
            var document = Json.Parse(files[odds.Key]);
            foreach (var odd in odds)
                odd.Value.PutInto(document);
            return document.ToJsonString();
        }
    }
}
