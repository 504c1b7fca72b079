/*
 * Carries running offers from start to end. ActivateOffer records a new activation, while
 * CheckActivation and ProcessEvent first obtain a LifetimeCommand, from the game's manager or from
 * CommandFor, and let CarryOut apply it. The shared state is changed before anyone is told, so
 * subscribers and statistics find it up to date. Subscribers run inside the call, and it returns
 * only after they have finished.
 */
using R3;

namespace Vendral.GameCore.Features.Offers;

/// <summary>Starts offers and ends them, and tells of both inside the call.</summary>
public sealed class OfferLifetimeManager(
    OfferStorageState state,
    IOfferLifetimeManager gameManager,
    ITimeProvider time,
    IAnalyticsProvider analytics
)
{
    readonly Subject<OfferEventArgs> activated = new();
    readonly Subject<OfferEventArgs> purchased = new();
    readonly Subject<OfferEventArgs> expired = new();
    readonly Subject<OfferEventArgs> stopped = new();

    public Observable<OfferEventArgs> OfferActivated => activated;
    public Observable<OfferEventArgs> OfferPurchased => purchased;
    public Observable<OfferEventArgs> OfferExpired => expired;
    public Observable<OfferEventArgs> OfferStopped => stopped;

    /// <summary>
    /// Checks nothing itself; whether the offer may start has to be settled before, as
    /// OfferActivationVerifier does.
    /// </summary>
    public void ActivateOffer(Offer offer, OfferUserType userType)
    {
        // The duration is worked out once, here. For a season that ends at 1000 and lasts 300, a
        // start at 900 gives Math.Min(100, 300) = 100.
        var activation = new OfferActivation
        {
            Id = offer.Id,
            UserType = userType,
            StartTime = time.CurrentTime,
            DurationOn = offer.DurationOn,
            Duration = offer.CalculateOfferDuration(time.ActualTime),
        };
        state.AddActivation(activation);
        activated.OnNext(new(activation, offer));
    }

    /// <param name="offer">Null when the file has it no more, which ends it.</param>
    public void CheckActivation(Offer? offer, OfferActivation activation)
    {
        if (offer == null)
            StopOffer(null, activation);
        else
            CarryOut(gameManager.CheckActivation(offer, activation), offer, activation);
    }

    /// <inheritdoc cref="CheckActivation"/>
    public void ProcessEvent(OfferLifetimeEvent? lifetimeEvent, Offer? offer, OfferActivation activation)
    {
        if (offer == null)
            StopOffer(null, activation);
        else
            CarryOut(CommandFor(lifetimeEvent, offer, activation), offer, activation);
    }

    public void StopOffer(Offer? offer, OfferActivation activation)
    {
        state.StopOffer(activation, time.CurrentTime);
        stopped.OnNext(new(activation, offer));
    }

    /// <summary>
    /// Offline time is a TickLifetimeEvent too and so takes the first arm. An offer expires in the
    /// very second of its end: with EndTime 500, a total of 499 does nothing and 500 ends it. Ticks
    /// never end an activation whose DurationOn is false. Whatever no arm names, null included,
    /// goes to the game.
    /// </summary>
    LifetimeCommand CommandFor(OfferLifetimeEvent? happened, Offer offer, OfferActivation activation) =>
        happened switch
        {
            TickLifetimeEvent tick => activation.DurationOn && tick.TotalTime >= activation.EndTime
                ? new(LifetimeCommandType.Expire)
                : default,
            ViewOfferLifetimeEvent => new(LifetimeCommandType.View, happened.EventData),
            CloseOfferLifetimeEvent => new(LifetimeCommandType.Close, happened.EventData),
            PurchaseLifetimeEvent => new(LifetimeCommandType.Purchase, happened.EventData),
            _ => gameManager.ProcessEvent(happened, offer, activation),
        };

    /// <summary>
    /// The game's commands pass through here as well. None matches no case and changes nothing.
    /// </summary>
    void CarryOut(LifetimeCommand command, Offer offer, OfferActivation activation)
    {
        switch (command.CommandType)
        {
            case LifetimeCommandType.View:
                state.AddView(activation);
                analytics.ReportOfferView(activation, state.EnsureHistoryExistence(activation.Id), command.Data);
                break;
            case LifetimeCommandType.Purchase:
                state.PurchaseOffer(activation, time.CurrentTime);
                // Reported before subscribers hear of it, so nothing they do to the history can
                // alter the counts sent.
                analytics.ReportOfferPurchase(activation, state.EnsureHistoryExistence(activation.Id), command.Data);
                purchased.OnNext(new(activation, offer));
                break;
            case LifetimeCommandType.Expire:
                // Changes the state just as StopOffer does but tells only OfferExpired, so a
                // listener for every ending needs both observables.
                state.StopOffer(activation, time.CurrentTime);
                expired.OnNext(new(activation, offer));
                break;
            // The condition belongs to Close alone: without EndOnClose, closing does nothing,
            // while Stop ends the offer regardless.
            case LifetimeCommandType.Close when offer.EndOnClose:
            case LifetimeCommandType.Stop:
                StopOffer(offer, activation);
                break;
        }
    }
}

/// <param name="Offer">Null for one that the file has no more.</param>
public sealed record OfferEventArgs(OfferActivation Activation, Offer? Offer);

/// <summary>The game's say on running offers.</summary>
public interface IOfferLifetimeManager
{
    /// <summary>Asked at the start and at every refresh.</summary>
    LifetimeCommand CheckActivation(Offer offer, OfferActivation activation);

    /// <summary>Asked for the game's own events.</summary>
    LifetimeCommand ProcessEvent(OfferLifetimeEvent? lifetimeEvent, Offer offer, OfferActivation activation);
}
