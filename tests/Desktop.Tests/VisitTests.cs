/*
 * Checks that the game's clocks agree after a jump in time, and that it reaches the hub while its
 * server fails. Faults are set before the game starts, so that its first requests already meet
 * them. Both tests then read TimeModule, which is valid only once a server has answered.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Desktop.Tests;

/// <summary>The game on a computer whose time jumps and whose servers fail.</summary>
public sealed class VisitTests
{
    [Theory]
    [InlineData(30, false, false)]
    [InlineData(90_000, false, false)]
    [InlineData(90_000, true, false)]
    [InlineData(90_000, true, true)]
    public void Play_time_and_the_time_of_computer_and_server_move_together(int seconds, bool isClosed, bool isOffline)
    {
        using var visit = new Visit();
        if (isOffline)
            visit.Server.Fail(ServerFault.Unreachable);
        visit.OpenHub();
        var before = Times();

        if (isClosed)
            visit.Restart(TimeSpan.FromSeconds(seconds));
        else
            visit.Pass(TimeSpan.FromSeconds(seconds));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(!isOffline, TimeModule.IsValid);
        // Each of the three clocks is compared with its own earlier reading: for 90,000 seconds it
        // must have moved by 89,999 to 90,005. The slack leaves room for cut-off fractions and for
        // the time the waiting takes.
        Assert.All(
            Times().Zip(before, (now, then) => now - then),
            passed => Assert.InRange(passed, seconds - 1, seconds + 5)
        );
        Assert.Empty(visit.Errors);

        static long[] Times() =>
            [TimeModule.TotalTime, TimeModule.ActualTime, Device.Clock.GetUtcNow().ToUnixTimeSeconds()];
    }

    [Theory]
    [InlineData("Silent")]
    [InlineData("AnswerLost")]
    [InlineData("Refusing")]
    [InlineData("Garbled")]
    [InlineData("Nonsense")]
    public void The_game_starts_whatever_its_servers_do_and_catches_up_later(string fault)
    {
        using var visit = new Visit();
        visit.Server.Fail(Enum.Parse<ServerFault>(fault));
        visit.Start(state => state.TutorialState.Complete());
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 60);
        Assert.Equal((false, ""), (TimeModule.IsValid, Visit.Get<IGameAdapter>().PlayerId));

        visit.Server.Mend();
        // Comes after the mending, so that this start finds a server that answers.
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.True(TimeModule.IsValid);
        Assert.NotEmpty(Visit.Get<IGameAdapter>().PlayerId);
        Assert.Empty(visit.Errors);
    }
}
