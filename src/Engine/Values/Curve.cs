/*
 * Gives a height for x by laying a cubic piece between neighbouring points. The constructor sorts
 * the points by X and works out a slope for each, so both arrays share their indexes, and At
 * relies on that order. Parse only turns text into points for the constructor.
 */
using System.Globalization;

namespace Vendral.Engine;

/// <summary>A smooth line through points, level beyond the first and the last.</summary>
public sealed class Curve
{
    readonly Vector2[] points;
    readonly float[] slopes;

    public Curve(params Vector2[] points)
    {
        if (points.Length == 0)
            throw new ArgumentException("A curve needs a point.");
        this.points = [.. points.OrderBy(p => p.X)];
        slopes = Slopes(this.points);
    }

    /// <summary>Reads "0 0, .4 1.2, 1 1", or one number for a level line.</summary>
    public static Curve Parse(string text)
    {
        var numbers = text.Split([' ', ',', ';'], StringSplitOptions.RemoveEmptyEntries)
            .Select(n => float.Parse(n, CultureInfo.InvariantCulture))
            .ToArray();
        if (numbers.Length == 1)
            return new(new Vector2(0, numbers[0]));
        if (numbers.Length == 0 || numbers.Length % 2 == 1)
            throw new FormatException($"\"{text}\" is no curve like \"0 0, .4 1.2, 1 1\"");
        return new([.. numbers.Chunk(2).Select(p => new Vector2(p[0], p[1]))]);
    }

    public float At(float x)
    {
        if (x <= points[0].X)
            return points[0].Y;
        for (var i = 1; i < points.Length; i++)
        {
            var (a, b) = (points[i - 1], points[i]);
            if (x > b.X)
                continue;
            // An x that gets here lies past a.X, as the earlier pieces took what came before, so
            // the width is above zero even where two points share an X.
            var width = b.X - a.X;
            var t = (x - a.X) / width;
            var u = 1 - t;
            return a.Y * u * u * (1 + 2 * t)
                + b.Y * t * t * (3 - 2 * t)
                + width * t * u * (u * slopes[i - 1] - t * slopes[i]);
        }
        return points[^1].Y;
    }

    /// <summary>Keeps the line between its points: no hill where the author drew none.</summary>
    static float[] Slopes(Vector2[] points)
    {
        var slopes = new float[points.Length];
        for (var i = 1; i < points.Length - 1; i++)
        {
            var before = Slope(points[i - 1], points[i]);
            var after = Slope(points[i], points[i + 1]);
            // The harmonic mean leans to the flatter side: 1 and 3 give 1.5, not 2. At a peak, a
            // dip or beside a level stretch it is 0, which also keeps a zero sum out of the
            // division.
            slopes[i] = before * after <= 0 ? 0 : 2 * before * after / (before + after);
        }
        if (points.Length > 1)
        {
            slopes[0] = Slope(points[0], points[1]);
            slopes[^1] = Slope(points[^2], points[^1]);
        }
        return slopes;
    }

    static float Slope(Vector2 a, Vector2 b) => b.X > a.X ? (b.Y - a.Y) / (b.X - a.X) : 0;
}
