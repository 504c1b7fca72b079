using Vendral.Game.UI.Battle.Upgrades;

namespace Vendral.Game.UI.Hub;

/// <summary>The page on which gold makes the castle stronger for good.</summary>
public sealed class CastleCanvas : PageCanvas
{
    readonly PropertyTabsContainer tabsContainer = null!;

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        tabsContainer.Init(PropertyShop.ForGood(), router, disp);
    }

    protected override void Disabled() => disp.Clear();
}
