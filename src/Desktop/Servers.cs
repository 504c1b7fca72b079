using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.Server;

namespace Vendral.Desktop;

/// <summary>Lets the game reach its servers inside the program.</summary>
static class Servers
{
    const string File = "server.db";

    /// <param name="clock">Theirs, in place of the computer's.</param>
    public static void Open(TimeProvider? clock = null)
    {
        var balance = BalanceFile.All.First(f => f.Model == typeof(ArenaConfig));
        var file = Assets.Find(BalanceFile.PathOf(balance.Name));
        Network.Handler = new LocalServer(
            new(name => ServerSettings.Of(name).Secret, Files.Store.OnDisk ? Files.Store.Full(File) : null, ReadLeagues)
            {
                Clock = clock ?? TimeProvider.System,
            },
            Network.Handler
        );

        IReadOnlyList<League> ReadLeagues()
        {
            var arena = (ArenaConfig)balance.Parse(file?.Text ?? "");
            return [.. arena.LeaguesData.Select(l => new League(l.Points, l.WinPoints, l.LosePoints))];
        }
    }
}
