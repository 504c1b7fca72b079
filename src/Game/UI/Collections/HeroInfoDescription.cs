/*
 * Builds the rows of a hero's page from his blueprint, his level values in HeroesManager and the
 * strength that WatchPosts adds. AddRows fixes the order: health and damage, attack, lifetime,
 * summons, stars, then the words of the further skills. Attack speed is not read from one field
 * but worked out from the cooldown and the moment of the blow in the figure's animation.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Collections;

/// <summary>A hero's numbers now and at the next level, then his skills. On a watch post his stars count, too.</summary>
public sealed class HeroInfoDescription : CardDescription
{
    readonly LazyInject<HeroesManager> heroesManager = new();
    readonly LazyInject<WatchPosts> posts = new();

    protected override void AddRows()
    {
        AddGrowing(UnitPropertyKeys.health, StatKeys.Health);
        AddGrowing(UnitPropertyKeys.damage, StatKeys.Power);
        // The first skill counts as the attack. With no skills, or null in the first place, the
        // range is left out along with the other attack rows.
        if (Card.Blueprint.Skills is [{ } attack, ..])
            AddAttack(attack);
        AddLifetime();
        AddGrowing(UnitPropertyKeys.summonedEntityDamage, StatKeys.SummonPower);
        AddGrowing(UnitPropertyKeys.summonedEntityHealth, StatKeys.SummonHealth);
        // Only the first summon is asked for its speed, which is worked out from its own blueprint
        // and figure.
        if (Card.Blueprint.GetSummons().FirstOrDefault() is { } helper)
            AddAttribute(UnitPropertyKeys.summonAttackSpeed, GetAttackSpeed(helper), "HEROES_SECONDS");
        if (posts.Value.GetStars(Card.Key) is > 0 and var stars)
            NewStat().Init("POSTS_COUNTED", new("art/icons#star"), stars, next: 0, unitKey: null);
        // The first skill is skipped because its numbers stand above; a null skill or one without
        // a description adds no words.
        foreach (var skill in Card.Blueprint.Skills.Skip(1))
            if (skill?.GetComponent<DescriptionComponent>() is { } texts)
                AddWords(texts.TitleKey, texts.DescriptionKey);
    }

    /// <summary>A card that the player does not own shows its first level alone.</summary>
    void AddGrowing(UnitPropertyKey property, string stat)
    {
        // Both values pass through the same strengthening, so they can be compared. With 50 now
        // and 60 next, the row gets 50 and an upgrade value of 60; with 0 now and 50 next, it gets
        // 50 and an upgrade value of 0.
        var now = posts.Value.Strengthen(Card.Key, property, heroesManager.Value.GetStatValue(Card.Key, stat));
        var next = posts.Value.Strengthen(Card.Key, property, heroesManager.Value.GetUpgradedStatValue(Card.Key, stat));
        AddAttribute(property, now > 0 ? now : next, upgradeValue: now > 0 ? next : 0);
    }

    /// <summary>Only towers leave by themselves.</summary>
    void AddLifetime()
    {
        var tower = Card.Blueprint.MainClass == ClassType.ProtectiveTower ? Card.Blueprint : null;
        if (tower?.GetComponent<LifetimeComponent>() is { } stay)
            AddAttribute(
                UnitPropertyKeys.lifeTime,
                tower.CreateOverrides().GetValue(stay, stay.Duration),
                "HEROES_SECONDS"
            );
    }

    void AddAttack(SkillBlueprintData attack)
    {
        AddRange();
        AddAttribute(UnitPropertyKeys.attackSpeed, GetAttackSpeed(Card.Blueprint), "HEROES_SECONDS");
        // The effect is reached link by link: the attack's animation, the first projectile it
        // creates, then the effects container of that projectile's skill. Where a link is missing,
        // the method ends with range and attack speed alone.
        var blow = attack.ActionsOnExecute.GetComponent<PlayAnimationAction>();
        var shot = blow?.All.OfType<CreateProjectileAction>().FirstOrDefault()?.Projectile;
        if (shot?.Skill.ActionsOnExecute.GetComponent<CreateEffectsContainerAction>() is not { } effect)
            return;
        // The sign is dropped for display, so a Percent of -30 shows as 30; an effect that does
        // not touch movement gives 0.
        var slow = effect.Effects.OfType<MovementSpeedEffectComponent>().FirstOrDefault();
        AddAttribute(UnitPropertyKeys.projectileEffect, Math.Abs(slow?.Percent ?? 0), "HEROES_PERCENT");
        AddAttribute(UnitPropertyKeys.projectileEffect, effect.Duration, "HEROES_SECONDS", isDescribed: true);
    }

    /// <summary>Seconds from blow to blow; 0 for who strikes none.</summary>
    static float GetAttackSpeed(UnitBlueprintData unit) =>
        unit.Skills is [{ } attack, ..]
        && attack.ActionsOnExecute.GetComponent<PlayAnimationAction>() is { } blow
        && attack.ActivationTriggers.GetComponent<CooldownTriggerComponent>() is { } cooldown
            ? cooldown.Time + GetWindUp(unit, blow)
            : 0;

    /// <summary>Seconds that the figure takes for the blow itself; the cooldown begins only then.</summary>
    static float GetWindUp(UnitBlueprintData unit, PlayAnimationAction blow)
    {
        // The figure is built only to look up when the first event of the blow occurs. With a
        // cooldown of 1.5 and that event at 0.4, GetAttackSpeed returns 1.9. A missing animation,
        // event or skeleton adds 0.
        var look = unit.GetComponent<SkeletonAssetComponent>().Needed().Data;
        var looks = DI.Need<IConfigsProvider>().GetConfig<UnitsViewConfig>().Needed();
        var figure = new SkeletonViewInfo(look, looks, Scenes.Limbo);
        var time =
            figure.GetAnimationName(blow.AniType) is { } animation && blow.AnimationEvents is [var moment, ..]
                ? figure.Skeleton?.TimeOf(animation, moment.EventKey)
                : null;
        // The time has to be read before this, while the figure still holds its resource.
        figure.ReleaseResource();
        return time ?? 0;
    }
}
