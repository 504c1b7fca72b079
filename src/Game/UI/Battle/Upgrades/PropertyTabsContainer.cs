using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>A tab for each category of the castle's properties, and the rows of the chosen one.</summary>
public sealed class PropertyTabsContainer : Component
{
    readonly SelectTabButton tabTemplate = null!;
    readonly Node tabsRoot = null!;
    readonly UpgradePropertyItem rowTemplate = null!;
    readonly Node rowsRoot = null!;
    readonly PropContainer header = null!;
    readonly UIButton? closeButton;

    /// <summary>Names a pressed tab, where tabs have no room for their names.</summary>
    readonly TipsAnimationContainer? tips;

    /// <summary>Offers the next group; a battle has none.</summary>
    readonly UpgradeCategoryContainer? categoryContainer;

    readonly List<SelectTabButton> tabs = [];
    readonly List<UpgradePropertyItem> rows = [];
    PropertyShop shop = null!;
    IRouter router = null!;
    PropertyTabViewConfig? current;

    /// <summary>It opens at the tab at which it was left.</summary>
    public void Init(PropertyShop shop, IRouter router, CompositeDisposable disp)
    {
        (this.shop, this.router) = (shop, router);
        var config = UiConfig.Current.TabsConfig;
        if (tabs.Count == 0)
            tabs.AddRange(config.Tabs.Select(CreateTab));
        tabs.ForEach(tab => tab.Subscribe(disp));
        shop.OnChanged.Subscribe(_ => UpdateView()).AddTo(disp);
        closeButton?.OnClick.Subscribe(_ => router.GoBack()).AddTo(disp);
        categoryContainer?.Init(shop, router, disp);
        OpenTab(current ?? config.Tabs[config.FirstActiveTab]);
    }

    SelectTabButton CreateTab(PropertyTabViewConfig config, int index)
    {
        var tab = tabTemplate.Node.Copy(tabsRoot).Need<SelectTabButton>();
        tab.Init(index, config, tips);
        Own(tab.OnClick.Subscribe(_ => OpenTab(config)));
        return tab;
    }

    void OpenTab(PropertyTabViewConfig config)
    {
        current = config;
        header.SetData(config);
        RemoveRows();
        UpdateView();
    }

    void UpdateView()
    {
        foreach (var tab in tabs)
        {
            tab.SwitchState(isSelected: tab.Config == current);
            tab.SetCounter(shop.GetCount(tab.Config.CategoryKey));
        }
        // groups only ever open, and each behind those before it
        foreach (var key in shop.GetKeys(current.Needed().CategoryKey).Skip(rows.Count))
            rows.Add(CreateRow(key));
        foreach (var row in rows)
            row.UpdateViewState();
        categoryContainer?.UpdateInfo(current.CategoryKey);
    }

    UpgradePropertyItem CreateRow(UnitPropertyKey key)
    {
        var row = rowTemplate.Node.Copy(rowsRoot).Need<UpgradePropertyItem>();
        row.Init(key, shop, router, rows.Count);
        row.Own(row.UpgradeClick.Subscribe(_ => Upgrade(row)));
        return row;
    }

    void RemoveRows()
    {
        rows.ForEach(row => row.Node.Destroy());
        rows.Clear();
    }

    void Upgrade(UpgradePropertyItem row)
    {
        if (shop.Upgrade(row.PropertyKey, current.Needed().Name))
            row.Celebrate();
        else if (shop.IsBattle)
            Feedback.Refuse(row.Button.Node);
        else
            router.OfferCurrency(shop.GetProperty(row.PropertyKey).Needed().Price, row.Button.Node);
    }
}
