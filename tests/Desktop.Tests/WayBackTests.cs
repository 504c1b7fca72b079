using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

/// <summary>What passes the door and yet stops the start makes room for what worked before.</summary>
public sealed class WayBackTests : IDisposable
{
    readonly Visit visit = new();

    public void Dispose() => visit.Dispose();

    [Fact]
    public void A_start_that_was_not_heard_of_again_costs_newer_files_one_turn()
    {
        Send(tickDuration: 60);
        visit.OpenHub();
        Send(tickDuration: 90);
        Assert.Equal(90, Start(isKilled: true));

        Assert.Equal(60, Start());
        Assert.Equal(90, Start());
        Assert.Equal(90, Start());
        // who has often worked stays after a kill
        Assert.Equal(90, Start(isKilled: true));
        Assert.Equal(90, Start());
    }

    [Fact]
    public void After_a_start_that_failed_the_players_press_brings_back_the_shipped_files()
    {
        var shipped = ReadyWithShipped();
        Send(tickDuration: 90);
        visit.Restart();
        AppController.FailOnce(StartUpStep.Launch);
        visit.ExpectError("It was made to fail.");
        visit.Stage.Run(1);
        visit.Stage.Click("acceptButton");
        Assert.True(visit.HasQuit);

        for (var start = 0; start < 5; start++)
            Assert.Equal(shipped, Start());
    }

    int ReadyWithShipped()
    {
        visit.OpenHub();
        return Visit.Get<OfflineConfig>().TickDuration;
    }

    void Send(int tickDuration) =>
        visit.Send(
            new Dictionary<string, string>
            {
                ["offline_config.json"] = $$"""
                { "tick_amount": 16, "tick_duration": {{tickDuration}},
                  "gold_count_rewards": [{ "location_number": 0, "count": 10 }] }
                """,
            }
        );

    /// <summary>Answers the balance with which the game began.</summary>
    /// <param name="isKilled">Before the main menu has come.</param>
    int Start(bool isKilled = false)
    {
        visit.Restart(isKilled: true);
        if (isKilled)
            visit.Stage.Until(() => visit.Stage.Lines.Any(line => line.Text == $"Start: {StartUpStep.Clock}"));
        else
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        return Visit.Get<OfflineConfig>().TickDuration;
    }
}
