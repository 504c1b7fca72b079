using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// How soon the player can let his unit use its ultimate skill. When he can, a star beats above the figure and its
/// contour shines.
/// </summary>
public sealed class UnitSkillCooldownController : StatusBar
{
    /// <summary>A passive skill worth waiting for.</summary>
    const string ShownPassiveSkill = "68e853f6fd42437baab70f8ee3e60b4c";

    /// <summary>For a finger, in the world's units.</summary>
    const float StarSize = 1.1f;

    static readonly Colour shining = Colour.Parse("FFD24D");
    static readonly Type[] playersMana = [typeof(ManaPool), typeof(PlayerTag)];

    readonly Node active = null!;
    readonly Node star = null!;
    readonly Node notEnoughMana = null!;
    Entity skill;
    bool hasUltimate;
    float manaCost;
    Colour outline;

    /// <summary>A star needs room of its own, since it is there to be tapped.</summary>
    public override (float Low, float High) Span =>
        active.Active ? (base.Span.Low, Node.Place.Y + active.Place.Y + star.Extra.Y / 2) : base.Span;

    /// <summary>Where the star is seen in the world; null while there is none.</summary>
    public Rect? Star =>
        active.Active ? Rect.Around(star.World + Unit.Node.Shift + Node.Parent.Needed().Shift, new(StarSize)) : null;

    UnitViewController Unit => field ??= Node.Above<UnitViewController>().Needed();

    bool HasMana =>
        manaCost == 0
        || Entity.World.Filter(playersMana).First.Try<ManaPool>(out var mana) && mana.CurrentValue > manaCost;

    public override void Draw(Pen pen)
    {
        if (active.Active || notEnoughMana.Active || !skill.Try<CooldownTrigger>(out var cooldown))
            return;
        pen.Box(Styles.Get("bar"), Node.Rect);
        pen.Box(Styles.Get("bar.mana"), Node.Rect, share: 1 - cooldown.Percent);
    }

    protected override bool Begin()
    {
        notEnoughMana.Active = false;
        if (!Entity.Has<PlayerTag>() || !Entity.Try<Skills>(out var skills))
            return false;
        hasUltimate = skills.UltimateSkill.Exists;
        skill = hasUltimate ? skills.UltimateSkill : skills.PassiveSkill;
        if (!skill.Has<CooldownTrigger>())
            return false;
        manaCost = Math.Abs(skill.Get<Skill>().GetTaskFromExecute<AddManaAction>()?.Value ?? 0);
        return hasUltimate || skill.Get<Skill>().Blueprint.Id == ShownPassiveSkill;
    }

    protected override void Follow()
    {
        if (!hasUltimate || !skill.Exists)
            return;
        var isShort = skill.Get<CooldownTrigger>().IsCompleted && !HasMana;
        notEnoughMana.Active = isShort;
        SetReady(!isShort && Unit.CanActivateManualSkill(Entity.World));
        if (active.Active)
            active.Scale = new(1.1f + 0.1f * MathF.Sin((float)Loop.Real.Now * MathF.PI * 2));
    }

    protected override void Disabled() => SetReady(false);

    void SetReady(bool isReady)
    {
        if (isReady == active.Active)
            return;
        active.Active = isReady;
        if (isReady)
            outline = Unit.Figure.Outline;
        Unit.Figure.Outline = isReady ? shining : outline;
    }
}
