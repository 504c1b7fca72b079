using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Meta.Rewards;

/// <summary>Opens the next group of a category, if it is the one that the reward names, and shows what is in it.</summary>
sealed class CategoryUpgradeTakeReward : BaseTakeReward<CategoryUpgradeReward>
{
    readonly MetaUpgradeManager upgrades = DI.Need<MetaUpgradeManager>();
    readonly LazyInject<IRouter> router = new();
    int alerts;

    protected override bool CanTake(CategoryUpgradeReward reward)
    {
        var categories = upgrades.State.CategoriesInfo;
        return categories.GetCategory(reward.CategoryId) is { IsMaxLevel: false } category
            && categories.GetPropertyCategory(reward.CategoryId).Needed().Groups[category.Level + 1].Id
                == reward.GroupId;
    }

    protected override IBaseTakeResult? Take(CategoryUpgradeReward reward)
    {
        if (!upgrades.UpgradeCategory(reward.CategoryId, true))
            return null;
        upgrades.SetUpgradeCategoryEffect(reward.CategoryId);
        if (router.OrNull != null)
            ShowProperties(reward.CategoryId).Forget();
        return null;
    }

    /// <summary>Only on a page of the hub; of several at once the last one is shown.</summary>
    async Task ShowProperties(UnitPropertyCategoryKey key)
    {
        var own = ++alerts;
        await Wait.NextFrame();
        // an offer's own page closes by itself once the offer is bought
        await Wait.Until(() =>
            own != alerts
            || !router.Value.IsLoadingActive && router.Value.CurrentRout.Value?.Is(RoutKeys.Hub.offer) != true
        );
        if (own != alerts || !router.Value.IsHubPage())
            return;
        var properties = upgrades.State.PropertiesInfo;
        var group = upgrades.State.CategoriesInfo.GetLastOpenGroup(key).Needed();
        var shown = group.Properties.Where(properties.HasProperty).ToList();
        if (shown.Count > 0)
            router.Value.GoTo(
                RoutKeys.Alerts.unitPropertyAlert,
                routArgs: (
                    RoutArgKeys.Alerts.UnitPropertyAlert.unitPropertyKey,
                    new UnitPropertyAlertData([.. shown.Select(p => (p, properties.GetProperty(p).Needed().Level))])
                )
            );
    }
}

/// <summary>Properties with their levels, as the alert shows them one after the other.</summary>
public sealed record UnitPropertyAlertData(IReadOnlyList<(UnitPropertyKey Key, int Level)> UnitPropertyItems);
