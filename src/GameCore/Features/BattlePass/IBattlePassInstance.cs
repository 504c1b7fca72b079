using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>
/// A ladder of stages, climbed by points. Each completed stage gives a free reward, and another to who has bought the
/// pass. It runs on play time, so also while the game is closed.
/// </summary>
public interface IBattlePassInstance
{
    event Block? OnDataChanged;

    int Id { get; }
    string EventNameKey { get; }
    string EventDescKey { get; }
    IBattlePassMainViewConfig? MainViewConfig { get; set; }

    /// <summary>The stage being worked on, from 1; one more than <see cref="StageCount"/> when all are complete.</summary>
    int Level { get; }

    /// <summary>Those collected for the present stage.</summary>
    int Points { get; }
    int StageCount { get; }
    int? CurrentCompletionPoints { get; }
    bool IsComplete { get; }
    bool Purchased { get; }

    /// <summary>It runs now.</summary>
    bool IsBattlePassStarted { get; }
    bool WasEverStarted { get; }

    /// <summary>A pass may run and take none: when all its stages are complete, and in a season's last chance.</summary>
    bool TakesPoints { get; }

    /// <summary>Negative after the end.</summary>
    long GetSecondsToEnd();

    /// <summary>Until the last chance is over, where there is one.</summary>
    long GetSecondsToFinalEnd();

    IReadOnlyList<StageConfig> GetStagesList();

    /// <summary>A level beyond either end costs what the nearest stage does.</summary>
    int? GetLevelCompletionPoints(int level);

    /// <summary>Crystals for the present stage; null where there is none.</summary>
    PLong? GetSkipPrice();

    /// <summary>Begins it anew, unless it runs.</summary>
    void TriggerBattlePass();

    /// <summary>It counts as over until it is triggered again or the program ends.</summary>
    void Finish();

    void SetBattlePassViewed();
    void AddPoints(int points);

    /// <summary>Completes the present stage without points.</summary>
    void AddLevel();

    /// <summary>What the player would get there: the base reward, or the alternate where the game says so.</summary>
    RewardConfig? GetReward(BattlePassLevelInfo info);

    bool CheckRewardTaken(BattlePassLevelInfo info);
    bool CheckCanTakeReward(BattlePassLevelInfo info);

    /// <summary>All that can be taken now, stage by stage, the free one first.</summary>
    List<BattlePassLevelInfo> GetWaitingRewards();

    bool TakeReward(BattlePassLevelInfo info);
    Task<AsyncResult> TryPurchaseSkipStage();
    Task<AsyncResult> TryPurchaseBattlePass();

    /// <summary>The store has delivered it, perhaps only at a later start. A second call does nothing.</summary>
    /// <param name="secondsLeft">Until its end when the player went to pay; null where nobody knows any more.</param>
    void MarkPurchased(long? secondsLeft = null);

    void InjectAdapters(IGameAdapter? gameAdapter, IAnalyticsAdapter? analyticsAdapter);

    /// <summary>Takes back all progress and the purchase; the time of its end stays.</summary>
    void Reset();

    void FromJson(JsonNode? node);
    JsonNode? ToJson();
}

/// <summary>The pictures that the game gives a pass.</summary>
public interface IBattlePassMainViewConfig
{
    AddressableSprite PointsIcon { get; }
    AddressableSprite GameIcon { get; }
    AddressableSprite PaidGameIcon { get; }
    AddressableSprite Background { get; }
}
