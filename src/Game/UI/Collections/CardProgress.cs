using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A bar of the cards that have been collected towards the next rank; none for a card that the player lacks.</summary>
public sealed class CardProgress : Component
{
    readonly Panel cardsAmountSlider = null!;

    /// <summary>Lies over the bar once there are enough.</summary>
    readonly Node sliderFull = null!;
    readonly Label cardsAmount = null!;

    public void Show(CardRank? rank)
    {
        Node.Active = rank != null;
        if (rank is not { } known)
            return;
        var (cards, needed) = (known.Cards, known.Needed ?? 0);
        cardsAmountSlider.Share = needed > 0 ? Math.Min(1, (float)cards / needed) : 0;
        sliderFull.Active = known.IsHighest || known.HasCards;
        if (known.IsHighest)
            cardsAmount.Localize("HEROES_MAX");
        else
            cardsAmount.Text = $"{cards}/{needed}";
    }
}
