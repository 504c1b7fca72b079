using Vendral.Game.Battle.Components;
using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Battle.Views;

/// <summary>How soon the player can let his unit use its ultimate skill; then a star tells him to.</summary>
public sealed class UnitSkillCooldownController : StatusBar
{
    /// <summary>A passive skill worth waiting for.</summary>
    const string ShownPassiveSkill = "68e853f6fd42437baab70f8ee3e60b4c";

    readonly Node active = null!;
    Entity skill;
    bool isUltimate;

    public override void Draw(Pen pen)
    {
        if (active.Active || !skill.Try<CooldownTrigger>(out var cooldown))
            return;
        pen.Box(Styles.Get("bar"), Node.Rect);
        pen.Box(Styles.Get("bar.mana"), Node.Rect, share: 1 - cooldown.Percent);
    }

    protected override bool Begin()
    {
        active.Active = false;
        if (!Entity.Has<PlayerTag>() || !Entity.Try<Skills>(out var skills))
            return false;
        isUltimate = skills.UltimateSkill.Exists;
        skill = isUltimate ? skills.UltimateSkill : skills.PassiveSkill;
        return skill.Has<CooldownTrigger>() && (isUltimate || skill.Get<Skill>().Blueprint.Id == ShownPassiveSkill);
    }

    protected override void Follow()
    {
        if (!isUltimate || !skill.Exists)
            return;
        var isReady = Node.Above<UnitViewController>()!.CanActivateManualSkill(Entity.World);
        if (isReady == active.Active)
            return;
        active.Active = isReady;
        active.Scale = Vector2.One;
        Tween.Stop(active);
        if (isReady)
            active.Grow(1.2f, 1).Ease(Ease.Linear).Loop(-1, Loops.Back);
    }
}
