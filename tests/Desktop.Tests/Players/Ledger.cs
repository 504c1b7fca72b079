using Vendral.Clans.Battles;
using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.DailyLogin;
using Vendral.GameCore.Features.PVPArena;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Roulette;

namespace Vendral.Desktop.Tests.Players;

/// <summary>
/// Knows what the player owns, frame by frame. Each change must be what its receipts and the battle's own count say
/// together. After a restart he owns what he did before, but for the last second of a killed game.
/// </summary>
sealed class Ledger
{
    /// <summary>For what a kill may take back: earnings of battles are saved within a second, and writing takes a moment.</summary>
    const int FramesToSave = 90;

    const int SecondsToSaveSpeed = 90;

    const string Waves = "won waves";

    /// <summary>The rewards that can be taken once, and leave a mark.</summary>
    static readonly RewardCause[] marked =
    [
        RewardCause.Arena,
        RewardCause.Chest,
        RewardCause.Mine,
        RewardCause.Takings,
        RewardCause.Quest,
        RewardCause.Shop,
        RewardCause.Pass,
        RewardCause.Calendar,
        RewardCause.Carousel,
        RewardCause.Programme,
        RewardCause.ClanEvent,
    ];

    readonly List<string> faults = [];

    /// <summary>All that he ever owned since the program started, with the frame since which he did.</summary>
    readonly List<(long Frame, Dictionary<string, double> Goods)> pages = [];

    readonly List<Receipt> receipts = [];
    readonly Dictionary<CurrencyType, double> counted = [];
    readonly Dictionary<RewardCause, double> marks = [];
    BattleResultInfo? battle;
    bool isWinCounted;
    GameState? state;
    long lastFrame;

    public IReadOnlyList<string> Faults => faults;

    /// <summary>In the last frame he got something for which no money was paid.</summary>
    public bool HasJustPaid { get; private set; }

    /// <summary>The last restart took something back.</summary>
    public bool HasLost { get; private set; }

    Dictionary<string, double> Known => pages[^1].Goods;

    /// <summary>For each start of the program, as soon as the player's state is read.</summary>
    public void Open(GameState state)
    {
        (this.state, battle) = (state, null);
        receipts.Clear();
        var loaded = Count();
        if (pages.Count > 0)
            CompareWithLastStart(loaded);
        pages.Clear();
        pages.Add((Loop.Count, loaded));
        foreach (var cause in marked)
            marks[cause] = MarkOf(cause);
        Log.Written += line =>
        {
            if (line.Source is Receipt receipt)
                receipts.Add(receipt);
        };
        Loop.At(FrameStep.Remove, Check);
        Loop.Quitting += Check;
    }

    void CompareWithLastStart(Dictionary<string, double> loaded)
    {
        var page = pages.FindLastIndex(page => Differences(page.Goods, loaded).All(IsSpeedUsedUp));
        HasLost = page != pages.Count - 1;
        if (page < 0)
            faults.Add($"After a restart he owns what he never did: {Tell(Differences(Known, loaded))}");
        else if (HasLost && lastFrame - pages[page + 1].Frame > FramesToSave)
            faults.Add(
                $"A restart took back {lastFrame - pages[page + 1].Frame} frames: {Tell(Differences(Known, loaded))}"
            );
    }

    /// <summary>How far bought speed has run down is saved only now and then.</summary>
    static bool IsSpeedUsedUp(KeyValuePair<string, double> change) =>
        change.Key == Receipt.Speed && Math.Abs(change.Value) < SecondsToSaveSpeed;

