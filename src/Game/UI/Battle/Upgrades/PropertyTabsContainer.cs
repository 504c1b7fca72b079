using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>A tab for each category of the castle's properties, and the rows of the chosen one.</summary>
public sealed class PropertyTabsContainer : Component, ITabController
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
    readonly Subject<ITabController> onSelect = new();
    PropertyShop shop = null!;
    IRouter router = null!;
    PropertyTabViewConfig? current;
    bool isActive = true;
    float? rowWidth;
    UpgradePropertyItem? named;

    public Observable<ITabController> OnSelect => onSelect;

    /// <summary>Only of those that lie on another screen.</summary>
    public Observable<Unit> OnClose => closeButton.Needed().OnClick;

    public int RowCount => rows.Count;

    /// <summary>Short rows lie two by two in the place of a whole one. The heading names that with the focus, or under the pointer.</summary>
    /// <param name="columns">Whole rows side by side.</param>
    public void Arrange(int columns, bool areShort)
    {
        var cells = rowsRoot.Need<Cells>();
        var width = rowWidth ??= cells.Cell.X;
        var (count, length) = areShort ? (2 * columns, (width - cells.Gap.X) / 2) : (columns, width);
        if ((cells.Count, cells.Cell.X) != (count, length))
        {
            (cells.Count, cells.Cell.X) = (count, length);
            Layout.Touch(rowsRoot);
        }
        var inColumn = (rows.Count + columns - 1) / columns;
        foreach (var (index, row) in rows.Index())
        {
            row.IsShort = areShort;
            // who gets shorter keeps his right end, and so his button: the next one of his column comes beside it
            var place = index % columns * inColumn + index / columns;
            if (row.Node.Index != place)
                row.Node.Index = place;
        }
        var pointed = areShort
            ? Input.Focus?.Above<UpgradePropertyItem>() ?? rows.Find(row => row.Node.WorldRect.Contains(Input.Pointer))
            : null;
        if (pointed == named)
            return;
        named = pointed;
        header.SetText(named?.Title ?? VNGC.Localization.Get(current.Needed().NameKey));
    }

    /// <summary>It opens at the tab at which it was left.</summary>
    public void Init(PropertyShop shop, IRouter router, CompositeDisposable disp)
    {
        (this.shop, this.router) = (shop, router);
        var config = UiConfig.Current.TabsConfig;
        if (tabs.Count == 0)
            tabs.AddRange(config.Tabs.Select(CreateTab));
        tabs.ForEach(tab => tab.Subscribe(disp));
        shop.OnChanged.Subscribe(_ => UpdateView()).AddTo(disp);
        categoryContainer?.Init(shop, router, disp);
        OpenTab(current ?? tabs[config.FirstActiveTab].Config);
    }

    /// <summary>Makes room for another list of the same panel, or comes back.</summary>
    public void Switch(bool isActive)
    {
        rowsRoot.Active = this.isActive = isActive;
        if (isActive)
            header.SetData(current.Needed());
        UpdateView();
    }

    /// <summary>Where all that is open has its highest level, the next tab that has something for the player's money takes its place.</summary>
    public void LeaveFinishedTab()
    {
        if (
            shop.GetKeys(current.Needed().CategoryKey).All(key => shop.GetProperty(key) is { IsMaxLevel: true })
            && tabs.Find(tab => shop.GetCount(tab.Config.CategoryKey) > 0) is { } useful
        )
            OpenTab(useful.Config);
    }

    SelectTabButton CreateTab(PropertyTabViewConfig config, int index)
    {
        var tab = tabTemplate.Node.Copy(tabsRoot).Need<SelectTabButton>();
        tab.Node.Index = index;
        tab.Init(index, config, tips);
        Own(tab.OnClick.Subscribe(_ => OpenTab(config)));
        Own(tab.OnClick.Subscribe(_ => onSelect.OnNext(this)));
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
            tab.SwitchState(isSelected: isActive && tab.Config == current);
            tab.SetCounter(shop.GetCount(tab.Config.CategoryKey));
        }
        // groups only ever open, and each behind those before it
        var isOpening = rows.Count > 0;
        foreach (var key in shop.GetKeys(current.Needed().CategoryKey).Skip(rows.Count))
        {
            rows.Add(CreateRow(key));
            if (isOpening)
                rows[^1].Jump();
        }
        foreach (var row in rows)
        {
            row.UpdateLabValue(shop.GetLabPercent(row.PropertyKey));
            row.UpdateCardValue(shop.GetCardValue(row.PropertyKey));
            row.UpdateViewState();
        }
        if (isActive)
            categoryContainer?.UpdateInfo(current.CategoryKey);
        else
            categoryContainer?.Node.Active = false;
    }

    UpgradePropertyItem CreateRow(UnitPropertyKey key)
    {
        var row = rowTemplate.Node.Copy(rowsRoot).Need<UpgradePropertyItem>();
        row.Init(key, shop, router, rows.Count);
        row.Own(row.UpgradeClick.Subscribe(_ => Upgrade(row)));
        row.Own(row.UpgradeByCrystalsClick.Subscribe(_ => UpgradeByCrystals(row).Forget()));
        return row;
    }

    void RemoveRows()
    {
        rows.ForEach(row => row.Node.Destroy());
        rows.Clear();
        named = null;
    }

    async Task UpgradeByCrystals(UpgradePropertyItem row)
    {
        if (shop.GetCrystalsOffer(row.PropertyKey) is not { Price: var price })
            return;
        if (!await Checkout.IsWanted(price, row.CrystalsButton.Node))
            return;
        if (shop.UpgradeByCrystals(row.PropertyKey, current.Needed().Name))
        {
            row.Celebrate();
            LastPurchase.Current.Note(row.CrystalsButton.Node);
        }
        else
            router.OfferCurrency(price, row.CrystalsButton.Node);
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
