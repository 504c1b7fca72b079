using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>The figure of a unit: it turns, takes tints and blows, stands on its side's base and has bars above it.</summary>
public sealed class UnitViewController : SkeletonViewController, IUnitViewController
{
    /// <summary>Less than this is neither left nor right.</summary>
    const float Sideways = 0.1f;

    /// <summary>From the last row of a lane to its first.</summary>
    const float Rows = 1.35f;

    static readonly Colour ready = Colour.Parse("FFD24D");
    static readonly Colour enemy = Colour.Parse("7A0F22");

    readonly ColorHolder colorHolder = new();
    readonly UnitBase? unitBase;
    readonly UnitLifetimeController? lifetimeController;
    readonly UnitSkillCooldownController? skillCooldownController;
    readonly UnitSleepController? sleepController;
    Reactions? reactions;
    UnitView? unit;

    public void InjectActivation(UnitView unit, SkeletonViewInfo info, string skinName)
    {
        this.unit = unit;
        Bind(unit.Entity, info, skinName);
    }

    public override void Disable()
    {
        colorHolder.Clear();
        base.Disable();
    }

    public void AddColor(Colour color)
    {
        // a swamp tints in every frame, and would wash the red of a blow off at once
        if (!colorHolder.AddColor(color))
            return;
        Skeleton.Tint = colorHolder.Tint;
        if (color == VfxColors.Hit && IsAllInit)
            reactions?.TakeHit(Entity);
    }

    public void RemoveColor(Colour color) => colorHolder.RemoveColor(color);

    /// <summary>Where the star is seen that says that a tap fires the ultimate skill.</summary>
    public Rect? Star => skillCooldownController?.Star;

    /// <summary>What it stands on.</summary>
    public UnitBase? Base => unitBase;

    /// <summary>Another of its side fights before it, and has the bar and the numbers of their lane.</summary>
    public bool StandsBehind { get; set; }

    public bool FacesLeft => Skeleton.Flip < 0;

    public Colour GetColor() => colorHolder.GetColor();

    internal override void SetSkin()
    {
        base.SetSkin();
        unitBase?.Init(Entity, Figure);
        sleepController?.Init(Entity);
        lifetimeController?.Init(Entity);
        skillCooldownController?.Init(Entity);
        reactions?.Appear();
    }

    /// <summary>
    /// Looks where it walks, or at its target, or else to where its side marches. What cannot walk stays as it was drawn.
    /// </summary>
    internal override void UpdateDirection()
    {
        var way = 0f;
        if (unit.Needed().UnitMoveController is not UnitMoveController move)
            way = 1;
        else if (move.Velocity != default)
            way = move.Velocity.X;
        else if (unit.Target is { } target && target.Try<Position>(out var place))
            way = place.Value.X - move.Position.X;
        if (Math.Abs(way) < Sideways)
            way = Entity.Has<AITag>() ? -1 : 1;
        Skeleton.Flip = MathF.Sign(way);
    }

    /// <summary>In a crowd, who can be tapped is before all others of his lane.</summary>
    protected override float Forward => Star != null ? Rows : 0;

    protected override void Created()
    {
        base.Created();
        reactions = Figure.Node.Get<Reactions>();
    }

    protected override void Update()
    {
        base.Update();
        Skeleton.Tint = colorHolder.Blend(Skeleton.Tint);
        unitBase?.UpdateView();
        sleepController?.UpdateView();
        lifetimeController?.UpdateView();
        skillCooldownController?.UpdateView();
        Figure.Outline = GetOutline();
    }

    /// <summary>In a crowd the contour tells who can be tapped, and who is an enemy. The fallen are neither.</summary>
    Colour GetOutline() =>
        skillCooldownController is { IsReady: true } ? ready
        : Entity.Has<AITag>() && unitBase is { On: true } ? enemy
        : SkeletonView.Ink;
}
