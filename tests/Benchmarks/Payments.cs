/*
 * Checks that purchases survive kills and torn saves. CountFaults starts the game again and again
 * in one folder, reads the crystals it reports, lets it buy for a random while and kills it.
 * BuyUntilKilled is the child's side: it compares the wallet with the sum that the box office has
 * on record, prints both and buys until it dies. Four players run in parallel, each with a folder
 * of its own.
 */
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.Persistence;

namespace Vendral.Benchmarks;

/// <summary>Kills the whole game while it buys crystals, damages every other save, and counts what the next start has.</summary>
sealed class Payments : IMeasurement
{
    const int Players = 4;
    const int Lives = 10;
    const string Goods = "crystals_250";
    const double Price = 4.99;
    const int StartCrystals = 50;

    public void Run(Report report)
    {
        if (Home.Given is { } folder)
        {
            BuyUntilKilled(folder);
            return;
        }
        var faults = Enumerable.Range(0, Players).AsParallel().Sum(CountFaults);
        report.AtMost($"starts with a payment lost or doubled, after {Players * Lives} kills", faults, 0, "");
    }

    int CountFaults(int seed)
    {
        using var home = new Home();
        var chance = new Random(seed);
        var faults = 0;
        // Each start shows what the kill before it did, so ten kills need eleven starts; the first
        // checks a new folder.
        for (var life = 0; life <= Lives; life++)
        {
            using var game = home.StartAgain(this);
            string? found;
            while ((found = game.StandardOutput.ReadLine()) != null && !found.StartsWith("crystals ")) { }
            // A game that ended without its line leaves found null, which counts as a fault just
            // like two differing numbers.
            if (found?.Split(' ') is not [_, var owned, var paidFor] || owned != paidFor)
                faults++;
            Thread.Sleep(chance.Next(400));
            game.Kill();
            game.WaitForExit();
            if (life % 2 == 1)
                File.WriteAllText(Path.Combine(home.User, LocalSaveStorage.FileName), "torn");
        }
        return faults;
    }

    /// <summary>Tells the crystals that it found and those that were ever paid for, and then buys more and more.</summary>
    static void BuyUntilKilled(string folder)
    {
        using var visit = new Visit(user: folder);
        visit.Start(state => state.TutorialState.Complete());
        StandIns.All["purse"] = 1e9;
        visit.Stage.Until(() =>
        {
            if (visit.Stage.Find("acceptButton") != null)
                visit.Stage.Click("acceptButton");
            return visit.IsAt(RoutKeys.Hub.hubBattlePage);
        });
        visit.Stage.Run(1);
        var shop = Visit.Get<ShoppingManager>();
        var item = visit.State.ShopState.ShopItems.First(item => item.IapName == Goods);
        var spent = Files.ReadJson(BoxOffice.FileName).Get("purse").Double("spent");
        // The sum spent is turned back into a number of purchases, and rounding removes the error
        // of adding prices: 9.98 / 4.99 gives 2, so 50 + 500 = 550 crystals.
        var paidFor = StartCrystals + 250 * Math.Round(spent / Price);
        Console.WriteLine($"crystals {shop.GetCurrencyValue(CurrencyType.Hard).Value} {paidFor}");
        while (true)
        {
            // Not awaited here, because the purchase can't finish until the pay button is found
            // and clicked below.
            var bought = shop.BuyShopItem(item);
            visit.Stage.Until(() => visit.Stage.Find("boxOffice/payButton") != null);
            visit.Stage.Run(.5f);
            visit.Stage.Click("boxOffice/payButton");
            visit.Stage.Until(() => bought.IsCompleted);
        }
    }
}
