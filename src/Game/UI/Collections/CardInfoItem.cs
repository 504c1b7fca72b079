/*
 * Shows one card's figure, progress and price, and handles its purchase. Init ties it to a key;
 * after that UpdateView reads the card's standing afresh from Collection, whenever Purchases
 * change and after a purchase made here. Such a purchase ends in Grow, which redraws and
 * celebrates before it tells the listeners of OnGrown. Subclasses supply the collection and draw
 * the rank.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>The figure of a card on its own screen, with its cards towards the next rank or the button that buys it.</summary>
public abstract class CardInfoItem : Component
{
    readonly SkeletonView icon = null!;
    readonly CardProgress progress = null!;
    readonly PriceTag buyButton = null!;
    protected readonly Label notEnoughCards = null!;
    readonly Node maxTier = null!;
    readonly Emitter effectUpgrades = null!;
    readonly Subject onGrown = new();

    /// <summary>The card was bought, or rose.</summary>
    public Observable<Unit> OnGrown => onGrown;

    protected string Key { get; private set; } = "";
    protected abstract ICardCollection Collection { get; }

    public virtual void Init(HeroCard card, CompositeDisposable disp)
    {
        Key = card.Key;
        card.Dress(icon);
        icon.Auto = Loop.Real;
        icon.Node.Scale = new(card.Figure.ScaleOnInfoDescription);
        buyButton.OnClick.Subscribe(_ => OnBuyButtonClicked().Forget()).AddTo(disp);
        DI.Need<Purchases>().OnChanged.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
    }

    /// <param name="rank">Null for a card that the player does not own.</param>
    protected abstract void ShowRank(CardRank? rank);

    protected void Grow()
    {
        UpdateView();
        Celebrate();
        onGrown.OnNext();
    }

    protected virtual void Celebrate()
    {
        effectUpgrades.Play();
        icon.Skeleton.Play("skill_1", false);
        Feedback.Play(SfxKeys.levelUp);
    }

    /// <summary>
    /// Returns the figure to its idle loop when an animation played once, such as skill_1, has
    /// reached its length. Looping tracks are left alone.
    /// </summary>
    protected override void Update()
    {
        if (icon.Skeleton.Track is { Loop: false } bow && bow.Time >= bow.Length)
            icon.Skeleton.Play("idle_1", true);
    }

    void UpdateView()
    {
        var rank = Collection.GetRank(Key);
        maxTier.Active = rank is { IsHighest: true };
        var toCome = Collection.GetActToCome(Key);
        // Seen in two cases: the card is still to come with an act, or it is owned, below the
        // highest rank and short of cards. With neither an act nor a rank it stays hidden.
        notEnoughCards.Node.Active = toCome != null || rank is { IsHighest: false, HasCards: false };
        if (toCome is { } act)
            notEnoughCards.Localize("HEROES_FROM_ACT", data: [$"{act}", NameOf(act)]);
        buyButton.Show(Collection.NewCard(Key)?.Price);
        progress.Show(rank);
        ShowRank(rank);
    }

    static string NameOf(int act)
    {
        // Acts count from 1 and the list from 0, so act 3 is Locations[2].
        var place = DI.Need<GameState>().ActivitiesState.Storyline.Locations[act - 1].Data.ViewId;
        return VNGC.Localization.Get(LocationsViewConfig.Get(place).NameKey);
    }

    async Task OnBuyButtonClicked()
    {
        if (await Checkout.Buy(Collection.NewCard(Key), buyButton.Node))
            Grow();
    }
}
