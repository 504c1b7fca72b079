using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Persistence;

namespace Vendral.Benchmarks;

/// <summary>Kills the whole game while it does nothing but save, and sees what the next start finds.</summary>
sealed class Kills : IMeasurement
{
    const int Players = 4;
    const int Lives = 60;

    public void Run(Report report)
    {
        if (Home.Given is { } folder)
        {
            SaveUntilKilled(folder);
            return;
        }
        var losses = Enumerable.Range(0, Players).AsParallel().Sum(CountLosses);
        report.AtMost($"starts without the last save, after {Players * Lives} kills", losses, 0, "");
    }

    int CountLosses(int seed)
    {
        using var home = new Home();
        var chance = new Random(seed);
        var (losses, saved) = (0, -1.0);
        for (var life = 0; life <= Lives; life++)
        {
            using var game = home.StartAgain(this);
            var found = Hear() ?? -1;
            // the one that was being written may have got through
            if (found < 0 || life > 0 && found != saved && found != saved + 1)
                losses++;
            saved = found;
            Thread.Sleep(chance.Next(100));
            game.Kill();
            while (Hear() is { } gold)
                saved = gold;
            game.WaitForExit();

            double? Hear()
            {
                while (game.StandardOutput.ReadLine() is { } line)
                    if (line.Split(' ') is ["gold", var amount])
                        return double.Parse(amount);
                return null;
            }
        }
        return losses;
    }

    /// <summary>Tells the gold that it found, and then each amount that is on disk. After an alert it never comes so far.</summary>
    static void SaveUntilKilled(string folder)
    {
        using var visit = new Visit(user: folder);
        visit.OpenHub();
        var wallet = Visit.Get<ShoppingManager>();
        while (true)
        {
            VNGC.Features.GetFeature<SaveFeature>()!.Flush();
            Console.WriteLine($"gold {wallet.GetCurrencyValue(CurrencyType.Soft).Value}");
            wallet.AddCurrency(CurrencyType.Soft, 1);
        }
    }
}
