using System.Diagnostics.CodeAnalysis;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Chests;

/// <summary>
/// Gives chests, lets them open and pays out what is in them. A won chest waits in one of few places; all others are
/// opened as soon as they are made. Found in the root "core".
/// </summary>
public sealed class ChestsManager
{
    const int FirstChestTime = 5;

    /// <summary>Nobody is called back for a chest that opens earlier.</summary>
    const int WorthNotifying = 600;

    readonly ITimeManager time = DI.Need<ITimeManager>();
    readonly ChestsConfig config = DI.Need<ChestsConfig>();
    readonly HeroesManager collection = DI.Need<HeroesManager>();
    readonly LazyInject<RewardsManager> rewards = new();
    readonly Subject<Unit> chestsUpdated = new();
    readonly GameState gameState;
    long lastTick;

    public ChestsManager(GameState state)
    {
        gameState = state;
        foreach (var chest in State.Chests.Where(chest => chest.Status == ChestStatus.Opening))
            chest.StartOpenTime = Deadline.Within(chest.StartOpenTime.Value, time.TotalTime, 0);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(ChestsManager), "Initialized");
    }

    public ChestsState State => gameState.ChestsState;

    /// <summary>A chest opens or was emptied.</summary>
    public Observable<Unit> ChestsUpdated => chestsUpdated;

    /// <summary>The fixed first chests are behind the player.</summary>
    public bool CompletedTutorialChests => State.TutorialChestIndex >= config.TutorialChests.Length;

    public int CountPlaces => config.ChestsCount;

    /// <summary>Else a won chest is lost.</summary>
    public bool HasFreePlace => State.Chests.Count < CountPlaces;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (time.TotalTime == lastTick)
            return;
        lastTick = time.TotalTime;
        foreach (var chest in State.Chests)
            if (chest.Status == ChestStatus.Opening && GetRemainingTime(chest) < 1)
                SetChestStatus(chest, ChestStatus.Opened);
    }

    /// <summary>Puts a chest into a free place. False when there is none: then the chest is lost.</summary>
    /// <param name="tier">0 for the next of the fixed first chests.</param>
    public bool AddChest(int tier, ChestStatus status)
    {
        if (!HasFreePlace)
            return false;
        State.Chests.Add(CreateChest(tier, status, tier == 0 ? State.TutorialChestIndex : 0));
        return true;
    }

    /// <summary>Makes a chest that has no place; <see cref="OpenChests"/> takes it from here.</summary>
    public ChestSaveData CreateChest(int tier, ChestStatus status, int tutorTier)
    {
        var isFixed = tier == 0;
        var chest = new ChestSaveData(tier, status, isFixed && !State.IsNotFirstChest, tutorTier);
        State.ChestReceivedCount++;
        // a gift in between costs the player neither a fixed chest nor the quick lock of the first
        if (isFixed)
        {
            State.IsNotFirstChest = true;
            State.TutorialChestIndex++;
        }
        return chest;
    }

    /// <summary>Empties chests for the <see cref="Granter"/>, and answers what was in them.</summary>
    public Queue<ChestTakeResult> OpenChests(params IEnumerable<ChestSaveData> chests)
    {
        var results = new Queue<ChestTakeResult>();
        foreach (var chest in chests.ToList())
        {
            var taken = new OrderedDictionary<BaseReward, IBaseTakeResult?>();
            var data = config.GetChestData(chest.Tier, chest.TutorialTier);
            foreach (var reward in data.Rewards.Concat(GenerateCardRewards(chest.Tier, chest.TutorialTier)))
                if (reward != null)
                    taken[reward] = rewards.Value.TakeReward(reward);
            State.Chests.Remove(chest);
            chestsUpdated.OnNext(Unit.Default);
            results.Enqueue(new(chest.Tier, taken));
            OfferEvents.Raise(new ChestOpenTriggerEvent());
        }
        return results;
    }

    /// <summary>Draws the cards of one chest.</summary>
    public List<BaseReward?> GenerateCardRewards(int tier, int tutorialTier)
    {
        var chest = config.GetChestData(tier, tutorialTier);
        var heroes = gameState.HeroesState.HeroesAvailable;
        // a unit may be hero and tower
        var cards = heroes.Concat(gameState.BuildingsState.BuildingsAvailable).DistinctBy(c => c.Key);
        return
        [
            .. new CardDraw(chest, cards, collection.Draw)
                .Draw()
                .Select(c =>
                    heroes.Contains(c.Card)
                        ? (BaseReward)new HeroReward(c.Card.Key, c.Amount)
                        : new BuildingReward(c.Card.Key, c.Amount)
                ),
            .. chest.DefaultCards,
        ];
    }

    /// <summary>Seconds until it is open, or would be if it began now.</summary>
    public long GetRemainingTime(ChestSaveData chest)
    {
        var duration = chest.IsFirstChest
            ? FirstChestTime
            : config.GetChestData(chest.Tier, chest.TutorialTier).TimeToOpen;
        return chest.Status switch
        {
            ChestStatus.Opening => duration - (time.TotalTime - chest.StartOpenTime),
            ChestStatus.Opened => 0,
            _ => duration,
        };
    }

    public void SetChestStatus(ChestSaveData chest, ChestStatus status)
    {
        if (status == ChestStatus.Opening)
            chest.StartOpenTime = time.TotalTime;
        chest.Status = status;
        chestsUpdated.OnNext(Unit.Default);
    }

    /// <summary>Whole crystals to open it now.</summary>
    public double CalculateUnlockPrice(ChestSaveData chest) =>
        // as decimals, or 300 seconds at 0.01 would be a hair above 3
        (double)Math.Ceiling((decimal)config.UnlockPricePerSecond * Math.Max(0, GetRemainingTime(chest)));

    /// <summary>The rest of a chest's countdown, for what it costs now.</summary>
    public Purchase Unlocking(ChestSaveData chest) =>
        new(
            new(CurrencyType.Hard, CalculateUnlockPrice(chest)),
            AnalyticsKeys.SpendHard.UnlockChest,
            () => SetChestStatus(chest, ChestStatus.Opened)
        )
        {
            IsOffered = () => chest.Status != ChestStatus.Opened,
        };

    /// <summary>The tier of the chest for a won battle. Below 1 there is none.</summary>
    public int GetWinChestTier()
    {
        // the queue may have become shorter since the save
        var index = State.Progress.Index % config.ChestsQueue.Length;
        State.Progress.Index = (index + 1) % config.ChestsQueue.Length;
        return config.ChestsQueue[index];
    }

    public void IncrementWinCount() => State.Progress.WinCount++;

    /// <summary>One is there every few hours.</summary>
    public bool TryGetFreeChest([NotNullWhen(true)] out ChestSaveData? chest)
    {
        chest = null;
        if (GetFreeChestRemainingTime() >= 0)
            return false;
        State.FreeChestReceivedTime = time.TotalTime;
        chest = CreateChest(ChestsConfig.FreeTier, ChestStatus.Opened, 0);
        return true;
    }

    /// <summary>Seconds; 0 or less once it is there.</summary>
    public long GetFreeChestRemainingTime() => State.FreeChestReceivedTime + config.FreeChestInterval - time.TotalTime;

    /// <summary>Some wins earn one, a few times a day.</summary>
    public bool IsExtraWinChestDue => HasExtraWinChests && State.Progress.WinCount >= config.WinChestInterval;

    /// <summary>The day still has some, or a new one has begun.</summary>
    public bool HasExtraWinChests =>
        (GetExtraWinChestTime() < 0 ? 0 : State.WinExtraChestReceivedCount) < config.WinChestMaxInDay;

    public bool TryGetExtraWinChest([NotNullWhen(true)] out ChestSaveData? chest)
    {
        chest = null;
        if (GetExtraWinChestTime() < 0)
            State.WinExtraChestReceivedCount = 0;
        if (!IsExtraWinChestDue)
            return false;
        State.Progress.WinCount = 0;
        if (State.WinExtraChestReceivedCount++ == 0)
            State.WinExtraChestReceivedTime = time.TotalTime;
        chest = CreateChest(ChestsConfig.ExtraWinTier, ChestStatus.Opened, 0);
        return true;
    }

    /// <summary>Seconds that are left of the day in which extra chests are counted.</summary>
    public long GetExtraWinChestTime() => State.WinExtraChestReceivedTime + DateUtils.SecondsInDay - time.TotalTime;

    /// <summary>Seconds until the next chest opens that is worth coming back for.</summary>
    public bool TryGetMinRemainingTime(out long time)
    {
        time = State
            .Chests.Where(c => c.Status == ChestStatus.Opening)
            .Select(GetRemainingTime)
            .Where(t => t >= WorthNotifying)
            .DefaultIfEmpty(long.MaxValue)
            .Min();
        return time < long.MaxValue;
    }
}
