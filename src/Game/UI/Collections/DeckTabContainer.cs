using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections;

/// <summary>The tabs over the deck: the marked one is shown, and goes into battles.</summary>
public sealed class DeckTabContainer : TabRow<Deck>
{
    public Observable<Deck> OnDeckUpdated => OnChosen;

    protected override Deck First => DI.Need<HeroesManager>().SlotState.Deck;
}

public sealed class DeckTabButton : TabButton<Deck>;
