using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The page on which gold makes the castle stronger for good.</summary>
public sealed class CastleCanvas : UICanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly PropertyTabsContainer tabsContainer = null!;

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        var views = DI.Get<IConfigsProvider>("core")!.GetConfig<UiConfig>()!.CurrenciesConfig;
        topContainer.Init(disp, DI.Get<MetaCurrencyManager>("core")!, views, router);
        tabsContainer.Init(PropertyShop.ForGood(), router, disp);
    }

    public override void OnHide() => topContainer.Disable();

    protected override void Disabled() => disp.Clear();
}
