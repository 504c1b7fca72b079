using R3;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Time;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Mine;

/// <summary>The mine, which gives gold while the player does other things, until it is full.</summary>
public interface IMineManager
{
    /// <summary>What lies in it, after every change.</summary>
    Observable<float> OnRewardsUpdate { get; }

    /// <summary>It is full, told again and again.</summary>
    Observable<float> OnMineComplete { get; }
    float SoftCurrent { get; }
    float SoftCurrentMaxCapacity { get; }

    /// <summary>Seconds until it gives <see cref="SoftCurrentTickSize"/>.</summary>
    float SoftCurrentTickTime { get; }
    float SoftCurrentTickSize { get; }

    /// <summary>What comes on top when it is emptied, as a fraction.</summary>
    float Bonus { get; }

    /// <summary>Pays out its whole coins and answers how much gold that was. A part of one stays in it.</summary>
    /// <param name="ads">Twice as much, for an advertisement.</param>
    float TakeReward(bool ads);

    /// <summary>Fills it for the tutorial.</summary>
    void SetTutorialCapacity();
}

public sealed class MineManager : IMineManager
{
    readonly LazyInject<IGBonusUpgradeManager> bonuses = new();
    readonly LazyInject<ClanPerks> perks = new();
    readonly LazyInject<Granter> granter = new();
    readonly TakeCurrencyMineEventModule events = new();
    readonly Subject<float> onRewardsUpdate = new();
    readonly Subject<float> onMineComplete = new();
    readonly MineState mine;
    readonly StorylineState storyline;

    public MineManager(GameState state)
    {
        (mine, storyline) = (state.MineState, state.ActivitiesState.Storyline);
        if (SoftCurrentTickTime > 0)
        {
            DI.Need<ITimeManager>().OnPlayTime.Subscribe(OnPlayTime);
            // what it has dug while the game was closed
            OnPlayTime(0);
        }
        else
            DebugUtils.Error(nameof(MineManager), "mineState.Data.goldTickSizeTime == 0: the mine stands still.");
        DI.Add<IMineManager>(this, "core");
        DebugUtils.Log(nameof(MineManager), "Initialized");
    }

    public Observable<float> OnRewardsUpdate => onRewardsUpdate;
    public Observable<float> OnMineComplete => onMineComplete;
    public float SoftCurrent => MathF.Round(mine.SoftCurrent, 2);
    public float SoftCurrentMaxCapacity => storyline.GetCurrentMineMax();
    public float SoftCurrentTickTime => mine.Data.softTickSizeTime;
    public float SoftCurrentTickSize => mine.Data.softTickSize * storyline.GetLocationRewardFactor();
    public float Bonus =>
        Math.Max(0, bonuses.OrNull?.GetCurrencyUpgradePercent(CurrencyType.Soft) ?? 0)
        + (perks.OrNull?.PercentOf(ClanPerkGain.MineGold) ?? 0);

    public float TakeReward(bool ads)
    {
        var coins = MathF.Floor(SoftCurrent);
        if (coins < 1)
            return 0;
        var taken = MathF.Round(coins * (ads ? 2 : 1) * (1 + Bonus));
        SetCurrent(SoftCurrent - coins);
        granter.Value.Grant(RewardCause.Mine, new CurrencyReward(CurrencyType.Soft, taken));
        events.OnEvent(CurrencyType.Soft, taken);
        return taken;
    }

    public void SetTutorialCapacity() => SetCurrent(SoftCurrentMaxCapacity);

    void OnPlayTime(long seconds)
    {
        mine.AccumulatedTick += seconds;
        if (mine.AccumulatedTick < SoftCurrentTickTime)
            return;
        var gold = MathF.Round(mine.AccumulatedTick) * SoftCurrentTickSize / SoftCurrentTickTime;
        mine.AccumulatedTick = 0;
        SetCurrent(Math.Min(mine.SoftCurrent + gold, SoftCurrentMaxCapacity));
        if (mine.SoftCurrent >= SoftCurrentMaxCapacity)
            onMineComplete.OnNext(SoftCurrentMaxCapacity);
    }

    void SetCurrent(float value)
    {
        mine.SoftCurrent = value;
        onRewardsUpdate.OnNext(SoftCurrent);
    }
}
