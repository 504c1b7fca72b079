/*
 * Joins the framework's roulette to the game's wallet, rewards and saved state. The constructor
 * hands this object to the feature as its adapter, and through it the feature reads balances,
 * takes tickets and grants rewards. LiveEvents calls CheckSeasons whenever the main menu shows,
 * which starts the season when none runs or its time is up. Where the feature is absent, the count
 * is 0 and no season starts.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Roulette;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Seasonal;

/// <summary>The game's side of the roulette: one season that begins again whenever it is over.</summary>
public sealed class Carousel : IRouletteAdapter, ICountable
{
    public const string Season = "carousel";
    const int CardsChestTier = 2;

    readonly RouletteFeature? feature = VNGC.Features.Roulette();
    readonly MetaCurrencyManager wallet = DI.Need<MetaCurrencyManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly LiveState state;

    public Carousel(LiveState state)
    {
        this.state = state;
        // Comes last, so that the feature gets an adapter whose state is already set.
        feature?.Initialize(this);
    }

    public bool IsActive => feature?.IsActive == true;

    /// <summary>The spins that cost no crystals, and the chests that wait.</summary>
    public int GetCount()
    {
        if (feature is not { IsActive: true, CurrentElementConfig: { } season })
            return 0;
        // Only whole spins count: 25 tickets at a price of 10 give 2. The lower bound of 1 keeps a
        // price of 0 from dividing by zero.
        var forTickets = (int)(GetTickets().Value / Math.Max(1, season.TicketRollPrice));
        // A bought spin and a due tutorial together still count as one.
        var paid = feature.CheckBoughtSpin() || feature.IsTutorialDue ? 1 : 0;
        return forTickets + paid + (feature.IsDefaultSeason ? 0 : feature.ReadyChests.Count);
    }

    /// <summary>What the player has earned or paid for outlasts the season.</summary>
    public void CheckSeasons()
    {
        // The && binds first: a season that is not active passes at once, an active one only when
        // no seconds are left. Open panels or a locked attraction put the start off until a later
        // call.
        if (
            feature == null
            || IsActive && feature.SecondsToEnd > 0
            || LiveEvents.IsLooking
            || !DI.Need<ICommonConditionManager>().IsOpen(Attraction.Carousel)
        )
            return;
        // The order matters: chests are paid out and the bought spin is noted while the old season
        // is still there, and the spin is given back with its source only after the new one is
        // triggered.
        feature.TakeChestsRewards();
        var (hasSpin, source) = (feature.CheckBoughtSpin(), feature.SpinSource);
        feature.TriggerRoulette(Season, -1);
        if (hasSpin)
            feature.BoughtSpin(source);
        if (IsActive)
            state.ForceSave();
    }

    public bool Knows(RouletteReward reward) => granter.Knows(reward.AdditionalInfo);

    public bool CanTakeMainReward(RouletteReward reward) => granter.CanGrant(reward.AdditionalInfo);

    /// <summary>
    /// Grant runs first, as an argument, and what it really gave is then added to the opened chests
    /// as cards.
    /// </summary>
    public void TakeReward(RouletteReward reward, int spinCount, RouletteRewardSource source) =>
        granter.OpenedChests.AddCards(
            CardsChestTier,
            granter.Grant(RewardCause.Carousel, reward.AdditionalInfo).Rewards
        );

    /// <summary>
    /// The same currency that TakeTickets charges, so the count and the payment agree.
    /// </summary>
    public PDouble GetTickets() => wallet.GetCurrency(CurrencyType.Soft2);

    public PDouble GetHardCurrency() => wallet.GetCurrency(CurrencyType.Hard);

    /// <summary>
    /// True only when the purchase went through. On a refusal the player hears a sound and, if
    /// notifications are switched on, sees a warning.
    /// </summary>
    public bool TakeTickets(int amount)
    {
        // the feature notes the spin itself, in this frame
        if (
            DI.Need<Purchases>()
                .TryBuy(new(new(CurrencyType.Soft2, amount), $"{PlaceOfSpendResources.Roulette}", () => { }))
        )
            return true;
        Feedback.Play(SfxKeys.refused);
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("ROULETTE_NO_TICKETS"));
        return false;
    }

    public void ShowStore() => DI.Need<IRouter>().OpenShop(ScrollTarget.Resources);

    public bool ShownTutorial() => state.RouletteTutorial;

    public void SetShownTutorial() => state.RouletteTutorial = true;

    public IDisposable KeepRewardsSecret() => granter.OpenedChests.Hold();

    public void PlayClack() => Feedback.Play(SfxKeys.tap);
}
