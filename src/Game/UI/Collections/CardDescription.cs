/*
 * Fills a card's description: its texts and rarity once in Init, and below them a list of rows
 * that subclasses supply through AddRows. Whenever onGrown fires, the rows are built anew and the
 * numbers that were there before rise to their new values. The rows are kept nowhere but as
 * children of statsContent, so Grow reads the old numbers from there. Init must come before the
 * helpers that read Card.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>Who a card is, and rows of what it can.</summary>
public abstract class CardDescription : Component
{
    /// <summary>Those of the cards' frames.</summary>
    static readonly Dictionary<RaritySlot, Colour> rarityColors = new()
    {
        [RaritySlot.Common] = Colour.Parse("DCE6F0"),
        [RaritySlot.Epic] = Colour.Parse("A84FEA"),
        [RaritySlot.Legendary] = Colour.Parse("FFB52E"),
    };

    readonly Label title = null!;
    readonly Label rarity = null!;
    readonly Label description = null!;
    readonly Label plain = null!;
    readonly Node statsContent = null!;
    readonly Node statItemTemplate = null!;
    readonly Node skillItemTemplate = null!;

    IEnumerable<HeroAttributeItem> Rows => statsContent.Children.Select(row => row.Need<HeroAttributeItem>());

    protected HeroCard Card { get; private set; } = null!;

    public void Init(HeroCard card, Observable<Unit> onGrown, CompositeDisposable disp)
    {
        Card = card;
        title.Localize(card.Description.TitleKey.Needed());
        description.Localize(card.Description.DescriptionKey.Needed());
        var does = card.Description.PlainKey.Needed();
        if (card.Blueprint.MainClass == ClassType.ProtectiveTower)
            plain.Localize("UNIT_TOWER_PLAIN", data: VNGC.Localization.Get(does));
        else
            plain.Localize(does);
        rarity.Localize("HEROES_RARITY", data: VNGC.Localization.Get(card.Look.NameKey));
        // A rarity that the table lacks is written in white.
        rarity.Colour = rarityColors.GetValueOrDefault(card.Rarity, Colour.White);
        statsContent.Place = default;
        onGrown.Subscribe(_ => Grow()).AddTo(disp);
        UpdateView();
    }

    protected abstract void AddRows();

    /// <summary>
    /// Looks at the first skill only. A card without skills, or whose first one has no
    /// RangeComponent, gets no row. The component's own range goes through the blueprint's
    /// overrides first.
    /// </summary>
    protected void AddRange()
    {
        if (Card.Blueprint.Skills is [{ } attack, ..] && attack.GetComponent<RangeComponent>() is { } reach)
            AddAttribute(UnitPropertyKeys.range, Card.Blueprint.CreateOverrides().GetValue(reach, reach.Range));
    }

    /// <summary>A value of 0 gets no row.</summary>
    /// <param name="isDescribed">The row goes by the property's description, since another one has its name.</param>
    protected void AddAttribute(
        UnitPropertyKey property,
        float value,
        string? unitKey = null,
        float upgradeValue = 0,
        bool isDescribed = false
    )
    {
        var properties = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        if (value != 0 && properties.GetProperty(property) is { } view)
            NewStat().Init(isDescribed ? view.DescriptionKey : view.NameKey, view.Icon, value, upgradeValue, unitKey);
    }

    protected HeroAttributeItem NewStat() => statItemTemplate.Copy(statsContent).Need<HeroAttributeItem>();

    protected void AddWords(string titleKey, string textKey) =>
        skillItemTemplate.Copy(statsContent).Need<HeroAttributeItem>().Init(titleKey, textKey);

    void Grow()
    {
        // Read before UpdateView destroys these rows. Rows is evaluated anew on each use, so
        // without ToList the search below would meet the new numbers.
        var before = Rows.Select(row => (row.TitleKey, row.Number)).ToList();
        UpdateView();
        // Rows are matched by title key: one that showed 40 and now shows 48 rises from 40. A
        // title that was not there before finds the default with Number 0 and does not rise, nor
        // does one whose old number was 0 or less.
        foreach (var row in Rows)
            if (before.Find(old => old.TitleKey == row.TitleKey) is { Number: > 0 and var number })
                row.RiseFrom(number);
    }

    void UpdateView()
    {
        // Goes through a copy of the list, as destroying rows may change Children.
        foreach (var row in statsContent.Children.ToList())
            row.Destroy();
        AddRows();
    }
}
