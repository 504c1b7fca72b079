/*
 * Sends altered balance files to a running visit, restarts it and checks which text is in force
 * afterwards. A file is either refused, with the shipped text staying, or taken over as sent, and
 * in both cases a battle has to begin without errors. A second test does the same for a news file,
 * without a battle.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Features;

namespace Vendral.Desktop.Tests;

/// <summary>Whatever a server sends, the next battle begins.</summary>
public sealed class SentBalanceTests
{
    /// <param name="isTaken">The door lets it pass; else the last good files stay.</param>
    [Theory]
    [InlineData("wave_config", "[\"None\"", "[3", false)]
    [InlineData("wave_config", "\"None\"],", "\"None\", 1],", false)]
    [InlineData("battle_reward_config", "_cost\": [10, 40]", "_cost\": []", false)]
    [InlineData("offers_defaults", "\"offer_name\": \"offer_furs\"", "\"offer_name\": \"offer_ice\"", false)]
    [InlineData("mana_config", "\"capacity\": 10", "\"capacity\": 0", false)]
    [InlineData("mana_config", "\"id\": 1,", "\"id\": 100,", true)]
    [InlineData("chests_config", "\"chests_queue\": [1", "\"chests_queue\": [0, 1", true)]
    [InlineData("hub_config", "\"max_keys\": 20", "\"max_keys\": 0", true)]
    [InlineData("roulette_defaults", "\"spin_count\": 8", "\"spin_count\": 2", true)]
    [InlineData("roulette_defaults", "_roll_price\": 25", "_roll_price\": 0", false)]
    public void Files_are_refused_whole_or_let_a_battle_begin(string name, string was, string now, bool isTaken)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var files = VNGC.Features.Need<TRZAFilesFeature>();
        var shipped = files.TextByName($"{name}.json");
        var sent = shipped.Replace(was, now);
        // Replace gives the text back unchanged when it finds nothing, so a row whose pattern no
        // longer occurs fails here instead of testing nothing.
        Assert.NotEqual(shipped, sent);
        visit.Send(new Dictionary<string, string> { [$"{name}.json"] = sent });
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        visit.EnterBattle();
        visit.Stage.Run(2);

        // A mana capacity of 0 is refused, so the shipped text must be read back; an id of 100 is
        // taken, so the sent text must be.
        Assert.Equal(isTaken ? sent : shipped, VNGC.Features.Need<TRZAFilesFeature>().TextByName($"{name}.json"));
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void News_are_taken_although_their_texts_may_come_later()
    {
        const string Name = "app_update_defaults.json";
        const string News = """{ "header_localization_key": "NEWS_TO_COME" }""";
        using var visit = new Visit();
        visit.OpenHub();
        visit.Send(new Dictionary<string, string> { [Name] = News });
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        // Naming a text key that may still lack its text is no ground for refusal.
        Assert.Equal(News, VNGC.Features.Need<TRZAFilesFeature>().TextByName(Name));
    }
}