    void Check()
    {
        lastFrame = Loop.Count;
        var now = Count();
        var (changes, due) = (Differences(Known, now), Due());
        // bought speed runs out by itself
        if (due.GetValueOrDefault(Receipt.Speed) - changes.GetValueOrDefault(Receipt.Speed) is > 0 and < 1)
            changes[Receipt.Speed] = due.GetValueOrDefault(Receipt.Speed);
        if (changes.GetValueOrDefault(Waves) == 1 && IsWinDue())
            due[Waves] = 1;
        var wrong = changes
            .Keys.Union(due.Keys)
            .Where(goods => !AreEqual(changes.GetValueOrDefault(goods), due.GetValueOrDefault(goods)))
            .ToList();
        if (wrong.Count > 0 && !receipts.Exists(receipt => receipt.IsUnlimited))
            faults.Add(
                $"Frame {Loop.Count}: changed by {Tell(wrong, changes)} in place of {Tell(wrong, due)}"
                    + $" ({string.Join("; ", receipts.Select(receipt => $"{receipt.Cause}: {receipt}"))})"
            );
        CheckMarks();
        HasJustPaid = receipts.Exists(receipt => RewardOf(receipt) != null);
        receipts.Clear();
        if (changes.Count > 0)
            pages.Add((Loop.Count, now));
    }

    /// <summary>A reward that is not marked as taken in its frame could be taken again, at the latest after a kill.</summary>
    void CheckMarks()
    {
        // what is paid for may be bought again
        var isPaidFor = receipts.Exists(receipt => RewardOf(receipt) == null);
        foreach (var cause in marked)
        {
            var before = marks[cause];
            marks[cause] = MarkOf(cause);
            if (
                marks[cause] == before
                && receipts.Exists(receipt => RewardOf(receipt) == cause)
                && !(cause == RewardCause.Shop && isPaidFor)
            )
                faults.Add($"Frame {Loop.Count}: a reward for {cause} is not marked as taken.");
        }
    }

    /// <summary>Null for what is no reward, such as a payment.</summary>
    static RewardCause? RewardOf(Receipt receipt) =>
        Enum.TryParse<RewardCause>(receipt.Cause, out var cause) ? cause : null;

    /// <summary>Any number that is another one after a reward of this kind.</summary>
    double MarkOf(RewardCause cause)
    {
        var (owned, chests) = (state.Needed(), state.Needed().ChestsState);
        return cause switch
        {
            RewardCause.Chest => chests.Chests.Count
                + (double)chests.FreeChestReceivedTime
                + chests.Progress.WinCount.Value,
            RewardCause.Mine => owned.MineState.SoftCurrent,
            RewardCause.Takings => owned.OfflineState.LastTick,
            RewardCause.Quest => owned
                .QuestsState.AllQuests()
                .Sum(quest =>
                    quest.Task.Level * 2 + (quest.IsAvailableTakeRewards ? 1 : 0) + (quest.IsAllTaken ? 99 : 0)
                ),
            RewardCause.Shop => owned.ShopState.FreeInfo.ActiveRewards.Values.Sum(gift =>
                gift.IsTakeReward ? gift.EndTime : 0
            ),
            _ => MarkOfFeature(cause),
        };
    }

    static double MarkOfFeature(RewardCause cause)
    {
        var features = VNGC.Features;
        return cause switch
        {
            RewardCause.Arena => features.PVPArena()?.SeasonState is { } season
                ? season.PendingLeagueRewards.Count + season.VictoryCount * 100d
                : 0,
            RewardCause.Pass => (features.BattlePass()?.BattlePassInstances.Values ?? []).Sum(CountTaken),
            RewardCause.Calendar => features.DailyLogin() is { } calendar ? calendar.TakedRewards.Count : 0,
            RewardCause.Carousel => features.Roulette() is { } wheel
                ? wheel.GetSpinCount() + 1000d * wheel.Config.ProgressChestConfigs.Count(c => wheel.IsTakenChest(c.Id))
                : 0,
            RewardCause.Programme => (features.Quests()?.QuestsBlocks ?? []).Sum(block =>
                // of a chain the next one takes its place
                block.ActiveQuests.Sum(quest =>
                    (quest.Id.GetHashCode() & 0xffff) * (quest.QuestRewardStatus.RewardTaken() ? 2d : 1)
                )
                + (block.QuestBlockChest is { } chest ? 100 * chest.StoredKeysCount + (chest.RewardTaken ? 50 : 0) : 0)
            ),
            _ => MarkOfClan(),
        };

        static double CountTaken(IBattlePassInstance pass) =>
            Enumerable
                .Range(1, pass.StageCount)
                .Sum(level =>
                    (pass.CheckRewardTaken(new(false, level)) ? 1 : 0)
                    + (pass.CheckRewardTaken(new(true, level)) ? 1 : 0)
                );
    }

