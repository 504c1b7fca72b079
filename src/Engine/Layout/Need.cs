namespace Vendral.Engine;

/// <summary>How much room along one axis an object asks of the group that it lies in.</summary>
public readonly record struct Need(float Min, float Preferred, float Flexible = 0)
{
    /// <summary>What the object's parts ask for, its <see cref="Sizing"/> before all; else the size that it has.</summary>
    public static Need Of(Node node, int axis)
    {
        if (node.Room.Of(axis) is { } known)
            return known;
        var need = new Need(-1, -1, -1);
        var asked = false;
        foreach (var component in node.Components)
        {
            if (component is not INeedsRoom { } asking || !component.On)
                continue;
            var other = asking.Needs(axis);
            need = asking is Sizing ? other.Or(need) : need.Or(other);
            asked = true;
        }
        if (!asked || need.Preferred < 0)
            need = need with { Preferred = Math.Max(need.Min, node.OwnSize[axis]) };
        need = new(Math.Max(0, need.Min), Math.Max(need.Min, need.Preferred), Math.Max(0, need.Flexible));
        node.Room.Keep(axis, need);
        return need;
    }

    Need Or(Need other) =>
        new(
            Min >= 0 ? Min : other.Min,
            Preferred >= 0 ? Preferred : other.Preferred,
            Flexible >= 0 ? Flexible : other.Flexible
        );
}

/// <summary>A part of an object that knows how much room it wants; -1 says nothing.</summary>
public interface INeedsRoom
{
    /// <summary>Along the width (0) or, once the width is settled, the height (1).</summary>
    Need Needs(int axis);
}

/// <summary>The needs that an object told last, and whether it waits to be asked again.</summary>
struct Room
{
    Need? width;
    Need? height;
    public bool Touched;

    public readonly Need? Of(int axis) => axis == 0 ? width : height;

    public void Keep(int axis, Need need) => (axis == 0 ? ref width : ref height) = need;

    public void Forget(int axis) => (axis == 0 ? ref width : ref height) = null;
}
