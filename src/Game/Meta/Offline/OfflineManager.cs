using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Offline;

/// <summary>
/// The takings: once the first act is won, each tick of play time adds a reward, until the last one waits to be taken.
/// Only the number of ticks is saved. Found in the root "core".
/// </summary>
public sealed class OfflineManager : ICountable
{
    /// <summary>Cards are shown as if they came out of such a chest.</summary>
    const int ChestTier = 1;

    readonly OfflineConfig config = DI.Need<OfflineConfig>();
    readonly ITimeManager time = DI.Need<ITimeManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly Subject onCountUpdated = new();
    readonly OfflineState offline;
    readonly StorylineState storyline;

    public OfflineManager(GameState state)
    {
        (offline, storyline) = (state.OfflineState, state.ActivitiesState.Storyline);
        // a newer balance may have fewer
        offline.LastTick = Math.Clamp(offline.LastTick, 0, config.TickAmount);
        offline.TimeStartTick = Deadline.Within(offline.TimeStartTick, time.TotalTime, 0);
        for (var tick = 1; tick <= offline.LastTick; tick++)
            offline.AddRewards(CreateReward(tick));
        UpdateTime();
        time.OnTick.Subscribe(_ => UpdateTime());
        DI.Add(this, "core");
    }

    /// <summary>The rewards have changed.</summary>
    public Observable<Unit> OnCountUpdated => onCountUpdated;
    public IReadOnlyList<BaseReward> Rewards => offline.CurrentRewards;

    /// <summary>There is nothing to take yet.</summary>
    public bool IsFirstTick => offline.LastTick == 0;

    /// <summary>Seconds that have counted since the last take.</summary>
    public long GetTime => Math.Clamp((long)offline.LastTick * config.TickDuration + SinceTick, 0, MaxTime);
    public long MaxTime => (long)config.TickAmount * config.TickDuration;

    /// <summary>Seconds until the next tick.</summary>
    public long GetTimeFirstTick => Math.Max(0, config.TickDuration - SinceTick);

    long SinceTick => time.TotalTime - offline.TimeStartTick;

    public int GetCount() => Rewards.Count;

    /// <summary>Pays all that waits and begins anew. With nothing to pay, the first tick runs on.</summary>
    /// <param name="isAds">Doubles the gold, and only that.</param>
    public IReadOnlyList<GrantedReward> TakeRewards(bool isAds)
    {
        if (IsFirstTick)
            return [];
        var due = Rewards.Select(r => isAds && r is SoftCurrencyReward gold ? Gold(gold.Amount * 2) : r).ToList();
        offline.ResetState(time.TotalTime);
        var granted = granter.Grant(RewardCause.Takings, due).Rewards;
        granter.OpenedChests.AddCards(ChestTier, granted);
        onCountUpdated.OnNext();
        return granted;
    }

    static SoftCurrencyReward Gold(double amount) =>
        new(RewardType.SoftCurrency, amount, TypeOfCrystalsCoefficient.None);

    void UpdateTime()
    {
        var before = offline.LastTick;
        while (storyline.LastPassedLocation >= 0 && offline.LastTick < config.TickAmount && GetTimeFirstTick == 0)
        {
            offline.TimeStartTick += config.TickDuration;
            offline.AddRewards(CreateReward(++offline.LastTick));
        }
        if (offline.LastTick != before)
            onCountUpdated.OnNext();
    }

    BaseReward CreateReward(int tick)
    {
        if (config.CountTickForKey.Contains(tick))
            return new CurrencyReward(CurrencyType.Keys, Count(config.KeyCountRewards), RewardType.Keys);
        if (!config.CountTickForCard.Contains(tick))
            return Gold(Count(config.GoldCountRewards));
        var rarity = RowOf(config.CardsRarityPerLocation, row => row.LocationNumber).Rarity;
        return new RandomCardReward(rarity, Count(config.CardCountRewards));

        int Count(List<OfflineRewardCountData> table) => RowOf(table, row => row.LocationNumber).Count;
    }

    /// <summary>The last row that the player has reached; before all of them the first.</summary>
    T RowOf<T>(List<T> table, Func<T, int> locationOf)
        where T : class => table.FindLast(row => locationOf(row) <= storyline.LastPassedLocation) ?? table[0];
}
