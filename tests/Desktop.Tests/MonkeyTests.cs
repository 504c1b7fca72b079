using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.App.State;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tests;

public sealed class MonkeyTests
{
    const int Rounds = 4;

    /// <summary>A longer hunt is asked for with the first seed and their number, as in MONKEY="100 500".</summary>
    public static TheoryData<int> Seeds =>
        Environment.GetEnvironmentVariable("MONKEY")?.Split(' ') is [var first, var count]
            ? [.. Enumerable.Range(int.Parse(first), int.Parse(count))]
            : [0, 1, 3];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_was_done_to_the_game_it_can_be_played_on(int seed)
    {
        // every other one is new to the game
        using var computer = new Computer(seed, seed % 2 == 0 ? null : state => MakeVeteran(state, seed / 2 % 7));
        var (monkey, player, rng) = (new Monkey(computer, seed), new SensiblePlayer(computer), new Rng(-seed));
        try
        {
            if (seed % 2 == 1)
                player.GoToHub();
            for (var round = 0; round < Rounds; round++)
            {
                for (var deeds = rng.Range(10, 150); deeds > 0; deeds--)
                {
                    monkey.Act();
                    Assert.Empty(computer.Stage.Errors);
                    CheckBooks();
                }
                player.GoToBattle();
                if (rng.Value < .6f)
                    player.GoToHub();
            }
            Assert.Empty(computer.Stage.Errors);
        }
        catch (Exception e)
        {
            Assert.Fail($"{monkey.Trail}\n{string.Join('\n', computer.Stage.Errors)}\n{e}");
        }
    }

    /// <summary>Every win is one wave and one key, so one that counted twice or by half shows.</summary>
    static void CheckBooks()
    {
        var state = Visit.Get<GameState>();
        Assert.All(state.CurrenciesState.Currencies.Values, amount => Assert.True(amount >= 0));
        Assert.All(state.HeroesState.HeroesOpen, hero => Assert.True(hero.CardsCount >= 0));
        Assert.InRange(state.ChestsState.Chests.Count(chest => chest.Status == ChestStatus.Opening), 0, 1);
        var storyline = state.ActivitiesState.Storyline;
        Assert.Equal(3 + storyline.GetPassedLevelsCount(), state.CurrenciesState.GetCurrency(CurrencyType.Keys).Value);
    }

    static void MakeVeteran(GameState state, int act)
    {
        state.TutorialState.Complete();
        var storyline = state.ActivitiesState.Storyline;
        storyline.SetPassedLocation(act - 1, isCode: true);
        storyline.SetLocationState(act, 3);
        state.PlayerState.ArenaPoints = 100 + 120 * act * act;
        state.CurrenciesState.SetCurrency(CurrencyType.Keys, 3 + storyline.GetPassedLevelsCount());
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 3000 * act);
        state.CurrenciesState.SetCurrency(CurrencyType.Hard, 150 * act);
        foreach (var card in state.HeroesState.HeroesAvailable.Take(3 * act + 3))
            state.HeroesState.AddCards(card.Key, 20);
        for (var tier = 1; tier <= Math.Min(act, 4); tier++)
            state.ChestsState.Chests.Add(new(tier, ChestStatus.Locked, false, 0));
    }
}
