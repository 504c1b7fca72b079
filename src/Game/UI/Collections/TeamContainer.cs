using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>The deck. While a card is chosen its places shake, and the next one that is tapped takes the card.</summary>
public sealed class TeamContainer : Component
{
    readonly HeroTeamSlotItem[] slots = [];
    readonly TeamSelectPanel selectPanel = null!;

    /// <summary>The number of the deck: a new one looks like the first.</summary>
    readonly Label title = null!;

    /// <summary>Tells what to do with the chosen card.</summary>
    readonly Node chooseHint = null!;

    readonly LazyInject<HeroesManager> heroesManager = new();
    readonly Subject onItemSelected = new();
    string? selectedId;

    /// <summary>The panel opened over one of its cards.</summary>
    public Observable<Unit> OnItemSelected => onItemSelected;

    /// <summary>One of its cards was tapped, or another one waits for a place.</summary>
    public bool HasChoice => selectPanel.Key != null || selectedId != null;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        selectPanel.Init(router, disp);
        selectPanel.OnClicked.Subscribe(_ => DeselectItem()).AddTo(disp);
        foreach (var slot in slots)
        {
            slot.Init(disp);
            slot.OnClicked.Subscribe(_ => OnItemClicked(slot)).AddTo(disp);
        }
    }

    public void UpdateView()
    {
        DeselectItem();
        StopShakeAnimation();
        var deck = heroesManager.Value.SlotState;
        title.Localize("HEROES_DECK", data: $"{deck.Deck:D}");
        foreach (var (view, slot) in slots.Zip(deck.HeroesSlots))
            view.Show(slot);
    }

    public void DeselectItem() => selectPanel.Hide();

    public void StartShakeAnimation(string id)
    {
        DeselectItem();
        Choose(id);
    }

    public void StopShakeAnimation() => Choose(null);

    /// <summary>The chosen card was dragged to this place of the screen.</summary>
    public void Drop(Vector2 place)
    {
        if (selectedId is { } chosen && Array.Find(slots, slot => slot.Node.WorldRect.Contains(place)) is { } slot)
            Place(chosen, slot);
        else
            StopShakeAnimation();
    }

    void Choose(string? id)
    {
        selectedId = id;
        chooseHint.Active = id != null;
        foreach (var slot in slots)
            slot.Shake(id != null);
    }

    void OnItemClicked(HeroTeamSlotItem slot)
    {
        if (selectedId is { } chosen)
            Place(chosen, slot);
        else if (slot.Item is { } item)
        {
            selectPanel.Show(item.Card, item.Node);
            onItemSelected.OnNext();
        }
    }

    void Place(string id, HeroTeamSlotItem slot)
    {
        heroesManager.Value.AddUnitInSlot(id, slot.SlotId);
        StopShakeAnimation();
        if (slot.Item?.Key != id)
            return;
        Feedback.Play(SfxKeys.cardPlaced);
        Feedback.Bounce(slot.Item.Node);
    }
}
