namespace Vendral.Game.Battle.Views;

/// <summary>
/// Lifts the bars of figures clear of the faces behind them and of each other. Who came first keeps his place, so nothing
/// flickers.
/// </summary>
sealed class BarStacker
{
    /// <summary>Among more figures there is no room anyway.</summary>
    const int Most = 48;

    const float BarWidth = 1.3f;

    /// <summary>Who stands behind has no bar, only his star.</summary>
    const float StarWidth = 0.8f;

    /// <summary>A head nearer than this to the middle of a bar is behind it.</summary>
    const float Beside = 0.95f;

    /// <summary>Above a giant's head nobody would know whose bar it is.</summary>
    const float HighestOverHeads = 1.6f;

    const float Gap = 0.02f;

    readonly List<Rect> taken = [];
    readonly List<(Vector2 Crown, float Depth)> heads = [];

    public IReadOnlyList<Rect> Taken => taken;

    public void Arrange(List<Stander> figures)
    {
        taken.Clear();
        heads.Clear();
        for (var i = 0; i < figures.Count && figures.Count <= Most; i++)
            heads.Add((figures[i].Crown, figures[i].Depth));
        for (var i = 0; i < figures.Count; i++)
            figures[i]
                .LiftBars(heads.Count > 0 && figures[i].BarSpan() is { } span ? Place(figures[i], heads[i], span) : 0);
    }

    /// <summary>Answers how far they must rise.</summary>
    float Place(Stander figure, (Vector2 Crown, float Depth) own, (float Low, float High) span)
    {
        var lift = 0f;
        foreach (var (crown, depth) in heads)
            if (
                Math.Abs(crown.X - own.Crown.X) < Beside
                && depth - own.Depth is > 0 and < Stander.Lane
                && crown.Y - own.Crown.Y is var over and < HighestOverHeads
            )
                lift = Math.Max(lift, over);
        var low = own.Crown.Y + span.Low;
        var width = figure.StandsBehind ? StarWidth : BarWidth * figure.BarSize;
        var bars = new Rect(own.Crown.X - width / 2, low + figure.LiftTowards(lift), width, span.High - span.Low);
        for (var i = 0; i < taken.Count; i++)
            if (taken[i].Overlaps(bars))
                (bars, i) = (bars with { Y = taken[i].Top + Gap }, -1);
        taken.Add(bars);
        return bars.Y - low;
    }
}
