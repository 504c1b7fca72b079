using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.Game.Utils;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>Offers the next group of a category: what is in it, behind locks until the player can pay for it.</summary>
public sealed class UpgradeCategoryContainer : Component
{
    readonly Label upgradeText = null!;
    readonly Label statsCountText = null!;
    readonly LocalizeKey statsCountKey = new();
    readonly UpgradePropertyButton upgradeButton = null!;
    readonly UIButton infoButton = null!;
    readonly Node emptyStatsContainer = null!;
    readonly Node emptyStatPrefab = null!;
    readonly LazyInject<MetaUpgradeManager> manager = new();
    PropertyShop shop = null!;
    UnitPropertyCategoryKey key = new();

    PropertyUpgradeCategory? Category => manager.Value.State.CategoriesInfo.GetCategory(key);

    public void Init(PropertyShop shop, IRouter router, CompositeDisposable disp)
    {
        this.shop = shop;
        upgradeButton.OnClick.Subscribe(_ => Upgrade(router)).AddTo(disp);
        infoButton.OnClick.Subscribe(_ => Explain(router)).AddTo(disp);
    }

    /// <summary>It hides when all groups of the category are open.</summary>
    public void UpdateInfo(UnitPropertyCategoryKey key)
    {
        this.key = key;
        Node.Active = Category is { IsMaxLevel: false };
        if (Category is not { IsMaxLevel: false } category)
            return;
        var group = manager.Value.State.CategoriesInfo.GetPropertyCategory(key).Needed().Groups[category.Level + 1];
        var canBuy = shop.CanBuy(category);
        upgradeText.Localize(group.Name);
        if (group.PromiseKey is { } promise)
            statsCountText.Localize(promise, data: [.. group.Properties.Select(WriteFirstValue)]);
        else
            statsCountText.Localize(statsCountKey, data: $"{group.Properties.Count}");
        upgradeButton.SetPrice(category.Price);
        upgradeButton.SetActive(canBuy);
        while (emptyStatsContainer.Children.Count < group.Properties.Count)
            emptyStatPrefab.Copy(emptyStatsContainer);
        foreach (var (index, place) in emptyStatsContainer.Children.Index())
        {
            place.Active = index < group.Properties.Count;
            if (place.Active)
                place.Need<ClosedProperty>().Show(group.Properties[index], !canBuy);
        }
    }

    string WriteFirstValue(UnitPropertyKey key) =>
        shop.GetProperty(key)?.CurrentLevel is { } level
            ? FormatTypeString.FormatValue(level.formatType, level.Value)
            : "";

    void Upgrade(IRouter router)
    {
        if (manager.Value.UpgradeCategory(key, free: false))
            Feedback.Play(SfxKeys.levelUp);
        else
            router.OfferCurrency(Category.Needed().Price, upgradeButton.Node);
    }

    void Explain(IRouter router) =>
        router.GoTo(
            RoutKeys.Alerts.propertyCategoryAlert,
            routArgs: (
                RoutArgKeys.Alerts.PropertyCategoryAlert.categoryKey,
                new PropertyCategoryAlertData([(key, Category.Needed().Level + 1)])
            )
        );
}

/// <summary>The place of a property that its group will open.</summary>
public sealed class ClosedProperty : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Node lockIcon = null!;

    public void Show(UnitPropertyKey key, bool isLocked)
    {
        icon.SetSprite(DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>()?.GetProperty(key)?.Icon);
        icon.Grey = lockIcon.Active = isLocked;
    }
}
