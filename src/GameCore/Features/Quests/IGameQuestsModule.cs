using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Quests;

/// <summary>The game's side of the quest blocks.</summary>
public interface IGameQuestsModule
{
    IQuestsFeatureParams FeatureParams { get; }

    /// <summary>Null where the feature's own services will do.</summary>
    IQuestsServiceCollection? ServiceCollection { get; }
    IReadOnlyList<IQuestBlockConfig> QuestBlockConfigs { get; }

    bool CanTakeChestReward(IQuestBlockChest chest);

    string GetQuestLocalization(IQuest quest);

    /// <summary>Leads to where the quest is done. The page of the quests closes right afterwards.</summary>
    void GoToRequest(IQuest quest);
}

public interface IQuestsFeatureParams
{
    /// <summary>In crystals.</summary>
    PDouble ResetPrice { get; }
}

/// <summary>For each one that is null the feature uses its own.</summary>
public interface IQuestsServiceCollection
{
    IQuestConfigsFactory? QuestConfigsFactory { get; }
    IQuestsFactory? QuestsFactory { get; }
    IQuestsActivationVerifier? ActivationVerifier { get; }
    IQuestsLifetimeManager? LifetimeManager { get; }
}

public interface IQuestConfigsFactory
{
    IQuestConfig? CreateQuest(string configData);

    List<IQuestBlockConfig>? CreateBlockConfigs(JsonNode? node);
}

public interface IQuestsFactory
{
    IQuest? CreateQuest(IQuestConfig? config);

    IQuestBlock? CreateBlock(IQuestBlockConfig config);
}

public interface IQuestsActivationVerifier
{
    bool CanActivateQuest(IQuestConfig config);

    bool CanActivateBlock(string blockId);
}

public interface IQuestsLifetimeManager
{
    bool IsBlockExpired(IQuestBlock block);
}