    /// <summary>A prize of a battle is there until it is taken; the chest of the other event is claimed by a note.</summary>
    static double MarkOfClan()
    {
        var clan = ClanCore.Current.State;
        var battle = clan.EventsCore?.Get<BattleEvent>();
        return clan.Claims.Open("versus").Count * 100
            + (battle?.ClanPrize == null ? 0 : 1)
            + (battle?.OwnPrize == null ? 0 : 2);
    }

    /// <summary>One battle leads one wave on, and pays one key unless the day's keys are all won.</summary>
    bool IsWinDue()
    {
        var isFirst = !isWinCounted;
        isWinCounted = true;
        var keys = state.Needed().ShopState.KeysStorageInfo;
        return isFirst
            && state.BattleState.BattleInfo?.BattleResult.Value == BattleResult.Win
            && (counted.GetValueOrDefault(CurrencyType.Keys) == 1 || keys.Count.Value >= keys.MaxKeys);
    }

    /// <summary>What the causes of this frame name.</summary>
    Dictionary<string, double> Due()
    {
        var due = new Dictionary<string, double>();
        foreach (var (goods, amount) in receipts.SelectMany(receipt => receipt.Items))
            due[goods] = due.GetValueOrDefault(goods) + amount;
        if (state.Needed().BattleState.BattleInfo?.RewardInfo is not { } earnings)
            return due;
        if (battle != earnings)
        {
            counted.Clear();
            isWinCounted = false;
        }
        battle = earnings;
        foreach (var (type, amount) in earnings.Currencies)
            if (type != CurrencyType.Battle && amount.Value != counted.GetValueOrDefault(type))
            {
                var goods = Receipt.Money(type);
                due[goods] = due.GetValueOrDefault(goods) + amount.Value - counted.GetValueOrDefault(type);
                counted[type] = amount.Value;
            }
        return due;
    }

    Dictionary<string, double> Count()
    {
        var goods = new Dictionary<string, double>();
        foreach (var (type, amount) in state.Needed().CurrenciesState.Currencies)
            goods[Receipt.Money(type)] = amount.Value;
        foreach (var hero in state.HeroesState.HeroesOpen)
            (goods[Receipt.Cards(hero.Key)], goods[Receipt.Level(hero.Key)]) = (hero.CardsCount, hero.Level - 1);
        foreach (var tower in state.BuildingsState.BuildingsOpen)
            goods[Receipt.Cards(tower.Key)] = goods.GetValueOrDefault(Receipt.Cards(tower.Key)) + tower.CardsCount;
        goods[Receipt.Chests] = state.ChestsState.Chests.Count;
        goods[Waves] = state.ActivitiesState.Storyline.GetPassedLevelsCount();
        goods[Receipt.Speed] = state.MetaState.BattleSpeedInfo.Timer;
        return goods;
    }

    static Dictionary<string, double> Differences(Dictionary<string, double> before, Dictionary<string, double> after)
    {
        var changes = new Dictionary<string, double>();
        foreach (var (goods, amount) in after)
            if (!AreEqual(amount, before.GetValueOrDefault(goods)))
                changes[goods] = amount - before.GetValueOrDefault(goods);
        foreach (var (goods, amount) in before)
            if (amount != 0 && !after.ContainsKey(goods))
                changes[goods] = -amount;
        return changes;
    }

    static bool AreEqual(double one, double other) =>
        Math.Abs(one - other) <= 1e-6 * Math.Max(1, Math.Max(Math.Abs(one), Math.Abs(other)));

    static string Tell(Dictionary<string, double> changes) => Tell(changes.Keys, changes);

    static string Tell(IEnumerable<string> goods, Dictionary<string, double> changes) =>
        string.Join(", ", goods.Select(name => $"{name} {changes.GetValueOrDefault(name):+0.###;-0.###;0}"));
}
