/*
 * Supplies default implementations that turn parameters into configurations, and configurations
 * into quests and blocks. The configurations factory splits the JSON into blocks and reads single
 * quests when a block asks for them. The quests factory makes the live objects, choosing the class
 * of a block by its id. The verifier decides which quests may start by asking QuestsFeature what
 * is completed. Both get that feature in the constructor but read its members when called, so
 * those need not be ready earlier.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Rewards;
using static Vendral.GameCore.Features.Quests.DefaultQuestsConfigKeys;

namespace Vendral.GameCore.Features.Quests;

/// <summary>The services that a game need not bring itself.</summary>
public sealed class DefaultQuestsServiceCollection(QuestsFeature quests) : IQuestsServiceCollection
{
    public IQuestConfigsFactory QuestConfigsFactory { get; } = new DefaultQuestsConfigsFactory();
    public IQuestsFactory QuestsFactory { get; } = new DefaultQuestsFactory(quests);
    public IQuestsActivationVerifier ActivationVerifier { get; } = new DefaultQuestsActivationVerifier(quests);
    public IQuestsLifetimeManager LifetimeManager { get; } = new DefaultQuestsLifetimeManager();
}

public sealed class DefaultQuestsConfigsFactory : IQuestConfigsFactory
{
    const string TypeKey = "type";

    /// <summary>
    /// A block whose value is not an object still gets a configuration, with empty data. Null is
    /// returned where the whole node is no object.
    /// </summary>
    public List<IQuestBlockConfig>? CreateBlockConfigs(JsonNode? node) =>
        node is JsonObject blocks
            ? [.. blocks.Select(block => CreateBlock(block.Key, block.Value as JsonObject ?? []))]
            : null;

    /// <summary>
    /// The type is checked before the rest is read, so a quest of an unknown type gives null. Text
    /// that is not valid JSON throws in Parse.
    /// </summary>
    public IQuestConfig? CreateQuest(string configData) =>
        JsonNode.Parse(configData) is JsonObject quest && QuestKeys.IsKnown(quest[TypeKey].GetStringOrDefault())
            ? RemoteParameters.Read<DefaultQuestConfig>(quest)
            : null;

    public static DefaultQuestBlockConfig CreateBlock(string id, JsonObject data) =>
        new(id, data[OrderKey].GetIntOrDefault(), data[CanUserResetKey].GetBoolOrDefault(), data);

    /// <summary>The types of quests. What they count is up to the game.</summary>
    public static class QuestKeys
    {
        public const string GoldKey = "gold";
        public const string WaveKey = "wave";

        /// <summary>
        /// A new type has to be added here, or both factories turn its quests down.
        /// </summary>
        public static bool IsKnown(string type) => type is GoldKey or WaveKey;
    }
}

public sealed class DefaultQuestsFactory(QuestsFeature quests) : IQuestsFactory
{
    /// <summary>
    /// Gives null for an empty id or an unknown type. The type is checked again because a
    /// configuration need not come from the factory above.
    /// </summary>
    public IQuest? CreateQuest(IQuestConfig? config) =>
        config is DefaultQuestConfig { Id.Length: > 0 } quest
        && DefaultQuestsConfigsFactory.QuestKeys.IsKnown(quest.Type)
            ? new DefaultQuest(
                quest,
                quests.RewardsFeature.GenerateRewardsFromJson(quest.Rewards, RewardContext.QuestContext)
            )
            : null;

    /// <summary>
    /// An id outside these four gives null, so a new block needs a case here.
    /// </summary>
    public IQuestBlock? CreateBlock(IQuestBlockConfig config) =>
        config.Id switch
        {
            MainQuestsKey => new DefaultMainQuestBlock(quests.Keys),
            EventQuestsKey => new DefaultEventQuestBlock(quests.Keys),
            DailyBlockSaveKey or WeeklyBlockSaveKey => new DefaultTimeQuestBlock(quests.Keys),
            _ => null,
        };
}

/// <summary>A quest comes once, after the one that it names as its previous.</summary>
public sealed class DefaultQuestsActivationVerifier(QuestsFeature quests) : IQuestsActivationVerifier
{
    /// <summary>
    /// If B names A as its previous, B may start once A is completed and until B is completed
    /// itself. An empty PreviousId skips the first condition.
    /// </summary>
    public bool CanActivateQuest(IQuestConfig config) =>
        (config.PreviousId.Length == 0 || quests.IsQuestCompleted(config.PreviousId))
        && !quests.IsQuestCompleted(config.Id);

    public bool CanActivateBlock(string blockId) => true;
}

/// <summary>Only its own time ends a block.</summary>
public sealed class DefaultQuestsLifetimeManager : IQuestsLifetimeManager
{
    public bool IsBlockExpired(IQuestBlock block) => false;
}
