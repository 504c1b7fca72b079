/*
 * Restarts one game again and again and reads off which balance file it runs with, taking the tick
 * duration as the mark: 60 and 90 are sent by the tests, the shipped value is whatever Begin
 * answers when nothing was sent before it. Begin opens the game for the first time, Send hands it
 * a new file, and Start kills the running game, starts the next and answers its tick duration. How
 * far a start gets before the next kill, given as a Moment, decides which files the following
 * start takes. The tests work on the shared visit, save one that needs another profile.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Tests;

/// <summary>What passes the door and yet stops the start or a battle makes room for what worked before.</summary>
public sealed class WayBackTests : IDisposable
{
    readonly Visit visit = new();

    public void Dispose() => visit.Dispose();

    [Fact]
    public void A_start_that_was_not_heard_of_again_costs_newer_files_one_turn()
    {
        // Sent ahead of Begin, so that the first game and its battle already run with 60. That
        // makes 60, not the shipped value, what the game goes back to below.
        Send(tickDuration: 60);
        Begin();
        visit.EnterBattle();
        visit.Stage.Run(2);
        Send(tickDuration: 90);
        Assert.Equal(90, Start(Moment.Start));

        // The start with 90 was killed at the clock step, so this one falls back to 60. The 90
        // then gets another turn, comes through to the end and stays.
        Assert.Equal(60, Start());
        Assert.Equal(90, Start());
        Assert.Equal(90, Start());
    }

    /// <summary>They may stop a player only when he has come further, or in the first picture of the main menu.</summary>
    [Theory]
    [InlineData(Moment.Start)]
    [InlineData(Moment.FirstPicture)]
    public void Files_that_have_worked_before_cost_a_player_no_more_starts(Moment end)
    {
        var shipped = Begin();
        Send(tickDuration: 90);
        Assert.Equal(90, Start());

        // One full start with 90 lies behind, yet a single start cut short at either moment is
        // enough for the shipped files to come next.
        Assert.Equal(90, Start(end));

        Assert.Equal(shipped, Start());
    }

    [Fact]
    public void Who_closes_the_game_while_it_starts_finds_the_same_again()
    {
        Send(tickDuration: 90);
        Begin();
        Start(Moment.Start);
        // The start is broken off at the same moment as in the first test, but by an orderly quit
        // instead of a kill, so 90 is not held to blame.
        Device.Quit();

        Assert.Equal(90, Start());
    }

    /// <summary>However long he reads, and however the game ends then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_reads_a_question_of_the_start_keeps_what_was_sent(bool isKilled)
    {
        using var visit = new Visit(profile: Profiles.Everything) { SeesConsent = true };
        visit.Send(Balance(tickDuration: 90));
        visit.Start();
        // Waits until the question's button is there and lets it stand, so the game ends while the
        // start is still held up by the question.
        visit.Stage.Until(() => visit.Stage.Find("signUpButton") != null);
        visit.Stage.Run(20);

        visit.SeesConsent = false;
        visit.Restart(isKilled: isKilled);
        visit.WaitForGame();

        Assert.Equal(90, Visit.Get<OfflineConfig>().TickDuration);
    }

    [Fact]
    public void After_a_start_that_failed_the_players_press_brings_back_the_shipped_files()
    {
        var shipped = Begin();
        Send(tickDuration: 90);
        visit.Restart();
        // Set after the restart, so it is the launch of the new game, with 90, that fails.
        AppController.FailOnce(StartUpStep.Launch);
        visit.ExpectError("It was made to fail.");
        visit.Stage.Run(1);
        visit.Stage.Click("acceptButton");
        Assert.True(visit.HasQuit);

        // Several starts in a row, since after a kill the sent files would come back on a later
        // one. After the player's press they stay out.
        for (var start = 0; start < 5; start++)
            Assert.Equal(shipped, Start());
    }

    [Fact]
    public void Files_with_which_no_battle_begins_are_left_out_after_the_players_second_press()
    {
        var shipped = Begin();
        Send(tickDuration: 90);
        Assert.Equal(90, Start());
        // The unknown hero keeps the battle from beginning. The sent balance has no part in it,
        // but it is what gives way all the same.
        visit.State.SlotsState.HeroesSlots[0].Key = "nobody";
        visit.EnterArena();
        visit.Stage.Click("attackButton");
        visit.ExpectError("there is no unit \"nobody\"");

        for (var tries = 0; tries < 2; tries++)
        {
            // Asked before each press: the first one must leave the game running, and the second
            // one ends it.
            Assert.False(visit.HasQuit);
            visit.Stage.Run(4);
            visit.Stage.Click("okButton");
        }

        Assert.True(visit.HasQuit);
        for (var start = 0; start < 5; start++)
            Assert.Equal(shipped, Start());
    }

    [Fact]
    public void Files_with_which_a_battle_ended_the_game_wait_for_their_next_turn()
    {
        var shipped = Begin();
        Send(tickDuration: 90);
        Assert.Equal(90, Start());
        visit.EnterArena();
        visit.Stage.Click("attackButton");
        // Short enough that the kill in the next Start falls into the battle that has just begun.
        visit.Stage.Run(.2f);

        // The shipped files get one start, then 90 has its next turn.
        Assert.Equal(shipped, Start());
        Assert.Equal(90, Start());
    }

    int Begin()
    {
        visit.OpenHub();
        visit.Stage.Run(3);
        return Visit.Get<OfflineConfig>().TickDuration;
    }

    void Send(int tickDuration) => visit.Send(Balance(tickDuration));

    /// <summary>
    /// With two dollar signs single braces stay plain JSON and double ones take the value, so
    /// Balance(90) holds "tick_duration": 90.
    /// </summary>
    static Dictionary<string, string> Balance(int tickDuration) =>
        new()
        {
            ["offline_config.json"] = $$"""
                { "tick_amount": 16, "tick_duration": {{tickDuration}},
                  "gold_count_rewards": [{ "location_number": 0, "count": 10 }] }
                """,
        };

    /// <summary>Answers the balance with which the game began, and leaves it to be killed.</summary>
    int Start(Moment end = Moment.Play)
    {
        visit.Restart(isKilled: true);
        if (end == Moment.Start)
            visit.Stage.Until(() => visit.Stage.Lines.Any(line => line.Text == $"Start: {StartUpStep.Clock}"));
        else
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        // Start goes on past the first picture of the menu for as long as Begin does. FirstPicture
        // leaves this out, and a kill then counts against the files.
        if (end == Moment.Play)
            visit.Stage.Run(3);
        return Visit.Get<OfflineConfig>().TickDuration;
    }

    public enum Moment
    {
        Start,
        FirstPicture,
        Play,
    }
}
