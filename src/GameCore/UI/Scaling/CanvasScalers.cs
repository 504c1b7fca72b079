namespace Vendral.GameCore.UI.Scaling;

/// <summary>For how many pixels to a unit a set of pictures was made.</summary>
public enum Scale
{
    Undefined = 0,
    x2 = 2,
    x3,
    x4,
    x5,
}

/// <summary>Tells the scale of a canvas.</summary>
public interface IScaleSelector
{
    /// <summary>Which set of pictures fits it.</summary>
    Scale GraphicScale { get; }

    /// <summary>Virtual pixels to one of its units.</summary>
    float CurrentScale { get; }
}

/// <summary>Stands on a canvas, and is found under its key in the <see cref="UICache"/>.</summary>
public abstract class CanvasScaler : Component, IScaleSelector
{
    public static readonly Vector2 Reference = new(320, 568);

    public string Key { get; init; } = UICache.Core;
    public Vector2 ReferenceResolution { get; init; } = Reference;

    public abstract float CurrentScale { get; }
    public virtual Scale GraphicScale => (Scale)Math.Clamp((int)CurrentScale, (int)Scale.x2, (int)Scale.x5);

    /// <summary>How often the reference fits into the screen.</summary>
    protected float Ratio => Math.Min(Screen.Size.X / ReferenceResolution.X, Screen.Size.Y / ReferenceResolution.Y);

    protected override void Created() => UICache.RegisterSelector(Key, this);

    protected override void Destroyed()
    {
        if (UICache.TakeSelector(Key) == this)
            UICache.UnregisterSelector(Key);
    }
}

/// <summary>A whole factor, at least 2: on the virtual screen that is <see cref="Canvas.Scale"/> in every window.</summary>
public sealed class DpiCanvasScaler : CanvasScaler
{
    public override float CurrentScale => Math.Max(2, (int)Ratio);
}
