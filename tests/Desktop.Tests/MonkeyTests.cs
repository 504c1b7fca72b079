/*
 * Lets a Monkey loose on the game and checks that it can still be played afterwards. After each
 * deed the errors, the Ledger, the crystal payments and the state are checked, and after each
 * round a SensiblePlayer has to find his way back to the battle. Odd seeds start from a state that
 * MakeVeteran prepares before the game runs. The other test walks the same screens three times and
 * compares what is left in the scenes and the card world.
 */
using R3;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Seasonal;
using Vendral.Game.State;

namespace Vendral.Desktop.Tests;

public sealed class MonkeyTests
{
    const int Rounds = 6;
    const int Acts = 7;

    static readonly string[] events = ["passButton", "calendarButton", "carouselButton", "programmeButton"];

    /// <summary>A longer hunt is asked for with the first seed and their number, as in MONKEY="100 500".</summary>
    public static TheoryData<int> Seeds =>
        Environment.GetEnvironmentVariable("MONKEY")?.Split(' ') is [var first, var count]
            ? [.. Enumerable.Range(int.Parse(first), int.Parse(count))]
            : [0, 1, 2, 3];

    /// <summary>
    /// The seed goes into the visit, the monkey and the number of deeds, so a failed case can be
    /// run alone: MONKEY="100 1" takes seed 100 only.
    /// </summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_was_done_to_the_game_it_can_be_played_on(int seed)
    {
        // every other one is new to the game, and every third one meets all that is off as shipped
        using var visit = new Visit(seed: seed * 1000 + 50, profile: seed % 3 == 2 ? Profiles.Everything : null)
        {
            SeesOffers = true,
            SeesCalendar = true,
            SeesBadges = true,
        };
        var ledger = new Ledger();
        visit.Start(state =>
        {
            // Seed 1 gives act 0, seed 3 act 1 and seed 15 act 7, the one beyond the last; seed 17
            // starts over at 0.
            if (seed % 2 == 1)
                MakeVeteran(state, seed / 2 % (Acts + 1));
            // Opened after MakeVeteran, so that the ledger starts from what the player really
            // begins with.
            ledger.Open(state);
        });
        visit.WaitForGame();
        var (monkey, player, rng) = (new Monkey(visit, seed, ledger), new SensiblePlayer(visit), new Rng(-seed));
        try
        {
            if (seed % 2 == 1)
                player.GoToHub();
            for (var round = 0; round < Rounds; round++)
            {
                for (var deeds = rng.Range(10, 80); deeds > 0; deeds--)
                {
                    // Checked after each deed and not once a round, so that a failure belongs to
                    // the last deed in the trail.
                    Assert.InRange(CountCrystalPayments(monkey.Act), 0, 1);
                    Assert.Empty(monkey.Errors);
                    Assert.Empty(ledger.Faults);
                    CheckState();
                }
                visit.Server.Mend();
                player.GoToBattle();
                // the next round begins in the battle, with iron to spend, or before rewards, or among the heroes
                Visit.Get<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 200);
                // Rounds 0 and 3 stay in the battle, 1 and 4 go on to the rewards, 2 and 5 to the
                // heroes.
                if (round % 3 > 0)
                    player.GoToHub();
                if (round % 3 == 1)
                    GoToRewards(player, seed + round);
                if (round % 3 > 1)
                    player.Click("heroesButton");
            }
            player.GoToBattle();
            visit.Decide(BattleResult.Win);
            player.GoToHub();
            // New players must have come through the tutorial by now as well; for veterans it was
            // complete from the start.
            var tutorial = visit.State.TutorialState;
            Assert.True(tutorial.IsComplete, $"\"{tutorial.CurrentEpisode?.CurrentStep?.Data.Title}\" is to come.");
            Assert.Empty(monkey.Errors);
            Assert.Empty(ledger.Faults);
        }
        catch (Exception e)
        {
            // Failed assertions are exceptions too, so they also end up here and are reported with
            // the deeds that led to them.
            Assert.Fail($"{monkey.Trail}\n{string.Join('\n', visit.Errors)}\n{e}");
        }
    }

    [Fact]
    public void Going_through_the_same_screens_again_leaves_nothing_behind()
    {
        using var visit = new Visit();
        // past the battle after which an offer comes to stay
        visit.OpenHub(state => state.ActivitiesState.Storyline.BattleCount = 3);
        var player = new SensiblePlayer(visit);

        // The first round may create things that are meant to stay, so only the second and third
        // are compared.
        var left = Enumerable.Range(0, 3).Select(_ => GoRound()).ToList();

        Assert.Equal(left[1], left[2]);

        (int Parts, int Entities) GoRound()
        {
            player.GoToBattle();
            visit.Stage.Run(1);
            // The empty way clicks nothing and goes from the battle straight to the hub; the last
            // one takes two clicks.
            foreach (var way in new[] { "", "heroesButton", "castleButton", "settingsButton openLanguagesPanel" })
            {
                Array.ForEach(way.Split(' ', StringSplitOptions.RemoveEmptyEntries), player.Click);
                player.GoToHub();
            }
            // Inactive components and those in Limbo are counted too, so what is only hidden still
            // shows up.
            return (
                Scenes.All.Append(Scenes.Limbo).Sum(scene => scene.Below<Component>(inactive: true).Count()),
                CardTable.World.Having<BattleEntity>().Count()
            );
        }
    }

    /// <summary>Nothing that costs crystals is sold twice in a row, however often its button is hit.</summary>
    static int CountCrystalPayments(Action deed)
    {
        var (purse, payments) = (Visit.Get<ShoppingManager>(), new List<double>());
        using var watch = purse
            .OnCurrencyUpdate.Where(type => type == CurrencyType.Hard && purse.GetChangeValue(type) < 0)
            .Subscribe(type => payments.Add(purse.GetChangeValue(type)));
        // Only payments made before the deed returns are seen. The result is the largest number of
        // equal ones: -30, -30 and -50 give 2, and none at all gives 0 through DefaultIfEmpty.
        deed();
        // two cards of the shop may well be hit one after the other
        return payments.CountBy(price => price).Select(same => same.Value).DefaultIfEmpty().Max();
    }

    /// <summary>Earns some in the events, and opens one of those that he has.</summary>
    static void GoToRewards(SensiblePlayer player, int choice)
    {
        Visit.Get<LiveEvents>().Passes.Present?.AddPoints(400);
        Programme.CountWin(gold: 2000);
        // Only buttons that can be clicked now are chosen from: choice 5 among three takes the
        // last. With none he stays where he is.
        var entries = events.Where(player.CanClick).ToList();
        if (entries.Count > 0)
            player.Click(entries[choice % entries.Count]);
    }

    static void CheckState()
    {
        var state = Visit.Get<GameState>();
        Assert.All(state.CurrenciesState.Currencies.Values, amount => Assert.True(amount >= 0));
        Assert.All(state.HeroesState.HeroesOpen, hero => Assert.True(hero.CardsCount >= 0));
        Assert.InRange(state.ChestsState.Chests.Count(chest => chest.Status == ChestStatus.Opening), 0, 1);
    }

    /// <param name="act">Counted from 0. Beyond the last one he has all at its highest level, and one wave left.</param>
    static void MakeVeteran(GameState state, int act)
    {
        state.TutorialState.Complete();
        var storyline = state.ActivitiesState.Storyline;
        // Act 0 passes -1, act 3 passes 2, and acts 6 and 7 both pass 5. This precedes the wave
        // calls, which work on CurrentLocation.
        storyline.SetPassedLocation(Math.Min(act, Acts - 1) - 1, isCode: true);
        // Of 10 waves, counted from 0, this is wave 8, or 9 for act 7.
        storyline.CurrentLocation.SetCurrentWave(storyline.CurrentLocation.Data.Waves.Count - (act < Acts ? 2 : 1));
        storyline.CurrentLocation.SetSelectedWave(storyline.CurrentLocation.CurrentWave);
        storyline.BattleCount = 12 * act;
        state.PlayerState.ArenaPoints = 100 + 124 * act * act;
        // Read after the location and waves are set, so that the keys fit the levels passed.
        state.CurrenciesState.SetCurrency(CurrencyType.Keys, 3 + storyline.GetPassedLevelsCount());
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 3000 * act);
        state.CurrenciesState.SetCurrency(CurrencyType.Hard, 150 * act);
        state.CurrenciesState.SetCurrency(CurrencyType.Soft2, 3 * act);
        foreach (var card in state.HeroesState.HeroesAvailable.Take(3 * act + 3))
            state.HeroesState.AddCards(card.Key, 20);
        // Comes after the cards are added, as it goes through the open heroes. The loop relies on
        // each Upgrade raising the level until HasNextLevel finds no more.
        if (act == Acts)
            foreach (var hero in state.HeroesState.HeroesOpen)
                while (Visit.Get<HeroesManager>().HasNextLevel(hero, out _))
                    state.HeroesState.Upgrade(hero, 0);
        // Act 0 gets no chest, act 2 tiers 1 and 2, and act 4 or later all four. They start
        // locked, so none counts as opening in CheckState.
        for (var tier = 1; tier <= Math.Min(act, 4); tier++)
            state.ChestsState.Chests.Add(new(tier, ChestStatus.Locked, false, 0));
    }
}
