using R3;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Shop.Keys;

/// <summary>A window that only explains something about keys.</summary>
public abstract class KeysNoteCanvas : WindowCanvas
{
    readonly UIButton continueButton = null!;

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(GoBack).AddTo(disp);
    }
}

/// <summary>Why battles stop giving keys for the day.</summary>
public sealed class KeysAlertCanvas : KeysNoteCanvas
{
    readonly Label reason = null!;

    public override async Task Init()
    {
        await base.Init();
        reason.Localize("KEYS_TODAY_INFO", data: $"{DI.Need<GameState>().ShopState.KeysStorageInfo.MaxKeys}");
    }
}

/// <summary>How the box fills, and how far it is.</summary>
public sealed class KeysBoxInfoCanvas : KeysNoteCanvas
{
    readonly KeysProgress progress = null!;

    public override async Task Init()
    {
        await base.Init();
        var box = new KeysBox();
        progress.Show(box.Count, box.MaxKeys);
    }
}

/// <summary>What keys are for, and how many the day has given.</summary>
public sealed class KeysInfoCanvas : KeysNoteCanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly Label keys = null!;

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        var shop = DI.Need<GameState>().ShopState;
        var today = shop.KeysStorageInfo;
        keys.Text = shop.HasSubscription ? "<size=16>∞" : $"{today.Count.Value}/{today.MaxKeys}";
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), UiConfig.Current.CurrenciesConfig, router);
    }

    public override void OnHide() => topContainer.Disable();
}
