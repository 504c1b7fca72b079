namespace Vendral.Engine;

/// <summary>
/// Tells which boxes come and go. Both are asked in every fixed step, before the battle; what is switched off, be it
/// the box or the zone, has left at once.
/// </summary>
public class Zone : Box
{
    readonly List<Box> inside = [];

    public event Action<Box>? Entered;
    public event Action<Box>? Left;

    internal void Drop(Box box)
    {
        if (inside.Remove(box))
            Left?.Invoke(box);
    }

    protected override void FixedStep()
    {
        var bounds = Bounds;
        var all = All;
        // a handler may switch boxes off, or the zone itself
        for (var i = all.Count - 1; i >= 0 && Node.ActiveInTree; i--)
        {
            if (i >= all.Count || all[i] is Zone)
                continue;
            var box = all[i];
            var overlaps = box.On && bounds.Overlaps(box.Bounds);
            if (overlaps == inside.Contains(box))
                continue;
            if (overlaps)
            {
                inside.Add(box);
                Entered?.Invoke(box);
            }
            else
                Drop(box);
        }
    }

    protected override void Disabled()
    {
        base.Disabled();
        while (inside.Count > 0)
            Drop(inside[^1]);
    }
}
