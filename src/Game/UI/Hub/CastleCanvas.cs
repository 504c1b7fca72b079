using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Player;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Bonuses;
using Vendral.Game.UI.Labs;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Hub;

/// <summary>The page on which the castle gets stronger for good: its properties, its laboratory, and the way to the bonuses.</summary>
public sealed class CastleCanvas : PageCanvas
{
    readonly CastleView castle = null!;
    readonly PropertyTabsContainer tabsContainer = null!;
    readonly GBonusButton bonusesButton = null!;
    readonly LazyInject<ICommonConditionManager> conditions = new();
    readonly LazyInject<IGBonusUpgradeManager> bonuses = new();
    ITabController? current;

    public override bool InitOnReturn => true;

    LabTabsContainer Labs => tabsContainer.Node.Need<LabTabsContainer>();

    public override async Task Init()
    {
        await base.Init();
        castle.Init(disp);
        tabsContainer.Init(PropertyShop.ForGood(), router, disp);
        Labs.Init();
        tabsContainer.OnSelect.Merge(Labs.OnSelect).Subscribe(Select).AddTo(disp);
        Select(current ?? tabsContainer);
        bonusesButton.Init(router, disp);
    }

    /// <summary>A hidden bonus may open while the player is here, by a property that he buys.</summary>
    protected override void Update() =>
        bonusesButton.Node.Active = conditions.Value.IsOpen(Attraction.Bonuses) && bonuses.Value.HasListedBonus();

    protected override void Disabled()
    {
        disp.Clear();
        Labs.Disable();
    }

    void Select(ITabController tab)
    {
        current = tab;
        tabsContainer.Switch(tab == (ITabController)tabsContainer);
        Labs.Switch(tab == (ITabController)Labs);
    }
}
