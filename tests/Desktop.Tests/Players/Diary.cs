using Vendral.Game.Data;

namespace Vendral.Desktop.Tests.Players;

/// <summary>What somebody lives through in the game, day by day.</summary>
sealed class Diary
{
    public List<Day> Days { get; } = [];
    public Day Today => Days[^1];

    /// <summary>What should not have happened, with its day.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>How many battles he had won when each way into the game first was there.</summary>
    public Dictionary<string, int> Met { get; } = [];

    public int Wins => Days.Sum(day => day.Wins);

    public void Complain(string fault) => Faults.Add($"day {Days.Count}: {fault}");

    /// <summary>A change of the purse. What a battle earns comes in many small ones.</summary>
    public void Count(CurrencyType type, double change)
    {
        var purse = change > 0 ? Today.Earned : Today.Spent;
        purse[type] = purse.GetValueOrDefault(type) + Math.Abs(change);
    }

    /// <summary>He can go there from now on.</summary>
    public void Meet(string entry)
    {
        if (Met.TryAdd(entry, Wins))
            Today.Entries.Add(entry);
    }

    public sealed class Day
    {
        public int Battles { get; set; }
        public int Wins { get; set; }

        /// <summary>Both counted from 1.</summary>
        public int Act { get; set; }
        public int Wave { get; set; }
        public int Points { get; set; }
        public bool IsStoryOver { get; set; }

        /// <summary>The mean of the cards in the deck.</summary>
        public double DeckLevel { get; set; }
        public Dictionary<CurrencyType, double> Earned { get; } = [];
        public Dictionary<CurrencyType, double> Spent { get; } = [];
        public List<string> Cards { get; } = [];
        public List<string> Entries { get; } = [];

        /// <summary>What rose, and how often.</summary>
        public Dictionary<string, int> Stronger { get; } = [];

        /// <summary>All that opened by itself over the main menu, a list for each return to it.</summary>
        public List<List<string>> Popups { get; } = [];

        public bool BroughtSomething => Cards.Count + Entries.Count + Stronger.Count > 0;

        public void Rise(string what) => Stronger[what] = Stronger.GetValueOrDefault(what) + 1;
    }
}
