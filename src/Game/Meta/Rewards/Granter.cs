using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Rewards;

/// <summary>
/// The one way to be paid. Whoever calls marks the reward as taken in the same frame, at whose end mark and goods are
/// saved together; screens then only show what is answered. Found in the root "core".
/// </summary>
public sealed class Granter
{
    readonly RewardsManager rewardsManager = DI.Need<RewardsManager>();
    readonly ChestsManager chests = DI.Need<ChestsManager>();
    readonly Goods goods = new();
    readonly ISaveManager? saves = DI.Get<ISaveManager>("core");

    public Granter() => DI.Add(this, "core");

    public OpenedChests OpenedChests { get; } = new();

    /// <summary>A chest is opened at once and waits to be shown; only that of a battle goes to a place, locked.</summary>
    /// <param name="rewards">Those that the game does not know are left out.</param>
    public Granted Grant(RewardCause cause, params IEnumerable<BaseReward?> rewards) =>
        Finish(
            cause,
            [
                .. rewards
                    .OfType<BaseReward>()
                    .Where(goods.Exists)
                    .Select(reward => new GrantedReward(reward, Take(cause, reward))),
            ]
        );

    /// <summary>One reward or an array of them, as live events and servers write them.</summary>
    public Granted Grant(RewardCause cause, JsonNode json) => Grant(cause, Read(json));

    /// <summary>Each of these rewards would give the player something.</summary>
    public bool CanGrant(JsonNode json) =>
        Read(json).TrueForAll(r => r != null && rewardsManager.CheckCanTakeReward(r));

    /// <summary>False when one of these rewards is only for a newer version of the game.</summary>
    public bool Knows(JsonNode json) => Read(json).TrueForAll(r => r != null && goods.Exists(r));

    /// <summary>Grants what is in a chest that the player has.</summary>
    public Granted Open(ChestSaveData chest)
    {
        if (chests.State.Chests.Contains(chest))
            Receipt.Write($"{RewardCause.Chest}", (Receipt.Chests, -1));
        return Finish(RewardCause.Chest, [new(new ChestReward(chest.Tier), Empty(chest))]);
    }

    /// <summary>Null stands for a reward of an unknown kind, and for one that cannot be read.</summary>
    public static List<BaseReward?> Read(JsonNode? json) =>
        Each(json, one => Entries.Read("A reward", () => ParseOne(one)));

    /// <summary>The same, but one that cannot be read is a <see cref="JsonException"/>.</summary>
    public static List<BaseReward?> Parse(JsonNode? json) => Each(json, ParseOne);

    static List<BaseReward?> Each(JsonNode? json, Func<JsonNode?, BaseReward?> read) =>
        json is JsonArray several ? [.. several.Select(read)] : [read(json)];

    /// <summary>Live events call the kind "type".</summary>
    static BaseReward? ParseOne(JsonNode? json)
    {
        if (json?.DeepClone() is not JsonObject reward)
            return null;
        if (!reward.ContainsKey("reward_type") && reward["type"] is { } kind)
            reward["reward_type"] = kind.AsInt() ?? kind.DeepClone();
        return reward.Deserialize<BaseReward>(ConfigSettings.Shared);
    }

    IBaseTakeResult? Take(RewardCause cause, BaseReward reward) =>
        reward is ChestReward chest && cause != RewardCause.Battle
            ? Empty(chests.CreateChest(chest.Tier, ChestStatus.Opened, 0))
            : rewardsManager.TakeReward(reward);

    /// <summary>Levels of the castle and points of a pass are none of the goods that are counted.</summary>
    static IEnumerable<(string, double)> GoodsOf(BaseReward reward, IBaseTakeResult? result) =>
        (reward, result) switch
        {
            (CurrencyReward money, _) => [(Receipt.Money(money.Currency), money.Amount)],
            (_, SoftCurrencyTakeResult gold) => [(Receipt.Money(CurrencyType.Soft), gold.Amount)],
            (_, RandomCardTakeResult cards) => [(Receipt.Cards(cards.Key), cards.CardsAmount)],
            (_, ChestTakeResult chest) => chest.Rewards.SelectMany(inside => GoodsOf(inside.Key, inside.Value)),
            (ChestReward, _) => [(Receipt.Chests, 1)],
            (BattleSpeedReward speed, _) => [(Receipt.Speed, speed.Amount)],
            _ => [],
        };

    ChestTakeResult Empty(ChestSaveData chest)
    {
        var content = chests.OpenChests(chest).Single();
        OpenedChests.Add(content);
        return content;
    }

    Granted Finish(RewardCause cause, List<GrantedReward> rewards)
    {
        // these two bring all their cards in a chest
        if (cause is not (RewardCause.Carousel or RewardCause.Takings))
            OpenedChests.Welcome(rewards);
        Receipt.Write($"{cause}", rewards.SelectMany(granted => GoodsOf(granted.Reward, granted.Result)));
        return new(rewards, saves?.ForceSaveAsync() ?? Task.FromResult(AsyncResult.Failure(-1, "There is no save.")));
    }
}

/// <summary>Why the player gets something.</summary>
public enum RewardCause
{
    Battle,
    Arena,
    Advertisement,
    Chest,
    Mine,
    Takings,
    Quest,
    Shop,
    Offer,
    Pass,
    Calendar,
    Carousel,
    Programme,
    ClanEvent,

    /// <summary>Anything else for which the framework pays through the game's adapter.</summary>
    Feature,
}

/// <param name="Saved">For who may confirm to a store or a server only what is on disk.</param>
public sealed record Granted(IReadOnlyList<GrantedReward> Rewards, Task<AsyncResult> Saved);

/// <param name="Result">Null where the reward itself tells all.</param>
public sealed record GrantedReward(BaseReward Reward, IBaseTakeResult? Result);
