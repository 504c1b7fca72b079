using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A bar of the cards that have been collected towards the next rank.</summary>
public sealed class CardProgress : Component
{
    readonly Panel cardsAmountSlider = null!;

    /// <summary>Lies over the bar once there are enough.</summary>
    readonly Node sliderFull = null!;
    readonly Label cardsAmount = null!;

    /// <param name="rank">Null for a card that the player does not own.</param>
    public void Show(CardRank? rank)
    {
        var (cards, needed) = (rank?.Cards ?? 0, rank?.Needed ?? 0);
        cardsAmountSlider.Share = needed > 0 ? Math.Min(1, (float)cards / needed) : 0;
        sliderFull.Active = rank is { IsHighest: true } or { HasCards: true };
        if (rank is { IsHighest: true })
            cardsAmount.Localize("HEROES_MAX");
        else
            cardsAmount.Text = $"{cards}/{needed}";
    }
}
