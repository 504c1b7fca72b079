/*
 * Keeps at most one event card in step with the state's events. Started subscribes ShowOffer and
 * also calls it once, for an event that is already on. Errors of the card go to the landing's
 * error view together with a way to retry, unless they are blocked.
 */
using Vendral.Clans.Events;
using Vendral.GameCore;

namespace Vendral.Clans.Landing;

/// <summary>The place of the one card that tells of the clan event which is on.</summary>
public sealed class EventCardsContainer : LandingPiece
{
    /// <summary>Seen while there is no card.</summary>
    readonly Node emptyNote = null!;
    EventsCore? events;
    EventCard? card;
    bool isErrorsBlocked;

    LandingClanPanel Landing => Node.Above<LandingClanPanel>().Needed();

    /// <summary>What goes wrong meanwhile is not told later.</summary>
    public void BlockErrors() => isErrorsBlocked = true;

    /// <summary>
    /// The card is made to check again, instead of being sent the errors that were dropped. Without
    /// a block before it, this does nothing.
    /// </summary>
    public void UnblockErrors()
    {
        if (!isErrorsBlocked)
            return;
        isErrorsBlocked = false;
        card?.ExternalCheck();
    }

    protected override void Started()
    {
        events = Core.State.EventsCore;
        events?.OnEventStateChanged += ShowOffer;
        ShowOffer();
    }

    protected override void Destroyed() => events?.OnEventStateChanged -= ShowOffer;

    void ShowOffer(EventType changed = default)
    {
        var offer = events?.GetEventWithCard();
        // A card that accepts the offer is kept. With no card the result is null, not true, so
        // building goes on.
        if (card?.UpdateCardWithEvent(offer) == true)
            return;
        DestroyCurrentCard();
        if (events?.GetCardTemplateForEvent(offer) is not { } template)
            return;
        var made = Templates.Build<EventCard>(template, Node);
        (card, emptyNote.Active) = (made, false);
        // Listening comes before the first update, so that an error raised in it is heard.
        made.OnError += ShowError;
        made.Inject(FragmentsSystem);
        made.UpdateCardWithEvent(offer);
    }

    void DestroyCurrentCard()
    {
        card?.OnError -= ShowError;
        card?.Node.Destroy();
        (card, emptyNote.Active) = (null, true);
    }

    void ShowError(Block retry)
    {
        if (isErrorsBlocked)
            return;
        Landing.Error.Show(
            VNGC.Localization.Get("CLANS_ERROR_COMMON_DESCRIPTION"),
            () =>
            {
                // Hidden first, since a retry that fails at once shows the error again.
                Landing.Error.Hide();
                retry();
            }
        );
    }
}
