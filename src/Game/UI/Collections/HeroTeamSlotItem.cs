using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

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
    SlotSaveData slot = null!;

    public int SlotId => slot.SlotId;

    /// <summary>Null while it holds no card.</summary>
    public HeroCollectionItem? Item => heroItem.Node.Active ? heroItem : null;
    public Observable<Unit> OnClicked => button.OnClick.Merge(heroItem.Button.OnClick);

    public void Init(CompositeDisposable disp) =>
        unlockButton.OnClick.Subscribe(_ => OnUnlockClicked().Forget()).AddTo(disp);

    public void Show(SlotSaveData slot)
    {
        this.slot = slot;
        var card = heroesManager.Value.CheckOpenHero(slot.Key) ? HeroCard.Find(slot.Key) : null;
        (heroItem.Node.Active, locked.Active) = (card != null, !slot.IsOpened);
        unlockButton.Show(heroesManager.Value.NewSlot(slot)?.Price);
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

    async Task OnUnlockClicked()
    {
        if (await Checkout.Buy(heroesManager.Value.NewSlot(slot), unlockButton.Node))
            Show(slot);
    }
}
