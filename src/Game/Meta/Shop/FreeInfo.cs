using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Shop;

/// <summary>The shop's gifts: one of each kind is on offer, and some time after it was taken chance picks the next.</summary>
public sealed class FreeInfo(FreeShopConfig config) : BaseSubState, ICountable
{
    const string List = "arr";
    const string Id = "id";
    const string Item = "free_itm";

    /// <summary>Only the kinds that have any.</summary>
    readonly ILookup<FreeRewardType, FreeReward> rewardsByType = Enum.GetValues<FreeRewardType>()
        .SelectMany(kind => config.GetConfigs(kind).Select(item => new FreeReward(kind, item, config.TimeReset)))
        .ToLookup(reward => reward.RewardType);
    readonly SortedDictionary<FreeRewardType, FreeReward> activeRewards = [];
    readonly Subject<FreeReward> onUpdate = new();
    readonly Subject onUpdated = new();
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<ICommonConditionManager> conditions = new();

    public override string Key => "free_itms";
    public IReadOnlyDictionary<FreeRewardType, FreeReward> ActiveRewards => activeRewards;

    /// <summary>A gift has come or gone.</summary>
    public Observable<FreeReward> OnUpdate => onUpdate;

    /// <summary>At the end of each <see cref="Execute"/>.</summary>
    public Observable<Unit> OnUpdated => onUpdated;

    public int GetCount() => activeRewards.Values.Count(reward => !reward.IsTakeReward);

    /// <summary>Replaces the gifts whose time is over. Where a kind has none, all are picked anew.</summary>
    public void Execute()
    {
        if (activeRewards.Count < rewardsByType.Count)
            foreach (var pool in rewardsByType)
                Pick(pool.Key);
        foreach (var reward in activeRewards.Values.Where(reward => reward.TryResetExecute()).ToList())
        {
            reward.ForceReset();
            onUpdate.OnNext(reward);
            Pick(reward.RewardType);
        }
        onUpdated.OnNext();
    }

    /// <summary>Resets all of the kind, and draws one by weight.</summary>
    public FreeReward? TakeRandomFreeReward(FreeRewardType kind)
    {
        var pool = rewardsByType[kind].ToList();
        pool.ForEach(reward => reward.ForceReset());
        var useful = pool.FindAll(IsUseful);
        return RandomUtils.GetRandomItem(useful.Count > 0 ? useful : pool, reward => reward.Config.Weights);
    }

    public override void ReadSaveData(JsonNode data)
    {
        activeRewards.Clear();
        var saved = data.Get(List) as JsonArray ?? [];
        foreach (var reward in rewardsByType.SelectMany(pool => pool))
        {
            reward.LoadSave(saved.FirstOrDefault(one => one.Text(Id) == reward.Id).Get(Item));
            if (reward.IsActive && !activeRewards.TryAdd(reward.RewardType, reward))
                reward.ForceReset();
        }
    }

    public override void CreateSaveData(JsonObject data) =>
        data[List] = new JsonArray([
            .. activeRewards.Values.Select(reward => new JsonObject { [Id] = reward.Id, [Item] = reward.CreateSave() }),
        ]);

    bool IsUseful(FreeReward gift) =>
        !config.OnlyUseful
        || gift.Config.Award is not BuildingReward stars
        || conditions.Value.IsOpen(Attraction.WatchPosts) && heroes.Value.CheckOpenHero(stars.BuildingKey);

    void Pick(FreeRewardType kind)
    {
        var reward = activeRewards[kind] = TakeRandomFreeReward(kind).Needed();
        reward.Activate();
        // or a restart would draw again
        SaveSoon();
        onUpdate.OnNext(reward);
    }
}
