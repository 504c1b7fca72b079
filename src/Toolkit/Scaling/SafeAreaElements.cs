using Vendral.GameCore.UI.Scaling;

namespace Vendral.Toolkit.Scaling;

// More objects that mind the edges of a phone.

public sealed class SafeAreaNegativePos() : SafeAreaPos(-1);

public sealed class SafeAreaNegativeLayoutGroup() : SafeAreaLayoutGroup(-1);

/// <summary>Lets the object grow by what is lost.</summary>
public sealed class SafeAreaSize : SafeAreaElement
{
    protected override void UpdatePaddings(Edges by) => Node.Extra += new Vector2(by.Both(0), by.Both(1));
}

/// <summary>The same for the least size of an object in a group.</summary>
public sealed class SafeAreaLayoutElementSize : SafeAreaElement
{
    protected override void UpdatePaddings(Edges by) => Node.Need<Sizing>().Min += new Vector2(by.Both(0), by.Both(1));
}

/// <summary>Draws the particles on its object at the scale of the canvas.</summary>
public sealed class ParticleEffectScale : SafeAreaElement
{
    protected override void UpdatePaddings(Edges by) =>
        Node.Need<Emitter>().Node.Scale = new(SafeAreaDataContainer.TryGetData(DataKey)?.ScaleFactor ?? 1);
}

/// <summary>Fits its content above the lower inset by drawing it smaller; its layout keeps its height.</summary>
public sealed class BottomSafeAreaOffsetWithScale : SafeAreaElement
{
    /// <summary>How many times larger it is laid out than drawn.</summary>
    public float Scale { get; private set; } = 1;

    protected override void UpdatePaddings(Edges by)
    {
        Layout.Now();
        var height = Node.Size.Y;
        if (by.Bottom <= 0 || by.Bottom >= height)
            return;
        Node.Low += new Vector2(0, by.Bottom);
        Scale = height / Node.Size.Y;
        Node.Size *= Scale;
        Node.Scale /= Scale;
    }
}

/// <summary>Inside a <see cref="BottomSafeAreaOffsetWithScale"/>: reaches down to the screen's edge again.</summary>
public sealed class BottomSafeAreaNegativeOffsetWithScale : SafeAreaElement
{
    protected override void UpdatePaddings(Edges by)
    {
        var positiveOffset = Node.Above<BottomSafeAreaOffsetWithScale>();
        positiveOffset?.UpdateSafeArea();
        Node.Low -= new Vector2(0, by.Bottom * (positiveOffset?.Scale ?? 1));
    }
}

/// <summary>Inside such content, and as high as it: moves down to the screen's edge.</summary>
public sealed class BottomSafeAreaNegativePosWithScale : SafeAreaElement
{
    protected override void UpdatePaddings(Edges by)
    {
        if (by.Bottom < Node.Size.Y)
            Node.Place -= new Vector2(0, Node.Size.Y / (Node.Size.Y - by.Bottom) * by.Bottom);
    }
}
