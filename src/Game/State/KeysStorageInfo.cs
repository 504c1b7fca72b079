using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>Limits the keys that battles give in a day. The day begins with its first key.</summary>
public sealed class KeysStorageInfo(KeysStorageConfig config, Func<bool> hasSubscription)
    : BaseSubState,
        IOfflineStateTick
{
    const string CountKey = "ks_cnt_nw";
    const string TimerKey = "ks_dl_tmr";

    public override string Key => "ks_strg";
    public int MaxKeys => config.MaxKeys;
    public PInt Count { get; private set; }

    /// <summary>Seconds; 0 or less while no day runs.</summary>
    public double DailyTimer { get; private set; }

    /// <summary>Battles still bring keys. A subscriber has no limit.</summary>
    public bool HasRoom => hasSubscription() || Count.Value < MaxKeys;

    /// <summary>Answers how many of them the player may have. A subscriber's are not counted.</summary>
    public int Add(int value)
    {
        if (hasSubscription())
            return value;
        if (DailyTimer <= 0)
            DailyTimer = config.TimeCountdown;
        var allowed = Math.Max(0, Math.Min(value, MaxKeys - Count.Value));
        Count = Count.Value + allowed;
        return allowed;
    }

    public void Reset() => (Count, DailyTimer) = (0, 0);

    public void Tick(float deltaTime)
    {
        if (DailyTimer > 0 && (DailyTimer -= deltaTime) <= 0)
            Count = 0;
    }

    public void OfflineTick(float timeOffline) => Tick(timeOffline);

    public override void ReadSaveData(JsonNode data) =>
        (Count, DailyTimer) = (data.Int(CountKey), data.Double(TimerKey));

    public override void CreateSaveData(JsonObject data) =>
        (data[CountKey], data[TimerKey]) = (Count.Value, DailyTimer);
}
