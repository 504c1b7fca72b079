using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>Offers the next group of a category, with an empty place for each of its properties.</summary>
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
        upgradeText.Localize(group.Name);
        statsCountText.Localize(statsCountKey, data: $"{group.Properties.Count}");
        upgradeButton.SetPrice(category.Price);
        upgradeButton.SetActive(shop.CanBuy(category));
        while (emptyStatsContainer.Children.Count < group.Properties.Count)
            emptyStatPrefab.Copy(emptyStatsContainer);
        foreach (var (index, place) in emptyStatsContainer.Children.Index())
            place.Active = index < group.Properties.Count;
    }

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
