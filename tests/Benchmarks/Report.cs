/*
 * Gathers the verdict of a run while it prints one console line per figure. AtMost and AtLeast do
 * the comparison and hand its result to Judge, which prints it and folds it into IsGood; Note
 * prints without judging. Main turns IsGood into the exit code.
 */
namespace Vendral.Benchmarks;

/// <summary>Prints figures beside their targets.</summary>
sealed class Report
{
    public bool IsGood { get; private set; } = true;

    /// <summary>
    /// A NaN, as from 0 / 0, fails the comparison and so counts as missed.
    /// </summary>
    public void AtMost(string what, double figure, double target, string unit) =>
        Judge(what, figure, unit, $"at most {target}", figure <= target);

    public void AtLeast(string what, double figure, double target, string unit) =>
        Judge(what, figure, unit, $"at least {target}", figure >= target);

    /// <summary>A figure without a target.</summary>
    public void Note(string what, double figure, string unit) => Console.WriteLine(Line(what, figure, unit).TrimEnd());

    /// <summary>What was to be measured did not happen.</summary>
    public void Fail(string why)
    {
        IsGood = false;
        Console.WriteLine($"  FAILED: {why}");
    }

    void Judge(string what, double figure, string unit, string target, bool holds)
    {
        // An earlier miss stays: true & false & true is still false.
        IsGood &= holds;
        Console.WriteLine($"{Line(what, figure, unit)}{target, -16}{(holds ? "ok" : "MISSED")}");
    }

    static string Line(string what, double figure, string unit) => $"  {what, -56}{figure, 10:0.###} {unit, -8}";
}
