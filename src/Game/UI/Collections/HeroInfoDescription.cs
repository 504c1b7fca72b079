using R3;
using Vendral.Game.Battle.Blueprints;
using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>Who a card is and what it can: its numbers now and at the next level, then its skills.</summary>
public sealed class HeroInfoDescription : Component
{
    static readonly Dictionary<RaritySlot, Colour> rarityColors = new()
    {
        [RaritySlot.Common] = Colour.Parse("7B95FF"),
        [RaritySlot.Epic] = Colour.Parse("B94CF2"),
        [RaritySlot.Legendary] = Colour.Parse("FF9727"),
    };

    readonly Label title = null!;
    readonly Label rarity = null!;
    readonly Label description = null!;
    readonly Node statsContent = null!;
    readonly Node statItemTemplate = null!;
    readonly Node skillItemTemplate = null!;

    readonly LazyInject<HeroesManager> heroesManager = new();
    HeroCard card = null!;

    public void Init(HeroCard card, Observable<Unit> onGrown, CompositeDisposable disp)
    {
        this.card = card;
        title.Localize(card.Description.TitleKey.Needed(), Modificator.ToUpper);
        description.Localize(card.Description.DescriptionKey.Needed());
        rarity.Localize(card.Look.NameKey);
        rarity.Colour = rarityColors.GetValueOrDefault(card.Rarity, Colour.White);
        statsContent.Place = default;
        onGrown.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
    }

    void UpdateView()
    {
        foreach (var row in statsContent.Children.ToList())
            row.Destroy();
        AddGrowing(UnitPropertyKeys.health, StatKeys.Health);
        AddGrowing(UnitPropertyKeys.damage, StatKeys.Power);
        if (card.Blueprint.Skills is [{ } attack, ..])
            AddAttack(attack);
        AddGrowing(UnitPropertyKeys.summonedEntityDamage, StatKeys.SummonPower);
        AddGrowing(UnitPropertyKeys.summonedEntityHealth, StatKeys.SummonHealth);
        foreach (var skill in card.Blueprint.Skills.Skip(1))
            if (skill?.GetComponent<DescriptionComponent>() is { } texts)
                NewRow(skillItemTemplate).Init(texts);
    }

    /// <summary>A card that the player does not own shows its first level alone.</summary>
    void AddGrowing(UnitPropertyKey property, string stat)
    {
        var now = heroesManager.Value.GetStatValue(card.Key, stat);
        var next = heroesManager.Value.GetUpgradedStatValue(card.Key, stat);
        AddAttribute(property, now > 0 ? now : next, upgradeValue: now > 0 ? next : 0);
    }

    void AddAttack(SkillBlueprintData attack)
    {
        if (attack.GetComponent<RangeComponent>() is { } reach)
            AddAttribute(UnitPropertyKeys.range, card.Blueprint.CreateOverrides().GetValue(reach, reach.Range));
        if (attack.ActionsOnExecute.GetComponent<PlayAnimationAction>() is not { } blow)
            return;
        var cooldown = attack.ActivationTriggers.GetComponent<CooldownTriggerComponent>();
        AddAttribute(UnitPropertyKeys.attackSpeed, cooldown?.Time ?? 0, "HEROES_SECONDS");
        var shot = blow.All.OfType<CreateProjectileAction>().FirstOrDefault()?.Projectile;
        if (shot?.Skill.ActionsOnExecute.GetComponent<CreateEffectsContainerAction>() is not { } effect)
            return;
        var slow = effect.Effects.OfType<MovementSpeedEffectComponent>().FirstOrDefault();
        AddAttribute(UnitPropertyKeys.projectileEffect, Math.Abs(slow?.Percent ?? 0), "HEROES_PERCENT");
        AddAttribute(UnitPropertyKeys.projectileEffect, effect.Duration, "HEROES_SECONDS", isDescribed: true);
    }

    /// <summary>A value of 0 gets no row.</summary>
    /// <param name="isDescribed">The row goes by the property's description, since another one has its name.</param>
    void AddAttribute(
        UnitPropertyKey property,
        float value,
        string? unitKey = null,
        float upgradeValue = 0,
        bool isDescribed = false
    )
    {
        var properties = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        if (value != 0 && properties.GetProperty(property) is { } view)
            NewRow(statItemTemplate)
                .Init(isDescribed ? view.DescriptionKey : view.NameKey, view.Icon, value, upgradeValue, unitKey);
    }

    HeroAttributeItem NewRow(Node template) => template.Copy(statsContent).Need<HeroAttributeItem>();
}
