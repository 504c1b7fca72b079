using System.Globalization;
using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Shop;

/// <summary>One gift of the shop: in its pool, on offer, or taken and waiting to be replaced.</summary>
/// <param name="timeReset">Seconds of that wait.</param>
public sealed class FreeReward(FreeRewardType kind, FreeShopItemConfig config, long timeReset)
{
    readonly LazyInject<ITimeManager> time = new();
    readonly Subject<long> onStartTimer = new();
    long startTime;

    public string Id { get; } = $"{kind:d}_{config.Id}";
    public FreeRewardType RewardType => kind;
    public FreeShopItemConfig Config => config;
    public bool IsActive { get; private set; }
    public bool IsTakeReward { get; private set; }

    /// <summary>The second of play time after which the next one comes; 0 until this one is taken.</summary>
    public long EndTime { get; private set; }

    /// <summary>Below 0 once the end has passed.</summary>
    public long TimeLeft => EndTime - time.Value.TotalTime;

    /// <summary>It was taken; tells <see cref="TimeLeft"/>.</summary>
    public Observable<long> OnStartTimer => onStartTimer;

    string TimerId => $"{Id}_timer";
    string RewardId => $"{Id}_reward";
    string ActivateId => $"{Id}_activate";

    /// <summary>Grants it, once. Whoever calls has seen to the advertisement or the subscription.</summary>
    public bool TryTakeReward()
    {
        if (IsTakeReward)
            return false;
        var granter = DI.Need<Granter>();
        IsTakeReward = true;
        startTime = time.Value.TotalTime;
        EndTime = startTime + timeReset;
        granter.Grant(RewardCause.Shop, [config.Award]);
        onStartTimer.OnNext(TimeLeft);
        return true;
    }

    /// <summary>Whether the next one is due.</summary>
    public bool TryResetExecute() => IsActive && IsTakeReward && TimeLeft < 0;

    public void Activate() => IsActive = true;

    public void ForceReset() => LoadSave(null);

    public void AddTimeDebug(long seconds) => EndTime -= seconds;

    public JsonObject CreateSave() =>
        new()
        {
            [TimerId] = new JsonObject
            {
                ["end_time"] = EndTime.ToString(CultureInfo.InvariantCulture),
                ["start_time"] = startTime.ToString(CultureInfo.InvariantCulture),
                ["is_start"] = IsTakeReward,
            },
            [RewardId] = new JsonObject { ["isTakeReward"] = IsTakeReward },
            [ActivateId] = new JsonObject { ["isActive"] = IsActive },
        };

    public void LoadSave(JsonNode? saveData)
    {
        var timer = saveData.Get(TimerId);
        (startTime, EndTime) = (timer.Long("start_time"), timer.Long("end_time"));
        if (EndTime > 0)
            EndTime = Deadline.Within(EndTime, time.Value.TotalTime, timeReset);
        IsTakeReward = saveData.Get(RewardId).Bool("isTakeReward");
        IsActive = saveData.Get(ActivateId).Bool("isActive");
    }
}
