using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Collections;

namespace Vendral.Game.UI.Battle;

/// <summary>A card of the battle: it shows how far mana has come towards its price, and whether it is chosen.</summary>
public sealed class CardFace : CardView
{
    readonly Node glow = null!;
    readonly Node padlock = null!;

    /// <summary>They share a card that cannot be paid, as mana is there and missing.</summary>
    readonly Panel manaFill = null!;
    readonly Panel veil = null!;

    /// <summary>Of the price, while it cannot be paid.</summary>
    readonly Colour shortColour;
    int price;

    public bool IsChosen
    {
        get => glow.Active;
        set => glow.Active = value;
    }

    public bool IsLocked
    {
        get => padlock.Active;
        set => padlock.Active = value;
    }

    public void Show(UnitInfo unit)
    {
        IsLocked = false;
        var card = HeroCard.Find(unit.Id).Needed();
        Show(card);
        figure.Node.Scale *= card.Figure.ScaleOnCardsInBattle;
        price = card.Blueprint.Price;
    }

    public void ShowMana(float mana)
    {
        var isShort = mana < price;
        (manaFill.Share, veil.Share) = isShort ? (mana / price, 1 - mana / price) : (0, 0);
        figure.Grey = isShort || IsLocked;
        manaCost.Colour = isShort ? shortColour : Colour.White;
    }
}
