using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Checks;

namespace Vendral.Desktop.Tests;

/// <summary>Whatever a server sends, after two starts at most the player has his game.</summary>
public sealed class OddFileTests
{
    [Fact]
    public void No_odd_value_that_a_server_sends_keeps_a_player_out()
    {
        using var content = new Stage();
        var files = new SentFiles();

        var found = new OddHunt(IsTaken, Play).Run(OddHunt.Choose(files.All, 400, seed: 1));

        Assert.True(found.Length == 0, found);

        bool IsTaken(IReadOnlyList<OddFile> odds)
        {
            using var stage = new Stage();
            Modules.Add();
            var check = BalanceCheck.CheckDownloaded(files.With(odds));
            stage.Until(() => check.IsCompleted);
            // who has sent it needs to learn where the fault is
            Assert.True(check.Exception?.InnerException is null or ContentException, $"{odds[0]}: {check.Exception}");
            return check.IsCompletedSuccessfully;
        }

        void Play(IReadOnlyList<OddFile> odds)
        {
            using var visit = new Visit();
            visit.Send(files.With(odds));
            Newcomer.LookAround(visit, starts: odds.Count > 1 ? 1 : 2);
        }
    }
}
