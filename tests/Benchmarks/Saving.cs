using Vendral.Desktop.Tours;
using Vendral.Game.App;
using Vendral.Game.App.State;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.Benchmarks;

/// <summary>What a save takes of the frame in which it is made, for a player who has all that there is.</summary>
sealed class Saving : IMeasurement
{
    const int Saves = 300;

    public void Run(Report report)
    {
        using var home = new Home();
        using var visit = new Visit(user: home.User);
        visit.OpenHub(GiveAll);
        var feature = VNGC.Features!.GetFeature<SaveFeature>()!;
        // no warming up: players meet the first save, too
        var costs = new Costs([
            .. Enumerable
                .Range(0, Saves)
                .Select(_ =>
                {
                    Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Soft, 1);
                    var cost = Cost.Of(() => feature.Save());
                    feature.Flush();
                    return cost;
                }),
        ]);
        report.Note("size of the save", Files.Read(LocalSaveStorage.FileName)!.Length / 1024.0, "KB");
        report.Note("main thread for a save, median", costs.Median, "ms");
        report.AtMost($"main thread for a save, worst of {Saves}", costs.Worst, 4, "ms");
    }

    static void GiveAll(GameState state)
    {
        var storyline = state.ActivitiesState.Storyline;
        storyline.SetPassedLocation(storyline.Locations.Length - 2, isCode: true);
        foreach (var hero in state.HeroesState.HeroesAvailable)
            state.HeroesState.AddCards(hero.Key, 100);
    }
}
