using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A bar of the cards that a hero has towards his next level.</summary>
public sealed class CardProgress : Component
{
    readonly Panel cardsAmountSlider = null!;

    /// <summary>Lies over the bar once there are enough.</summary>
    readonly Node sliderFull = null!;
    readonly Label cardsAmount = null!;

    /// <param name="hero">Null for one that the player does not own.</param>
    public void Show(HeroSaveData? hero, HeroesManager heroes)
    {
        var needed = 0;
        var isMax = hero != null && !heroes.HasNextLevel(hero, out needed);
        var cards = hero?.CardsCount ?? 0;
        cardsAmountSlider.Share = needed > 0 ? Math.Min(1, (float)cards / needed) : 0;
        sliderFull.Active = isMax || hero != null && cards >= needed;
        if (isMax)
            cardsAmount.Localize("HEROES_MAX");
        else
            cardsAmount.Text = $"{cards}/{needed}";
    }
}
