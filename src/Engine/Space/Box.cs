namespace Vendral.Engine;

/// <summary>A place in the world that can be asked: what is here, and who stands in it. It is as large as its object.</summary>
public class Box : Component
{
    internal static List<Box> All => Context.Current.Part<BoxList>().Active;

    public Rect Bounds => Node.WorldRect;

    /// <summary>The point itself where it lies inside or on the edge.</summary>
    public Vector2 Nearest(Vector2 point) => Bounds.Nearest(point);

    /// <summary>What has a box round this point, on the same object or above; of several the foremost.</summary>
    public static T? At<T>(Vector2 point)
        where T : class
    {
        T? found = null;
        var lowest = float.MaxValue;
        foreach (var box in All)
        {
            if (!box.On || box.Node.World.Y > lowest || !box.Bounds.Contains(point))
                continue;
            if (box.Node.Above<T>() is not { } owner)
                continue;
            found = owner;
            lowest = box.Node.World.Y;
        }
        return found;
    }

    protected override void Enabled() => All.Add(this);

    protected override void Disabled()
    {
        var all = All;
        all.Remove(this);
        for (var i = 0; i < all.Count; i++)
            (all[i] as Zone)?.Drop(this);
    }

    sealed class BoxList
    {
        public readonly List<Box> Active = [];
    }
}
