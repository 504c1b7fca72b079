/*
 * Plays a month of days with a simulated player and judges the diary he leaves. Read takes the
 * options and has to come before Run, which lives day after day, prints a row for each, passes on
 * the diary's faults and hands over to Judge. Judge applies its limits only where enough days
 * exist: some need three or seven days of the story, others a full month.
 */
using System.CommandLine;
using System.Diagnostics;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;

namespace Vendral.Benchmarks;

/// <summary>
/// Whether the game carries a player through a month who pays nothing: he lives it in the whole program, by clicks, and
/// each day has to bring something.
/// </summary>
sealed class Month : IMeasurement, ITakesOptions
{
    const int Length = 30;
    const int Week = 7;
    const int Fortnight = 14;

    /// <summary>
    /// Zero until Read has succeeded, in which case Run would play no day.
    /// </summary>
    int days;
    int seed;
    bool spends;
    string? content;

    /// <summary>
    /// Answers null when the options are fine, otherwise the text that explains them; the fields
    /// are then left as they were.
    /// </summary>
    public string? Read(string[] options)
    {
        var (length, start) = (
            new Option<int>("--days") { DefaultValueFactory = _ => Length },
            new Option<int>("--seed") { DefaultValueFactory = _ => 1 }
        );
        var (purse, folder) = (new Option<bool>("--spends"), new Option<string>("--content"));
        var line = new Command(nameof(Month)) { length, start, purse, folder }.Parse(options);
        if (line.Errors.Count > 0 || line.GetValue(length) < 1)
            return "Options: --days N, --seed N, --spends, --content FOLDER";
        (days, seed) = (line.GetValue(length), line.GetValue(start));
        (spends, content) = (line.GetValue(purse), line.GetValue(folder));
        return null;
    }

    public void Run(Report report)
    {
        using var visit = new Visit(seed: seed, content: content)
        {
            SeesBadges = true,
            SeesCalendar = true,
            SeesNewEnemies = true,
            SeesOffers = true,
            SeesServices = true,
        };
        var player = new LivingPlayer(visit) { SpendsMoney = spends };
        var diary = player.Diary;
        Console.WriteLine("  day  won        act/wave  points deck         gold     crystals popups faults  news");
        for (var day = 1; day <= days; day++)
        {
            var time = Stopwatch.GetTimestamp();
            player.LiveDay();
            Console.WriteLine($"{day, 5}{Row(diary)}  {Stopwatch.GetElapsedTime(time).TotalSeconds:0} s");
            Console.WriteLine("      " + player.Troupe);
        }
        foreach (var fault in diary.Faults)
            report.Fail(fault);
        Judge(diary, report);
    }

    static void Judge(Diary diary, Report report)
    {
        report.AtMost("popups in a row", diary.Days.Max(MostPopups), 2, "");
        report.AtMost(
            "days of the first two weeks that bring nothing",
            diary.Days.Take(Fortnight).Count(day => !day.BroughtSomething),
            0,
            ""
        );
        // The first day and all from the story's end on are left out. With the story over on day
        // 25, days 2 to 24 remain.
        var story = diary.Days.TakeWhile(day => !day.IsStoryOver).Skip(1).ToList();
        if (story.Count >= 3)
            report.AtLeast("wins over any three days of the story after the first", Shares(3).Min(), 60, "%");
        // three days of a game that is equally hard throughout scatter up to 95 % by chance alone
        if (story.Count >= Week)
            report.AtMost("wins over any week", Shares(Week).Max(), 85, "%");
        // A shorter run can't tell whether the later goals would have been met, so it isn't judged
        // by them.
        if (diary.Days.Count < Length)
            return;
        // Together with the next line this is a range: the last act has to be won between day 20
        // and day 30.
        report.AtLeast("the last act is won on day", DayOf(day => day.IsStoryOver), 20, "");
        report.AtMost("", DayOf(day => day.IsStoryOver), Length, "");
        report.AtMost("a season begins on day", DayOf(day => day.Entries.Contains(Errands.Season)), Length, "");

        // Days count from 1, so index 19 is day 20. What never happened is infinitely late and so
        // exceeds each upper limit.
        double DayOf(Predicate<Diary.Day> holds) =>
            diary.Days.FindIndex(holds) is var day and >= 0 ? day + 1 : double.PositiveInfinity;

        // Slides a window over the story a day at a time: 23 days hold 21 stretches of three.
        IEnumerable<double> Shares(int length) =>
            Enumerable.Range(0, story.Count - length + 1).Select(first => Share(story.Slice(first, length)));
    }

    /// <summary>
    /// Battles weigh equally, not days: 2 wins of 4 and 9 of 10 make 11 of 14, about 79 %, not the
    /// 70 % that the two days' shares average.
    /// </summary>
    static double Share(List<Diary.Day> days) => 100.0 * days.Sum(day => day.Wins) / days.Sum(day => day.Battles);

    static int MostPopups(Diary.Day day) => day.Popups.Max(row => row.Count);

    static string Row(Diary diary)
    {
        var day = diary.Today;
        var news = day.Cards.Concat(day.Entries).Concat(day.Stronger.Select(rise => $"{rise.Key} +{rise.Value}"));
        // The faults of today are found by their prefix. Its colon keeps those of day 12 out of
        // the count for day 1.
        return $"{day.Wins, 5} of {day.Battles, -3}{day.Act, 6}/{day.Wave, -3}{day.Points, 7}{day.DeckLevel, 5:0.0}"
            + $"{Trade(CurrencyType.Soft)}{Trade(CurrencyType.Hard)}{MostPopups(day), 5}"
            + $"{diary.Faults.Count(fault => fault.StartsWith($"day {diary.Days.Count}:")), 7}     {string.Join(", ", news)}";

        string Trade(CurrencyType type) =>
            $"{$"+{day.Earned.GetValueOrDefault(type):0} -{day.Spent.GetValueOrDefault(type):0}", 13}";
    }
}
