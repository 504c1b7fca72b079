using Vendral.Clans.Kit;

namespace Vendral.Clans.Landing;

/// <summary>The place of the one card that tells of the clan event which is on.</summary>
public sealed class EventCardsContainer : LandingPiece, IEventCardSlot
{
    /// <summary>Seen while there is no card.</summary>
    readonly Node emptyNote = null!;
    IEventCards? events;
    EventCard? card;
    bool isErrorsBlocked;

    LandingClanPanel Landing => Node.Above<LandingClanPanel>().Needed();

    /// <summary>What goes wrong meanwhile is not told later.</summary>
    public void BlockErrors() => isErrorsBlocked = true;

    public void UnblockErrors()
    {
        if (!isErrorsBlocked)
            return;
        isErrorsBlocked = false;
        card?.ExternalCheck();
    }

    public bool IsCurrentCard(EventCard other) => other == card;

    public void DestroyCurrentCard()
    {
        card?.OnError -= ShowError;
        card?.Node.Destroy();
        (card, emptyNote.Active) = (null, true);
    }

    /// <summary>Shows what this source offers from now on.</summary>
    public void Follow(IEventCards? source)
    {
        events?.OnOfferChanged -= ShowOffer;
        events = source;
        events?.OnOfferChanged += ShowOffer;
        ShowOffer();
    }

    protected override void Started() => Follow(Core.State.ClanModules.Find<IEventCards>());

    protected override void Destroyed() => events?.OnOfferChanged -= ShowOffer;

    void ShowOffer()
    {
        var offer = events?.GetEventWithCard();
        if (card?.UpdateCardWithEvent(offer) == true)
            return;
        DestroyCurrentCard();
        if (offer?.CardTemplate is not { } template)
            return;
        var made = Templates.Build<EventCard>(template, Node);
        (card, emptyNote.Active) = (made, false);
        made.OnError += ShowError;
        made.Inject(this, FragmentsSystem);
        made.UpdateCardWithEvent(offer);
    }

    void ShowError(Block retry)
    {
        if (isErrorsBlocked)
            return;
        Landing.ShowErrorNoInternet(() =>
        {
            Landing.Error.Hide();
            retry();
        });
    }
}
