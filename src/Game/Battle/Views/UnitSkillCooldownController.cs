using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// How soon the player can let his unit use its ultimate skill: until then the rim of its base fills. When he can, a
/// star beats above the figure and its contour shines. It is small and grey as long as nobody is near whom it would hit.
/// </summary>
public sealed class UnitSkillCooldownController : StatusBar
{
    /// <summary>A passive skill worth waiting for.</summary>
    const string ShownPassiveSkill = "68e853f6fd42437baab70f8ee3e60b4c";

    /// <summary>For a finger, in the world's units.</summary>
    const float StarSize = 1.1f;

    static readonly Type[] playersMana = [typeof(ManaPool), typeof(PlayerTag)];

    readonly Node active = null!;
    readonly Node star = null!;
    readonly Node notEnoughMana = null!;
    readonly Node nobodyNear = null!;
    Entity skill;
    bool hasUltimate;
    float manaCost;

    public bool IsReady => active.Active;

    /// <summary>A star needs room of its own, since it is there to be tapped.</summary>
    public override (float Low, float High) Span =>
        IsReady ? (base.Span.Low, Node.Place.Y + active.Place.Y + star.Extra.Y / 2) : base.Span;

    /// <summary>Where the star is seen in the world; null while there is none.</summary>
    public Rect? Star =>
        IsReady ? Rect.Around(star.World + Unit.Node.Shift + Node.Parent.Needed().Shift, new(StarSize)) : null;

    UnitViewController Unit => field ??= Node.Above<UnitViewController>().Needed();

    bool HasMana =>
        manaCost == 0
        || Entity.World.Filter(playersMana).First.Try<ManaPool>(out var mana) && mana.CurrentValue > manaCost;

    /// <summary>The base and the signs above the head show it all.</summary>
    public override void Draw(Pen pen) { }

    protected override bool Begin()
    {
        On = notEnoughMana.Active = nobodyNear.Active = false;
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
        if (!skill.Exists)
            return;
        Unit.Base?.Charge = 1 - skill.Get<CooldownTrigger>().Percent;
        if (!hasUltimate)
            return;
        var isShort = skill.Get<CooldownTrigger>().IsCompleted && !HasMana;
        notEnoughMana.Active = isShort;
        active.Active = !isShort && Unit.CanActivateManualSkill(Entity.World);
        nobodyNear.Active = !isShort && !IsReady && !IsMuted && Unit.IsManualSkillCharged;
        On = isShort || IsReady;
        if (IsReady)
            active.Scale = new(1.1f + 0.1f * MathF.Sin((float)Loop.Real.Now * MathF.PI * 2));
    }

    protected override void Disabled() => active.Active = nobodyNear.Active = false;
}
