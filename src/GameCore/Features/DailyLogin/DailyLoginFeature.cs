using System.Text.Json.Nodes;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using static Vendral.GameCore.Features.DailyLogin.DailyLoginState;

namespace Vendral.GameCore.Features.DailyLogin;

/// <summary>A calendar with a reward for each day of play time. The game starts it and pays.</summary>
public sealed class DailyLoginFeature : SaveableFeature<DailyLoginState>
{
    const long DayLength = DateUtils.SecondsInDay;

    readonly DailyLoginFeatureConfig featureConfig;
    ChronometerFeature chronometer = null!;
    CoreDefaultsFeature core = null!;

    public DailyLoginFeature(DailyLoginFeatureConfig featureConfig)
        : base(FeatureDependencyType.DailyLogin, "daily_login", "DailyLogin Feature")
    {
        this.featureConfig = featureConfig;
        State = WithoutCalendar();
    }

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Chronometer,
        ];

    public DailyLoginConfig Config { get; private set; } = new();

    /// <summary>Null before the first calendar, and for one that has left the parameters.</summary>
    public DailyLoginElementConfig? CurrentElementConfig => Find(State.Id);

    public IReadOnlyList<TakenDay> TakedRewards => State.TakedRewards;
    public bool WasEverStarted => State.Id != None;

    /// <summary>The number of this day of play time, whatever calendar runs.</summary>
    public int Today => (int)(chronometer.TotalTime / DayLength);

    /// <summary>From 1; it goes on growing after the last day.</summary>
    public int CurrentDay =>
        State.SubstractedSeconds > 0 ? (int)(ShiftedTime / DayLength) + 1 - State.StartDay
        : State.OverrideCurrentDay != None ? State.OverrideCurrentDay
        : Today - State.StartDay + 1;

    public long SecondsToNextDay => DayLength - ShiftedTime % DayLength;

    public long SecondsToEnd =>
        (State.StartDay + Duration + 1) * DayLength - (ShiftedTime - Math.Min(State.SubstractedSeconds, 0));

    /// <summary>It has time and a reward left.</summary>
    public bool IsDailyLoginActive =>
        State.StartDay != None && TakedRewards.Count < CurrentElementConfig?.RewardsList.Count && SecondsToEnd > 0;

    public bool CanDailyLoginTrigger =>
        State.FinishedDay - (State.OverrideCurrentDay != None ? State.AddedDays : 0) < ShiftedTime / DayLength;

    public bool HasSubscription => Game.HasSubscription;

    int Duration => CurrentElementConfig?.DayTimeDuration ?? 0;
    long ShiftedTime => chronometer.TotalTime + State.SubstractedSeconds + State.AddedDays * DayLength;
    IGameAdapter Game => core.GameAdapter.Needed();

    /// <summary>Today is its first day. An unknown id changes nothing.</summary>
    public void TriggerDailyLogin(int id)
    {
        if (Find(id) == null)
            return;
        State = WithoutCalendar();
        State.Id = id;
        StartOn(Today);
    }

    /// <summary>False for a day that is taken, has not come or has nothing to give.</summary>
    public bool TakeReward(int day, bool forAds)
    {
        if (day > CurrentDay || CheckRewardTaken(day) || FindDay(day) is not { } rewards)
            return false;
        var isMain = Game.CanTakeDailyLoginMainReward(day);
        if (rewards.Choose(isMain) is not { } reward)
            return false;
        Game.TakeDailyLoginReward(
            new(day, reward.Type, State.Id, CurrentDay, forAds, reward.AdditionalInfo.ToJsonString())
        );
        State.TakedRewards.Add(new() { Day = day, IsMain = isMain });
        return true;
    }

    public bool CheckRewardTaken(int day) => FindTaken(day) != null;

    public bool CheckCanTakeReward(int day) =>
        !CheckRewardTaken(day) && CurrentDay >= day && Game.CanTakeDailyLoginMainReward(CurrentDay);

    /// <summary>What the player got on that day, or would get now.</summary>
    public DailyLoginReward? RewardOf(int day) =>
        FindDay(day)?.Choose(FindTaken(day)?.IsMain ?? Game.CanTakeDailyLoginMainReward(day));

    public DailyLoginRewardsConfig? FindDay(int day) => CurrentElementConfig?.RewardsList.Find(r => r.Day == day);

    public void ShowAds(Block? onSuccess, FailBlock? onFail) => Game.ShowAds(onSuccess, onFail);

    /// <param name="day">-1 lets the calendar count by itself again.</param>
    public void OverrideCurrentDay(int day) =>
        (State.AddedDays, State.OverrideCurrentDay) = (day == None ? 0 : day + State.StartDay - Today - 1, day);

    /// <summary>As if so much more time had passed, in place of what was set before.</summary>
    public void SubstractSeconds(long seconds) => State.SubstractedSeconds = seconds;

    /// <param name="patch">A whole file of parameters, or its text.</param>
    public void ApplyConfigurationPatch(JsonNode patch) =>
        Config = RemoteParameters.Read<DailyLoginConfig>(patch as JsonObject ?? Json.Parse($"{patch}"));

    protected override Task<AsyncResult> InitProcess(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Config = featureStorage.LoadParams<DailyLoginConfig>(featureConfig.ParamsFileName);
        if (Config.DailyLoginElementConfigs.Count == 0)
            Config = RemoteParameters.ReadShipped<DailyLoginConfig>(featureConfig.ParamsFileName);
        if (Config.DailyLoginElementConfigs.Count == 0)
            return Task.FromResult(AsyncResult.Failure(-1, "There is no calendar."));
        core = featureStorage.Need<CoreDefaultsFeature>();
        chronometer = featureStorage.Need<ChronometerFeature>();
        // the time of an absence is counted only after the save was read
        chronometer.Ticked.Subscribe(_ => UseSpareTime());
        return base.InitProcess(initOptions, featureStorage);
    }

    public override void SaveNotFound() => State = WithoutCalendar();

    protected override void Restored()
    {
        State.TakedRewards = [.. State.TakedRewards.DistinctBy(taken => taken.Day)];
        State.StartDay = (int)Deadline.Within(State.StartDay, Today, 0);
        State.FinishedDay = (int)Deadline.Within(State.FinishedDay, Today, Duration + 1);
    }

    protected override void Saving()
    {
        UseSpareTime();
        if (CurrentElementConfig is { EnableSpareTime: true })
            State.CurrentDay = CurrentDay;
    }

    /// <summary>A calendar that ran out while the player was away goes on at the day on which he left.</summary>
    void UseSpareTime()
    {
        var wasLeftEarly = State.CurrentDay >= 1 && State.CurrentDay < Duration;
        if (
            !wasLeftEarly
            || Today - State.StartDay <= Duration
            || CurrentElementConfig is not { EnableSpareTime: true }
        )
            return;
        StartOn(Today - State.CurrentDay + 1);
        State.CurrentDay = None;
    }

    void StartOn(int day) => (State.StartDay, State.FinishedDay) = (day, day + Duration + 1);

    DailyLoginElementConfig? Find(int id) => Config.DailyLoginElementConfigs.Find(calendar => calendar.Id == id);

    TakenDay? FindTaken(int day) => State.TakedRewards.Find(taken => taken.Day == day);
}

public static class DailyLoginFeatureExtensions
{
    public static DailyLoginFeature? DailyLogin(this IFeatureStorage features) =>
        features.GetFeature<DailyLoginFeature>();
}
