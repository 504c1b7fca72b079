/*
 * Tells whether a battle can be paid for, and brings in energy by advertisement, shop purchase or
 * hard currency. Energy already earned is noted in State.OwedEnergy and sent in order by one
 * shared task; an entry leaves the list only when the server has confirmed it. Hard currency needs
 * no such note, because the server gives the energy before the payment is spent. RestoreCountOf
 * sets the amount for each source.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.PVPArena;

// What battles cost where the energy is not infinite, and the three ways to more of it.
public sealed partial class PVPArenaFeature
{
    /// <summary>
    /// The latest sending, running or finished. Callers share a running one, so no entry is sent
    /// twice side by side.
    /// </summary>
    Task<AsyncResult>? sendingEnergy;

    public bool InfiniteEnergy => Configuration.InfiniteEnergy;
    /// <summary>
    /// Without a state the comparison with null is false, so there is no energy until one arrives,
    /// unless it is infinite.
    /// </summary>
    public bool HasEnergy => InfiniteEnergy || EnergyState?.CurrentEnergy > 0;

    public int AdEnergyRestoreCount => AllOr(Configuration.UseAdMaxEnergyRestore, Configuration.AdEnergyRestoreCount);
    public int HardCurrencyEnergyRestoreCount =>
        AllOr(Configuration.UseHardCurrencyMaxEnergyRestore, Configuration.HardCurrencyEnergyRestoreCount);
    public int RealPurchaseEnergyRestoreCount =>
        AllOr(Configuration.UseRealPurchaseMaxEnergyRestore, Configuration.RealPurchaseEnergyRestoreCount);

    /// <summary>Some is paid for and on its way, so no more should be sold.</summary>
    public bool IsEnergyOwed => State.OwedEnergy != null;

    IPVPArenaEnergyRestorer Restorer => Adapter.EnergyRestorer.Needed();

    public int RestoreCountOf(PVPArenaEnergyPurchaseSource source) =>
        source switch
        {
            PVPArenaEnergyPurchaseSource.HardCurrency => HardCurrencyEnergyRestoreCount,
            PVPArenaEnergyPurchaseSource.Ads => AdEnergyRestoreCount,
            PVPArenaEnergyPurchaseSource.RealPurchase => RealPurchaseEnergyRestoreCount,
            _ => 0,
        };

    public Task<AsyncResult<PVPArenaEnergyState>> PurchaseEnergyAsync(
        int energyPoints,
        PVPArenaEnergyPurchaseSource source
    ) => synchronizer.PurchaseEnergy(energyPoints, source);

    /// <summary>Lets the player choose a way.</summary>
    public void RequestEnergyRestoration(Block? onSuccess, FailBlock? onFail) =>
        alerts.AddAlert(new PVPArenaEnergyPurchaseAlert(Adapter.EnergyRestorer, onSuccess, onFail));

    public void ShowEnergyRestoreAds(Block? onSuccess, FailBlock? onFail) =>
        Restorer.ShowAds(
            () =>
            {
                // Noted before it is sent, so a lost connection leaves the entry for later.
                // OweEnergy already starts the sending, and the next call joins it if it still
                // runs.
                OweEnergy(PVPArenaEnergyPurchaseSource.Ads);
                SyncEnergyRestorePurchase().ReportTo(onSuccess, onFail);
            },
            onFail
        );

    /// <summary>
    /// The callback only sends, so the purchase must have been noted through OweEnergy by then.
    /// </summary>
    public void PurchaseEnergyRestoreWithShopItem(Block? onSuccess, FailBlock? onFail) =>
        Restorer.PurchaseShopItem(() => SyncEnergyRestorePurchase().ReportTo(onSuccess, onFail), onFail);

    /// <summary>The crystals are taken only when the server has given the energy.</summary>
    public void PurchaseEnergyRestoreWithCurrency(Block? onSuccess, FailBlock? onFail) =>
        PayCrystals().ReportTo(onSuccess, onFail);

    /// <summary>Notes energy that cannot be taken back. It is sent now and with every new state, until the server confirms it.</summary>
    public void OweEnergy(PVPArenaEnergyPurchaseSource source)
    {
        (State.OwedEnergy ??= []).Add(new($"{Guid.NewGuid():N}", source));
        SendOwedEnergy().Forget();
    }

    /// <summary>Sends what is owed for a player who waits for it.</summary>
    internal async Task<AsyncResult> SyncEnergyRestorePurchase() =>
        (await SendOwedEnergy()).Success ? default : Missed();

    async Task<AsyncResult> PayCrystals()
    {
        var game = defaults.GameAdapter.Needed();
        // Read before buying, since the answer may bring a new state. With 3 left, the price is
        // the one for 3 and the purchase is labelled "2".
        var left = EnergyState.Needed().PurchasesLeft;
        var price = Restorer.GetHardCurrencyPrice(left);
        using var payment = await CrystalPayment.Prepare(game, price, PlaceOfSpendResources.PVPArenaEnergy);
        // Without a reservation the server is not asked, and the caller gets the payment's own
        // result.
        if (!payment.IsReserved)
            return payment.Result;
        if (
            !(
                await defaults.Buy(
                    new(PlaceOfSpendResources.PVPArenaEnergy, price, $"{left - 1}"),
                    async () =>
                        (
                            await PurchaseEnergyAsync(
                                HardCurrencyEnergyRestoreCount,
                                PVPArenaEnergyPurchaseSource.HardCurrency
                            )
                        ).Outcome
                )
            ).Success
        )
            return Missed();
        // Stands before Spend, so CurrencyAmount is read before that call.
        defaults.AnalyticsAdapter.OnBuyPVPEnergy(game.CurrencyAmount);
        payment.Spend(PlaceOfSpendResources.PVPArenaEnergy);
        return default;
    }

    /// <summary>
    /// Warns the player and returns one general failure; the code of the answer that failed is not
    /// passed on.
    /// </summary>
    static AsyncResult Missed()
    {
        VNGC.Features.WarnOfNoConnection();
        return AsyncResult.Failure(-1, null);
    }

    /// <summary>
    /// A finished task is replaced, so after a failure the next call tries again.
    /// </summary>
    Task<AsyncResult> SendOwedEnergy() =>
        sendingEnergy is { IsCompleted: false } ? sendingEnergy : sendingEnergy = SaveAndSendEnergy();

    async Task<AsyncResult> SaveAndSendEnergy()
    {
        var saves = VNGC.Features.Need<SaveFeature>().SaveManager.Needed();
        // The pattern matches neither null nor an empty list, which ends the loop. The first entry
        // is read anew each turn, so one added during an await is sent as well.
        while (State.OwedEnergy is [var owed, ..])
        {
            // Saved first, so that the Id is on record if the game stops during the request; a
            // repeat then carries the same Id.
            await saves.ForceSaveAsync();
            // how much "all of it" is, only a state can tell
            if (EnergyState == null)
                return AsyncResult.Failure(-1, null);
            var answer = await synchronizer.PurchaseEnergy(RestoreCountOf(owed.Source), owed.Source, owed.Id);
            if (!answer.Success)
                return answer.Outcome;
            // New entries are added at the end, so the first is still the confirmed one. Three
            // entries become the last two; a single one becomes null, which is what IsEnergyOwed
            // tests.
            State.OwedEnergy = State.OwedEnergy is [_, _, ..] all ? all[1..] : null;
            saves.ForceSaveAsync().Forget();
        }
        return default;
    }

    /// <summary>
    /// With isAll the count is ignored: a maximum of 5 and a count of 2 give 5. Without a state
    /// that would be 0, hence the check in SaveAndSendEnergy before it asks for the amount.
    /// </summary>
    int AllOr(bool isAll, int count) => isAll ? EnergyState?.MaxEnergy ?? 0 : count;
}
