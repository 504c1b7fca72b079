/*
 * Lists enabled boxes in the current context, where zones look for overlaps and a disabled box
 * finds the zones to leave.
 */
namespace Vendral.Engine;

/// <summary>What zones notice. It is as large as its object.</summary>
public class Box : Component
{
    internal static List<Box> All => Context.Current.Part<BoxList>().Active;

    public Rect Bounds => Node.WorldRect;

    protected override void Enabled() => All.Add(this);

    protected override void Disabled()
    {
        var all = All;
        all.Remove(this);
        // Goes by index, because Left handlers run inside Drop and may change the list, at which a
        // foreach would throw.
        for (var i = 0; i < all.Count; i++)
            (all[i] as Zone)?.Drop(this);
    }

    sealed class BoxList
    {
        public readonly List<Box> Active = [];
    }
}
