using R3;

namespace Vendral.Game.UI.Collections;

/// <summary>The tabs over the deck. They mark one of three; the deck is the same under all.</summary>
public sealed class DeckTabContainer : TabRow<Deck>
{
    public Observable<Deck> OnDeckUpdated => OnChosen;

    protected override Deck First => Deck.One;
}

public sealed class DeckTabButton : TabButton<Deck>;

public enum Deck
{
    One = 1,
    Two = 2,
    Three = 3,
}
