namespace Vendral.Game.Battle.Views;

/// <summary>Fits an effect to the unit on which it hangs.</summary>
public abstract class ViewController : Component
{
    public abstract void InjectActivation(UnitViewController unit);

    public virtual void Disable() { }
}

/// <summary>Puts it at a point of the figure, however tall that is.</summary>
public sealed class SyncUnitViewPositionController : ViewController
{
    /// <summary>One of <see cref="PointKeys"/>.</summary>
    public string Point { get; set; } = PointKeys.Body;
    public Vector2 AddOffset { get; set; }

    public override void InjectActivation(UnitViewController unit) =>
        Node.World = Vector2.Lerp(unit.Figure.Node.World, unit.GetPoint(Point), unit.Figure.Shrink) + AddOffset;

    public override void Disable() => Node.Place = default;
}

/// <summary>Makes it as large as the unit.</summary>
public sealed class SyncUnitViewScaleController : ViewController
{
    public Vector2 ScaleRatio { get; set; } = Vector2.One;

    public override void InjectActivation(UnitViewController unit) => Node.Scale = unit.GetSize().Size * ScaleRatio;

    public override void Disable() => Node.Scale = Vector2.One;
}

/// <summary>Makes it smaller with a figure that stands in a crowd, or it would hide the neighbours.</summary>
public sealed class SyncUnitViewShrinkController : ViewController
{
    public override void InjectActivation(UnitViewController unit) =>
        Node.Scale = new(unit.Figure.Shrink * unit.Figure.Shrink);

    public override void Disable() => Node.Scale = Vector2.One;
}

/// <summary>Tints the unit as long as it lasts.</summary>
public sealed class SetSkeletonColorController : ViewController
{
    UnitViewController? tinted;

    public Colour Color { get; set; } = VfxColors.Slow;

    public override void InjectActivation(UnitViewController unit)
    {
        tinted = unit;
        unit.AddColor(Color);
    }

    public override void Disable()
    {
        tinted?.RemoveColor(Color);
        tinted = null;
    }
}
