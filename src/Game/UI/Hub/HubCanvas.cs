using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Seasonal;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Shop.Keys;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The main menu, to which the player returns between battles.</summary>
public sealed class HubCanvas : UICanvas, ITutorialTarget
{
    readonly HubStage stage = null!;
    readonly BattleHubTopContainer topContainer = null!;
    readonly PlayerContainer playerContainer = null!;
    readonly StorylineContainer storylineContainer = null!;
    readonly ArenaContainer arenaContainer = null!;
    readonly HubButtonsContainer hubButtonsContainer = null!;
    readonly ChestsContainer chestsContainer = null!;
    readonly ExtraWinChestContainer winChest = null!;
    readonly KeysBoxContainer keysBoxContainer = null!;

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        stage.Show();
        playerContainer.UpdateView();
        storylineContainer.Init(router, disp);
        arenaContainer.Init();
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), UiConfig.Current.CurrenciesConfig, router);
        hubButtonsContainer.Init(router, disp);
        chestsContainer.Init(router, disp);
        winChest.Init(disp);
        keysBoxContainer.Init(router, topContainer.Bar<CurrencyContainerDrop>(), disp);
        DI.Need<LiveEvents>().Advance();
        foreach (var place in Node.Below<HubPlace>(inactive: true).ToList())
            place.Init(disp);
    }

    public override void OnShow()
    {
        VNGC.Features.GetFeature<SaveFeature>()?.SaveManager?.Save(SavePriority.Important);
        hubButtonsContainer.UpdateView();
    }

    public override void OnHide() => topContainer.Disable();

    public UIButton? GetTriggerTarget(TutorialTriggerKey key) =>
        key switch
        {
            TutorialTriggerKey.SelectChest => chestsContainer.FirstChest,
            TutorialTriggerKey.OpenHeroScreen => hubButtonsContainer.HeroesButton,
            _ => null,
        };
}
