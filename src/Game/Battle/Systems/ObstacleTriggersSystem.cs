using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Lets units feel what they stand in: a swamp slows them, fog hides them and takes half their reach from enemies who
/// shoot.
/// </summary>
sealed class ObstacleTriggersSystem : ISystem
{
    /// <summary>Who reaches no farther strikes with his hands.</summary>
    const float Melee = 1;

    static readonly PercentData fogRange = PercentData.OfPercent(-50);

    [With(typeof(ExitedFogTag))]
    readonly Filter exitedFog = null!;

    [With(typeof(ExitedSwampTag))]
    readonly Filter exitedSwamp = null!;

    [With(typeof(InsideFog)), Without(typeof(InFogTag))]
    readonly Filter enteredFog = null!;

    [With(typeof(InsideSwamp))]
    readonly Filter insideSwamp = null!;
    readonly LazyInject<BattleState> state = new();

    public void Run()
    {
        foreach (var unit in exitedFog)
        {
            unit.Remove<ExitedFogTag>();
            if (!unit.Has<InsideFog>())
                LeaveFog(unit);
        }
        foreach (var unit in exitedSwamp)
        {
            unit.Remove<ExitedSwampTag>();
            if (!unit.Has<InsideSwamp>())
                LeaveSwamp(unit);
        }
        foreach (var unit in enteredFog)
            EnterFog(unit);
        foreach (var unit in insideSwamp)
        {
            if (!unit.Has<InSwampTag>())
                EnterSwamp(unit);
            // another effect may have taken the colour off
            if (unit.Try<UnitController>(out var view))
                view.Animation?.AddColor(VfxColors.Slow);
        }
    }

    static void EnterFog(Entity unit)
    {
        unit.Tag<InFogTag>();
        if (
            !unit.Has<AITag>()
            || unit.Get<DamageTypeInfo>().Type == DamageType.Magic
            || !unit.Try<Skills>(out var skills)
        )
            return;
        if (!skills.BaseSkill.Try<Range>(out var range) || range.OriginValue <= Melee)
            return;
        skills.BaseSkill.Get<Range>().ApplyEffect(fogRange);
        skills.BaseSkill.Tag<ShortenedTag>();
    }

    /// <summary>Who changed sides in the fog gets back what was taken all the same.</summary>
    static void LeaveFog(Entity unit)
    {
        unit.Remove<InFogTag>();
        if (!unit.Try<Skills>(out var skills) || !skills.BaseSkill.Has<ShortenedTag>())
            return;
        skills.BaseSkill.Get<Range>().RemoveEffect(fogRange);
        skills.BaseSkill.Remove<ShortenedTag>();
    }

    /// <summary>All swamps of a battle slow alike.</summary>
    void EnterSwamp(Entity unit)
    {
        var swamp = state.Value.Obstacles.First(o => o.Type == ObstacleType.Swamp);
        var slow = PercentData.OfPercent(-(swamp.Data.GetComponent<PowerComponent>()?.Value ?? 0));
        unit.Set(new InSwampTag(slow));
        unit.Get<MovementSpeed>().ApplyEffect(slow);
        UpdateSpeed(unit);
    }

    static void LeaveSwamp(Entity unit)
    {
        if (!unit.Try<InSwampTag>(out var swamp))
            return;
        unit.Remove<InSwampTag>();
        unit.Get<MovementSpeed>().RemoveEffect(swamp.Slow);
        UpdateSpeed(unit);
        if (unit.Try<UnitController>(out var view))
            view.Animation?.RemoveColor(VfxColors.Slow);
    }

    static void UpdateSpeed(Entity unit)
    {
        if (unit.Try<UnitController>(out var view))
            view.Move?.SetSpeed(unit.Get<MovementSpeed>());
    }

    /// <summary>The skill lost reach in the fog.</summary>
    struct ShortenedTag;

    /// <summary>The swamp slows the unit by so much.</summary>
    readonly record struct InSwampTag(PercentData Slow);
}
