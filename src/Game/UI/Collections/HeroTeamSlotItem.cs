using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>One place of the deck: with a card, free, or closed until it is bought.</summary>
public sealed class HeroTeamSlotItem : Component
{
    /// <summary>The place itself, where no card lies on it.</summary>
    readonly UIButton button = null!;
    readonly HeroCollectionItem heroItem = null!;
    readonly Node locked = null!;
    readonly PriceTag unlockButton = null!;
    readonly ShakeAnimation shakeAnimation = null!;

    readonly LazyInject<HeroesManager> heroesManager = new();
    readonly LazyInject<MetaCurrencyManager> currencyManager = new();
    SlotSaveData slot = null!;

    public int SlotId => slot.SlotId;

    /// <summary>Null while it holds no card.</summary>
    public HeroCollectionItem? Item => heroItem.Node.Active ? heroItem : null;
    public Observable<Unit> OnClicked => button.OnClick.Merge(heroItem.Button.OnClick);

    Price OpenPrice => new(CurrencyType.Hard, heroesManager.Value.GetOpenSlotPrice(SlotId));

    public void Init(IRouter router, CompositeDisposable disp) =>
        unlockButton.OnClick.Subscribe(_ => OnUnlockClicked(router)).AddTo(disp);

    public void Show(SlotSaveData slot)
    {
        this.slot = slot;
        var card = heroesManager.Value.CheckOpenHero(slot.Key) ? HeroCard.Find(slot.Key) : null;
        (heroItem.Node.Active, locked.Active) = (card != null, !slot.IsOpened);
        unlockButton.Show(slot.IsOpened ? null : OpenPrice);
        if (card != null)
            heroItem.Init(card, isSlot: true);
    }

    /// <summary>A closed place keeps still.</summary>
    public void Shake(bool isOn)
    {
        if (isOn && !locked.Active)
            shakeAnimation.AnimateAnticipation();
        else
            shakeAnimation.ResetAll();
    }

    void OnUnlockClicked(IRouter router)
    {
        if (!currencyManager.Value.Buy(OpenPrice, AnalyticsKeys.SpendHard.OpenHeroSlot))
        {
            router.OfferCurrency(OpenPrice, unlockButton.Node);
            return;
        }
        heroesManager.Value.SlotState.OpenSlot(SlotId);
        Show(slot);
    }
}
