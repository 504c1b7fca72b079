using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop.Keys;

/// <summary>How many keys the day's battles have given, or when they will give more. A patron has no such limit.</summary>
public sealed class KeysStorageContainer : Component, IShopSection
{
    readonly KeysProgress storageContainer = null!;
    readonly Countdown dailyTimer = null!;
    readonly UIButton infoButton = null!;
    int shownCount;

    KeysStorageInfo StorageInfo => field ??= DI.Need<GameState>().ShopState.KeysStorageInfo;

    public void Init(ShopCanvas shop, CompositeDisposable disp)
    {
        DI.Need<ShoppingManager>().IsPatron.Subscribe(isPatron => Node.Active = !isPatron).AddTo(disp);
        infoButton.OnClick.Subscribe(_ => DI.Need<IRouter>().GoTo(RoutKeys.Hub.keysAlert)).AddTo(disp);
        UpdateView();
    }

    protected override void Update()
    {
        if (StorageInfo.Count.Value != shownCount)
            UpdateView();
    }

    void UpdateView()
    {
        shownCount = StorageInfo.Count.Value;
        var isCapped = shownCount >= StorageInfo.MaxKeys;
        (storageContainer.Node.Active, dailyTimer.Node.Active) = (!isCapped, isCapped);
        storageContainer.Show(shownCount, StorageInfo.MaxKeys);
        if (isCapped)
            dailyTimer.Run(() => StorageInfo.DailyTimer);
    }
}
