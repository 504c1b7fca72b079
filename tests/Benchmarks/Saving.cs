/*
 * Times the call that saves the game, 300 times over, in a hub opened with a richly filled state.
 * Costs go into two lists, by whether the garbage collector ran during the save, and only the
 * undisturbed ones are held to the target. Writing out and the next frame follow outside the
 * measured call.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore;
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
        var feature = VNGC.Features.GetFeature<SaveFeature>()!;
        // no warming up: players meet the first save, too
        List<Cost> plain = [];
        // Kept apart because a collection pauses the thread for garbage that other code may have
        // made.
        List<Cost> collected = [];
        for (var i = 0; i < Saves; i++)
        {
            // The state differs from the last save by one coin.
            Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Soft, 1);
            // Read right before and after the save: an equal count means that no collection fell
            // into it.
            var collections = GC.CollectionCount(0);
            var cost = Cost.Of(() => feature.Save());
            (GC.CollectionCount(0) == collections ? plain : collected).Add(cost);
            // Finishes this save before the next begins, and after the cost is taken, so it isn't
            // part of the figure.
            feature.Flush();
            Loop.Frame();
        }
        var costs = new Costs(plain);
        // Reads the file that the loop has left behind, so it has to come after it.
        report.Note("size of the save", Files.Read(LocalSaveStorage.FileName)!.Length / 1024.0, "KB");
        report.Note("garbage of a save", costs.Garbage / 1024, "KB");
        report.Note("main thread for a save, median", costs.Median, "ms");
        report.AtMost($"main thread for a save, worst of {plain.Count}", costs.Worst, 4, "ms");
        if (collected.Count > 0)
            report.Note(
                $"worst of the {collected.Count} that met a garbage collection",
                new Costs(collected).Worst,
                "ms"
            );
    }

    static void GiveAll(GameState state)
    {
        var storyline = state.ActivitiesState.Storyline;
        // The last location but one: with 10 locations this is index 8.
        storyline.SetPassedLocation(storyline.Locations.Length - 2, isCode: true);
        foreach (var hero in state.HeroesState.HeroesAvailable)
            state.HeroesState.AddCards(hero.Key, 100);
    }
}
