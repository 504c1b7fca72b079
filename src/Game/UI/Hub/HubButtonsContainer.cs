using R3;
using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The ways out of the main menu: into battle, and to the other pages.</summary>
public sealed class HubButtonsContainer : Component
{
    readonly UIButton settingsButton = null!;
    readonly UIButton startBattleButton = null!;
    readonly HubButton shopButton = null!;
    readonly HubButton heroesButton = null!;
    readonly HubButton castleButton = null!;
    readonly FreeChestSlot freeSlot = null!;

    /// <summary>The text of the way out of the game, which stands among the settings.</summary>
    readonly LocalizeKey exitKey = new();

    readonly LazyInject<GameState> state = new();
    readonly LazyInject<HeroesManager> heroes = new();
    IRouter router = null!;

    public UIButton HeroesButton => heroesButton;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        heroesButton.Init(disp, heroes.Value, heroes.Value.OnCountUpdated.Merge(DI.Need<Purchases>().OnChanged));
        var gifts = new WaitingGifts();
        shopButton.Init(disp, gifts, gifts.OnChanged);
        var castle = PropertyShop.ForGood();
        castleButton.Init(disp, castle, castle.OnChanged);
        castleButton.OnClick.Subscribe(_ => OpenCastle()).AddTo(disp);
        freeSlot.Init(disp);
        startBattleButton
            .OnClick.SubscribeAwait(async (_, _) => await WayToBattle.Go(), AwaitOperation.Drop)
            .AddTo(disp);
        settingsButton.OnClick.Subscribe(_ => OpenSettings()).AddTo(disp);
        shopButton.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Offers)).AddTo(disp);
        heroesButton
            .OnClick.Subscribe(_ => router.GoTo(RoutKeys.Hub.hubHeroesPage, LoadingScreenKeys.loading))
            .AddTo(disp);
        state.Value.SlotsState.OnTeamUpdated.Subscribe(_ => UpdateStateStartBattleButton()).AddTo(disp);
        UpdateStateStartBattleButton();
    }

    public void UpdateView() => heroesButton.UpdateView();

    /// <summary>A deck with a free place cannot fight.</summary>
    void UpdateStateStartBattleButton() => startBattleButton.Interactable = state.Value.SlotsState.IsFull;

    void OpenCastle()
    {
        Feedback.Play(SfxKeys.toCastlePage);
        router.GoTo(RoutKeys.Hub.hubCastlePage, LoadingScreenKeys.loading);
    }

    void OpenSettings()
    {
        var features = VNGC.Features;
        features
            .Need<ScreensFeature>()
            .CoreScreensSystem.OpenSettings(
                new SettingsFragmentOptions
                {
                    ActionButtonLocalisationKey = exitKey,
                    ActionInvocationHandler = () => features.Alerts().AddExitAlert(VNGC.Quit, null),
                }
            );
    }
}
