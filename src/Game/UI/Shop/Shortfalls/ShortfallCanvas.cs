using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop.Shortfalls;

/// <summary>Tells what the player lacks and sells it. The price that he could not pay waits underneath.</summary>
public abstract class ShortfallCanvas : WindowCanvas
{
    const float LeastWidth = 340;
    const float MostWidth = 500;
    const float WidthOfCard = 115;

    readonly ShopCurrencyContainer purse = null!;
    readonly UIButton toStoreButton = null!;
    readonly ShopCardsContainer itemContainer = null!;
    readonly Label title = null!;
    readonly Label descText = null!;
    readonly AddressableSpriteView enoughImage = null!;
    readonly Label enoughText = null!;
    readonly CompositeDisposable cardsDisp = [];

    protected IEnumerable<CurrencyShopCardItem> Cards => itemContainer.Cards.OfType<CurrencyShopCardItem>();

    /// <summary>Only then is it this window that going back closes.</summary>
    protected bool IsOnTop => !router.IsLoadingActive && router.CurrentRout.Value == this;

    public override async Task Init()
    {
        await base.Init();
        purse.Init(UiConfig.Current.CurrenciesConfig, DI.Need<MetaCurrencyManager>());
        toStoreButton.Node.Active = !DI.Need<BattleManager>().IsBattle;
        toStoreButton.OnClick.Subscribe(_ => GiveWayToShop().Forget()).AddTo(disp);
    }

    protected void ShowMissing(CurrencyType currency, double amount)
    {
        var look = RewardLook.Of(currency, amount);
        enoughImage.SetSprite(look.Icon);
        enoughText.Text = look.Amount;
        var words = ShopConfig.Looks.GetCurrencyConfig(currency);
        title.Localize(words?.TitleKey ?? "SHORTFALL_TITLE");
        descText.Localize(words?.DescKey ?? "SHORTFALL_NOT_SOLD", data: look.Name);
    }

    protected void ShowPacks(IReadOnlyList<ShopItem> packs)
    {
        cardsDisp.Clear();
        itemContainer.Init(packs, purse, cardsDisp);
        itemContainer.Node.Parent.Needed().Active = packs.Count > 0;
        window.Node.Size = window.Node.Size with { X = Math.Clamp(packs.Count * WidthOfCard, LeastWidth, MostWidth) };
    }

    protected override void Disabled()
    {
        disp.Clear();
        cardsDisp.Clear();
        purse.Disable();
    }

    /// <summary>The shop needs these windows itself, and none can be open twice.</summary>
    async Task GiveWayToShop()
    {
        while (router.CurrentRout.Value is ShortfallCanvas)
            if (!await router.GoBackAsync())
                return;
        router.OpenShop(ScrollTarget.Resources);
    }
}
