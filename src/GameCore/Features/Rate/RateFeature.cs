using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Rate;

/// <summary>Asks a player who has stayed a while whether he likes the game, thanks him, and shows him the way to the store.</summary>
public sealed class RateFeature : SaveableFeature<RateState>
{
    const long Never = -1;
    const string Liked = "понравилось";
    const string Later = "позже";

    RateParams rateParams = new();
    TRZAFeature? trza;
    ChronometerFeature chronometer = null!;
    CoreDefaultsFeature defaults = null!;
    AlertsFeature alerts = null!;
    SaveFeature saveFeature = null!;

    public RateFeature(RateFeatureConfig config)
        : base(FeatureDependencyType.Rate, "rt", "Rate Feature")
    {
        Config = config;
        State.RateDate = State.LateDate = Never;
    }

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public override FeatureDependencyType[] Needs => [FeatureDependencyType.Chronometer];

    public RateFeatureConfig Config { get; }
    public bool IsRatingEnabledOnTRZA => trza?.RatingEnabled ?? false;

    /// <summary>There is a page to rate on, and <see cref="TryToOpenRate"/> would ask now.</summary>
    public bool IsDue => NativeUtils.HasStorePage(defaults.RateData.AppId) && Status == RateRequestStatus.ShowingAlert;

    RateRequestStatus Status =>
        rateParams.ForceShowRate ? RateRequestStatus.ShowingAlert
        : !defaults.GameConnected ? RateRequestStatus.GameNotConnected
        : !IsRatingEnabledOnTRZA ? RateRequestStatus.DisabledInTrza
        : chronometer.SessionTime < rateParams.MinSessionTime ? RateRequestStatus.NotEnoughSessionTime
        : chronometer.AfterResumeTime < rateParams.MinSessionTime ? RateRequestStatus.NotEnoughTimeAfterResume
        : chronometer.OnlineTime < rateParams.MinOnlineTime ? RateRequestStatus.NotEnoughOnlineTime
        : defaults.SessionsCount < rateParams.MinSessionsCount ? RateRequestStatus.NotEnoughSessionsCount
        : IsPostponed ? RateRequestStatus.NotEnoughTimePassedAfterPreviousRate
        : State.RateDate > 0 ? RateRequestStatus.AlreadyRated
        : RateRequestStatus.ShowingAlert;

    bool IsPostponed =>
        State.LateDate >= 0
        && TimeModule.TimeTill(State.LateDate + rateParams.LateMinSpan, rateParams.LateMinSpan) >= 0;

    public RateRequestStatus TryToOpenRate()
    {
        var status = Status;
        if (status == RateRequestStatus.ShowingAlert)
            alerts.AddAlert(new RateAlert(OnBadRate, TryReward, OnRatePostpone));
        return status;
    }

    public bool GetCanTakeReward() => rateParams.EnableReward && (rateParams.IgnoreRewardedCheck || !State.Rewarded);

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        trza = featureStorage.TRZA();
        chronometer = featureStorage.Need<ChronometerFeature>();
        defaults = featureStorage.Need<CoreDefaultsFeature>();
        saveFeature = featureStorage.Need<SaveFeature>();
        alerts = featureStorage.Alerts();
        rateParams = featureStorage.LoadParams<RateParams>(Config.ParamsFileName);
    }

    /// <summary>The backend names a day before which ratings are stale. Who gave one is asked again, after the usual wait.</summary>
    protected override void Restored()
    {
        if (State.RateDate >= 0 && State.RateDate < trza?.DayXTimestamp && State.LateDate < 0)
            (State.RateDate, State.LateDate) = (Never, chronometer.ActualTime);
    }

    void TryReward()
    {
        if (GetCanTakeReward())
            alerts.AddAlert(new RewardRateAlert(RewardTakeRequest, rateParams.RateRewardCount));
        else
            AskForReview();
    }

    void RewardTakeRequest()
    {
        if (!GetCanTakeReward())
            return;
        // marked first, so that no save holds the gift without the mark
        State.Rewarded = true;
        defaults.GameAdapter.Needed().GiveRateReward(rateParams.RateRewardCount);
        saveFeature.Save();
        AskForReview();
    }

    void AskForReview() => alerts.AddAlert(new ReviewRateAlert(OnGoodRate, OnRatePostpone));

    void OnGoodRate()
    {
        NativeUtils.OpenRate(defaults.RateData);
        Remember(chronometer.ActualTime, Never, Liked);
    }

    void OnBadRate()
    {
        alerts.AddAlert(new BadRateAlert());
        Remember(chronometer.ActualTime, Never, Later);
    }

    void OnRatePostpone() => Remember(Never, chronometer.ActualTime, Later);

    void Remember(long rateDate, long lateDate, string answer)
    {
        (State.RateDate, State.LateDate) = (rateDate, lateDate);
        defaults.AnalyticsAdapter?.PostEvent(
            "рейтилка",
            new() { ["оценка"] = answer },
            new(true, true, Country: false)
        );
        saveFeature.Save();
    }
}

/// <summary>The first reason against asking, in the order in which they are looked for.</summary>
public enum RateRequestStatus
{
    GameNotConnected,
    DisabledInTrza,
    NotEnoughSessionTime,
    NotEnoughTimeAfterResume,
    NotEnoughOnlineTime,
    NotEnoughSessionsCount,
    NotEnoughTimePassedAfterPreviousRate,
    AlreadyRated,
    ShowingAlert,
}

/// <summary>Times are seconds.</summary>
public sealed record RateParams
{
    public double RateRewardCount { get; init; }
    public long MinSessionTime { get; init; }
    public long MinOnlineTime { get; init; }
    public long MinSessionsCount { get; init; }

    /// <summary>How long "not now" holds.</summary>
    public long LateMinSpan { get; init; }
    public bool EnableReward { get; init; }
    public bool ForceShowRate { get; init; }
    public bool IgnoreRewardedCheck { get; init; }
}

/// <summary>Dates are unix seconds, -1 for none.</summary>
public sealed class RateState
{
    [JsonPropertyName("rtdt")]
    public long RateDate { get; set; }

    [JsonPropertyName("ltdt")]
    public long LateDate { get; set; }

    [JsonPropertyName("rwrdd")]
    public bool Rewarded { get; set; }
}

public sealed class RateFeatureConfig : AlwaysOnFeatureConfig
{
    public string ParamsFileName { get; init; } = "rt_defaults.json";
    public AddressableSprite BgSprite { get; init; } = new("");
    public AddressableSprite GameSprite { get; init; } = new("");
    public AddressableSprite LikeButtonSprite { get; init; } = new("");
    public AddressableSprite RewardSprite { get; init; } = new("");

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<RateParams>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new RateFeature(this);
}
