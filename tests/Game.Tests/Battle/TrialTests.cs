using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>Whole battles with the shipped units, from the first castle to the last.</summary>
public sealed class TrialTests
{
    [Fact]
    public void A_skill_that_cannot_even_tell_whether_it_may_begin_costs_only_itself()
    {
        using var content = new SpoiltContent(
            "blueprints/units/drummer.json",
            "\"countType\": \"All\"",
            "\"countType\": 7"
        );
        using var battle = new BattleTrial(
            new()
            {
                Content = content.Folder,
                Deck = ["drummer", "guard", "rattlers", "tumblers"],
                Level = 2,
            }
        );
        var (errors, hits) = (new List<string>(), 0);
        Log.Written += line => errors.AddRange(line.Level == LogLevel.Error ? [line.Tag] : []);
        _ = new BattleLog(battle.World, line => hits += line.Contains(" hits ") ? 1 : 0);

        battle.Run();

        Assert.Equal(["Skill"], errors.Distinct());
        Assert.InRange(hits, 100, 1000);
    }

    [Fact]
    public void A_battle_is_fought_to_its_end_and_the_same_way_for_the_same_seed()
    {
        var battle = Fight(new() { Seed = 7 });

        Assert.Equal(battle, Fight(new() { Seed = 7 }));
        Assert.NotEqual(battle, Fight(new() { Seed = 8 }));
        Assert.Contains(battle, l => l.Contains("Blue Tin Guard 1 hits Red"));
        Assert.Contains(battle, l => l.Contains("  Red Castle") && l.EndsWith("falls"));
        Assert.Equal("Win", battle[^1]);
    }

    [Theory]
    [InlineData(PlayerKind.Blind, 1)]
    [InlineData(PlayerKind.Newcomer, 1)]
    [InlineData(PlayerKind.Newcomer, 2)]
    public void The_first_battle_is_won_without_a_thought_and_the_second_by_who_looks(PlayerKind player, int wave)
    {
        using var battle = new BattleTrial(new() { Player = player, Wave = wave });

        Assert.Equal(BattleResult.Win, battle.Run());
    }

    [Fact]
    public void In_the_second_act_thinking_wins_and_dragging_blindly_loses()
    {
        var stage = new TrialSetup
        {
            Act = 2,
            Wave = 6,
            Points = 300,
            Level = 3,
        };

        Assert.True(WinShare(PlayerKind.Thinker) > 0.5f);
        Assert.True(WinShare(PlayerKind.Blind) < 0.5f);

        float WinShare(PlayerKind player) =>
            TrialSeries
                .Fight(Enumerable.Range(1, 5).Select(seed => stage with { Seed = seed, Player = player }))
                .WinShare;
    }

    [Fact]
    public void Who_only_has_spells_loses_his_castles()
    {
        var battle = Fight(
            new()
            {
                Act = 2,
                Wave = 6,
                Points = 300,
                Deck = ["arrows"],
            }
        );

        Assert.Equal("Defeat", battle[^1]);
    }

    [Fact]
    public void A_swamp_slows_only_while_one_wades_through_it()
    {
        using var battle = new BattleTrial(
            new()
            {
                Act = 2,
                Wave = 3,
                Player = PlayerKind.Nobody,
            }
        );
        var start = DI.Need<LocationsController>().GetSpawnPositionEnemyUnit(1);
        var walker = battle.World.Spawn(battle.State.CreateUnit("tusker", false), start, 1);
        var speeds = new List<double>();

        while (battle.Time < 25)
        {
            Loop.Frame();
            if (
                walker.Try<MovementSpeed>(out var speed)
                && Math.Round(speed, 2) is var now
                && now != speeds.LastOrDefault()
            )
                speeds.Add(now);
        }

        Assert.Equal([1.5, 1.05, 1.5], speeds);
    }

    [Fact]
    public void A_series_counts_the_cards_that_were_paid_for_and_all_that_they_do()
    {
        // the wave's snatchers are in nobody's deck
        var setup = new TrialSetup
        {
            Seed = 2,
            Act = 3,
            Wave = 6,
            Points = 720,
            Level = 4,
            Deck = ["guard", "lamp", "inkwell", "box", "dawn"],
        };

        var cards = TrialSeries.Fight([setup]).Cards().Select(c => c.Card).ToDictionary(c => c.Title);

        Assert.DoesNotContain("Snatchers", cards.Keys);
        Assert.All(["Frost Lamp", "Inkwell", "Sister Dawn"], title => Assert.True(cards[title].Help > 0));
        Assert.True(cards["Jack Box"].Dealt > 0);
    }

    /// <summary>What an author may get wrong, and what he is told before anybody fights.</summary>
    [Theory]
    [InlineData(
        "blueprints/units/guard.json",
        "\"skills\": [",
        "\"skills\": [null,",
        "guard.json:1: 087d",
        "no base skill"
    )]
    [InlineData("blueprints/skills/_strike.json", "\"hit\"", "\"blow\"", "units/snatchers.json", "waits for \"blow\"")]
    [InlineData("balance/deck_enemies_config.json", "card_id", "card", "deck_enemies", "the deck 1 has no cards")]
    [InlineData("views/locations/_Lanes.xml", "name=\"lineControllers\" y=\"16", "y=\"16", "loc_empire", "2 lanes")]
    [InlineData("balance/upgrade_heroes_config.json", "\"tusker\"", "\"tusk\"", "deck_enemies", "the card tusker")]
    [InlineData(
        "blueprints/units/tusker.json",
        "\"Minotaur\"",
        "\"Fiend\"",
        "units/tusker.json",
        "how much gold a Fiend"
    )]
    [InlineData(
        "config/unit_properties.json",
        "\"Power\"",
        "\"PowerEffectComponent\"",
        "unit_properties.json:5",
        "is no IComponent"
    )]
    public void Bad_data_is_refused_with_its_place(string file, string good, string bad, string place, string fault)
    {
        using var content = new SpoiltContent(file, good, bad);

        var refusal = Assert.Throws<ContentException>(() => Fight(new() { Content = content.Folder }));

        Assert.Contains(place, refusal.Message);
        Assert.Contains(fault, refusal.Message);
    }

    /// <summary>The waves of a server may name any look for any enemy.</summary>
    [Fact]
    public void Who_cannot_fight_in_the_look_of_a_place_keeps_his_own()
    {
        using var content = new SpoiltContent(
            "balance/wave_config.json",
            "{\"id\": 2, \"view_id\": \"snatchers\"}",
            "{\"id\": 2, \"view_id\": \"squib\"}"
        );

        var log = Fight(new() { Content = content.Folder });

        Assert.Contains(log, line => line.Contains("Red Snatchers") && line.Contains("hits"));
    }

    static List<string> Fight(TrialSetup setup)
    {
        using var battle = new BattleTrial(setup);
        var log = new List<string>();
        _ = new BattleLog(battle.World, log.Add);
        log.Add($"{battle.Run()}");
        return log;
    }
}
