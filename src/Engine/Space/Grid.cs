namespace Vendral.Engine;

/// <summary>A small square of the ground; two are the same when their index is.</summary>
public readonly record struct Cell(int Index, Vector2 Centre);

/// <summary>
/// The ground of a location in cells. Nothing ever blocks one, so the way between two is a straight line; cells only
/// say whether somebody has practically arrived.
/// </summary>
public sealed class Grid
{
    public const float Side = .25f;

    readonly Rect area;
    readonly int columns;
    readonly int rows;

    public Grid(Rect area)
    {
        this.area = area;
        columns = Count(area.Width);
        rows = Count(area.Height);
    }

    /// <summary>The ground of the shown location.</summary>
    public static Grid Current
    {
        get =>
            Context.Current.Part<CurrentGrid>().Grid
            ?? throw new InvalidOperationException("No location is shown, so there is no ground.");
        set => Context.Current.Part<CurrentGrid>().Grid = value;
    }

    /// <summary>The cell at a point, or the nearest one for a point beyond the edge.</summary>
    public Cell Near(Vector2 point)
    {
        var column = Math.Clamp((int)MathF.Floor((point.X - area.Left) / Side), 0, columns - 1);
        var row = Math.Clamp((int)MathF.Floor((point.Y - area.Bottom) / Side), 0, rows - 1);
        return new(row * columns + column, area.Low + new Vector2(column + .5f, row + .5f) * Side);
    }

    static int Count(float length) => Math.Max(1, (int)MathF.Ceiling(length / Side - .001f));

    sealed class CurrentGrid
    {
        public Grid? Grid;
    }
}
