using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Offers;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Acts;

/// <summary>
/// All acts, also those to come. Any wave that the player has reached can be fought again from here. Its place is seen
/// through the page.
/// </summary>
public sealed class ActsCanvas : PageCanvas
{
    public static readonly RoutKey Route = "5c1f0b7e9a3d4e62b8a4c7d2f6e91a30";

    readonly CameraPositionContainer framing = null!;
    readonly Toggle actsTab = null!;
    readonly Toggle offersTab = null!;
    readonly Node actsPage = null!;
    readonly Node offersPage = null!;
    readonly Node noOffers = null!;
    readonly LocationContainer locationContainer = null!;
    readonly LocationInfoContainer locationInfo = null!;
    readonly BattleHubTimerController speedBox = null!;
    readonly MiniOffersContainer miniOffers = null!;
    readonly OffersContainer offersContainer = null!;
    readonly LazyInject<BattleManager> manager = new();

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        locationInfo.Init(router, locationContainer.UpdateStart, disp);
        locationContainer.Init(locationInfo.Select, disp);
        speedBox.Init(router, disp);
        miniOffers.Init(disp);
        offersContainer.Init(disp);
        ShowTab(actsTab);
        manager.Value.OpenLocation();
        // the last page stays in sight until then, also when this one returns
        await DI.Need<LocationMode>().Work;
    }

    public override void OnHide() => manager.OrNull?.CloseLocation();

    protected override void Created()
    {
        actsTab.Changed += _ => ShowTab(actsTab);
        offersTab.Changed += _ => ShowTab(offersTab);
        base.Created();
    }

    protected override void Update()
    {
        // the window may change its shape
        framing.Init();
        noOffers.Active = !offersContainer.Node.Active;
    }

    void ShowTab(Toggle tab)
    {
        actsTab.SetQuietly(actsPage.Active = tab == actsTab);
        offersTab.SetQuietly(offersPage.Active = tab == offersTab);
    }
}

sealed class ActsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) => tables.Page<ActsCanvas>(ActsCanvas.Route, "ui/acts/Acts");
}
