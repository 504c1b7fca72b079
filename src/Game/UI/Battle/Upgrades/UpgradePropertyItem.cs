using R3;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.Game.Utils;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>
/// The row of one property: its level, its value now and after the next level, and the price. A tap beside the price
/// explains the property.
/// </summary>
public sealed class UpgradePropertyItem : UIButton, ITutorialTarget
{
    readonly AddressableSpriteView propertyIcon = null!;
    readonly Label nameText = null!;
    readonly Label levelText = null!;
    readonly Label currentValueText = null!;
    readonly Node upgrageSign = null!;
    readonly Label nextValueText = null!;

    /// <summary>A battle leaves no time to read it.</summary>
    readonly Label strengthText = null!;
    readonly UpgradePropertyButton upgradePropertyButton = null!;
    readonly Node levelUpBadge = null!;

    /// <summary>These two stand in place of the one while several levels are offered for crystals.</summary>
    readonly UpgradePropertyButton miniSoftUpgradePropertyButton = null!;
    readonly UpgradePropertyButton miniHardUpgradePropertyButton = null!;

    /// <summary>Of the hero who raises the property at the moment.</summary>
    readonly AddressableSpriteView heroIcon = null!;
    readonly Style evenStyle = null!;
    readonly Style notEvenStyle = null!;
    readonly LazyInject<IConfigsProvider> configs = new();
    PropertyShop shop = null!;
    BaseUpgradeProperty property = null!;
    float cardValue;
    float labPercent;

    public UnitPropertyKey PropertyKey { get; private set; } = null!;
    public UIButton Button => upgradePropertyButton.Node.Active ? upgradePropertyButton : miniSoftUpgradePropertyButton;
    public UIButton CrystalsButton => miniHardUpgradePropertyButton;
    public string Title => nameText.Text;

    /// <summary>It has no room for its name and level. What is left of that keeps the price at the end.</summary>
    public bool IsShort
    {
        set => nameText.On = levelText.Node.Active = !value;
    }

    public Observable<Unit> UpgradeClick => upgradePropertyButton.OnClick.Merge(miniSoftUpgradePropertyButton.OnClick);
    public Observable<Unit> UpgradeByCrystalsClick => miniHardUpgradePropertyButton.OnClick;

    /// <summary>Once for each row.</summary>
    public void Init(UnitPropertyKey key, PropertyShop shop, IRouter router, int index)
    {
        (PropertyKey, this.shop, property) = (key, shop, shop.GetProperty(key).Needed());
        var view = configs.Value.GetConfig<UnitPropertiesConfig>().Needed().GetProperty(key).Needed();
        Node.Name = view.Title;
        Node.Need<Panel>().Style = index % 2 == 0 ? evenStyle : notEvenStyle;
        nameText.Localize(view.NameKey);
        propertyIcon.SetSprite(view.Icon);
        // who buys level after level means either
        miniSoftUpgradePropertyButton.Node.Name = upgradePropertyButton.Node.Name;
        Own(property.OnUpgrade.Subscribe(_ => UpdateUpgradeInfo()));
        Own(OnClick.Subscribe(_ => Explain(router)));
        UpdateUpgradeInfo();
    }

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => Button;

    /// <summary>Whenever the wallet or the offer has changed.</summary>
    public void UpdateViewState()
    {
        levelUpBadge.Active = shop.CanBuy(property);
        if (property.IsMaxLevel)
            upgradePropertyButton.SetMaxLevelState();
        else
            upgradePropertyButton.SetActive(shop.CanBuy(property));
        var offer = shop.GetCrystalsOffer(PropertyKey);
        upgradePropertyButton.Node.Active = offer == null;
        // another property may have a part in it
        strengthText.Text =
            !shop.IsBattle && property is { CurrentLevel: { } now, NextLevel: { } next }
                ? StrengthText.Compare(PropertyKey, property.Level, GetValue(now), GetValue(next))
                : "";
        miniSoftUpgradePropertyButton.Show(offer == null ? null : property.Price);
        miniHardUpgradePropertyButton.Show(offer?.Price);
        if (offer is not { Levels: var levels })
            return;
        miniSoftUpgradePropertyButton.SetLevel(1);
        miniHardUpgradePropertyButton.SetLevel(levels);
    }

    /// <param name="value">What the bonus cards of this battle add.</param>
    public void UpdateCardValue(float value)
    {
        if (value == cardValue)
            return;
        cardValue = value;
        UpdateUpgradeInfo();
    }

    /// <param name="percent">What the laboratory adds, as a fraction.</param>
    public void UpdateLabValue(float percent)
    {
        if (percent == labPercent)
            return;
        labPercent = percent;
        UpdateUpgradeInfo();
    }

    /// <summary>A level was bought.</summary>
    public void Celebrate()
    {
        Feedback.Play(SfxKeys.levelUp);
        Jump();
    }

    /// <summary>Draws the eye to the row.</summary>
    public void Jump()
    {
        Tween.Stop(propertyIcon.Node);
        propertyIcon.Node.Scale = new(1.45f);
        propertyIcon.Node.Grow(1, .3f).Ease(Ease.OutBack).On(Loop.Real);
    }

    void UpdateUpgradeInfo()
    {
        levelText.Localize("LEVEL_CUSTOM", data: $"{shop.GetShownLevel(PropertyKey)}");
        currentValueText.Text = Write(property.CurrentLevel);
        nextValueText.Text = Write(property.NextLevel);
        upgrageSign.Active = !property.IsMaxLevel;
        if (!property.IsMaxLevel)
            upgradePropertyButton.SetPrice(property.Price);
        heroIcon.Node.Active = property.KeyHeroBuff.Length > 0;
        if (heroIcon.Node.Active)
            heroIcon.SetSprite(
                configs
                    .Value.GetConfig<BlueprintsConfig>()
                    .Needed()
                    .GetUnitDescriptionById(property.KeyHeroBuff, out _)
                    .PortraitAsset
            );
    }

    string Write(UpgradePropertyLevelData? level) =>
        level == null ? "" : FormatTypeString.FormatValue(level.formatType, GetValue(level));

    /// <summary>With what the laboratory, heroes and bonus cards add.</summary>
    float GetValue(UpgradePropertyLevelData level) => level.Value * (1 + labPercent + property.PercentBuff) + cardValue;

    void Explain(IRouter router) =>
        router.GoTo(
            RoutKeys.Alerts.unitPropertyAlert,
            routArgs: (
                RoutArgKeys.Alerts.UnitPropertyAlert.unitPropertyKey,
                new UnitPropertyAlertData([(PropertyKey, property.Level)])
            )
        );
}
