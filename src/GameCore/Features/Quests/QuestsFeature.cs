using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Rewards;

namespace Vendral.GameCore.Features.Quests;

/// <summary>
/// Keeps the player's quest blocks: renews them when their time is over, pays for quests and chests, and sells a reset.
/// The blocks exist from the moment at which the game connects; without a module of the game there are none.
/// </summary>
public sealed class QuestsFeature : SaveableFeature<QuestsState>
{
    readonly QuestsFeatureConfig featureConfig;
    readonly DefaultQuestsServiceCollection coreServiceCollection;
    readonly List<IQuestBlock> questsBlocks = [];
    readonly Subject<QuestRewardTakeData> questRewardTaken = new();
    readonly Subject<string> questProgressChanged = new();
    readonly Subject<string> blockReset = new();
    readonly Subject<string> chestRewardTaken = new();
    readonly Subject<IReadOnlyList<string>> checkTimerUpdated = new();
    ChronometerFeature chronometer = null!;
    AlertsFeature alerts = null!;
    CoreDefaultsFeature coreDefaults = null!;
    IGameQuestsModule? gameQuestsModule;

    public QuestsFeature(QuestsFeatureConfig featureConfig)
        : base(FeatureDependencyType.Quests, "quests_feature", "Quests Feature") =>
        (this.featureConfig, coreServiceCollection) = (featureConfig, new(this));

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.Rewards,
        ];

    public override FeatureDependencyType[] Needs => [FeatureDependencyType.Rewards];

    public Observable<QuestRewardTakeData> OnQuestRewardTaken => questRewardTaken;

    /// <summary>With the id of the quest.</summary>
    public Observable<string> OnQuestProgressChanged => questProgressChanged;

    /// <summary>With the id of the block.</summary>
    public Observable<string> OnBlockReset => blockReset;

    /// <inheritdoc cref="OnBlockReset"/>
    public Observable<string> OnChestRewardTaken => chestRewardTaken;

    /// <summary>With the ids of the blocks that have run out and begun anew.</summary>
    public Observable<IReadOnlyList<string>> OnCheckTimerUpdated => checkTimerUpdated;

    /// <summary>A block that begins anew goes to the end.</summary>
    public IReadOnlyList<IQuestBlock> QuestsBlocks => questsBlocks;

    /// <summary>Also of the blocks that could not be made.</summary>
    public List<QuestBlockTabData> BlockTabs =>
        [.. Module.QuestBlockConfigs.Select(config => new QuestBlockTabData(config.Id, config.Order))];

    public QuestBlocksKeysState Keys { get; } = new();
    public RewardsFeature RewardsFeature { get; private set; } = null!;
    public QuestsFeatureViewConfig ViewConfig => featureConfig.ViewConfig;

    public IQuestConfigsFactory QuestConfigsFactory =>
        Services?.QuestConfigsFactory ?? coreServiceCollection.QuestConfigsFactory;
    public IQuestsFactory QuestsFactory => Services?.QuestsFactory ?? coreServiceCollection.QuestsFactory;
    public IQuestsActivationVerifier ActivationVerifier =>
        Services?.ActivationVerifier ?? coreServiceCollection.ActivationVerifier;
    public IQuestsLifetimeManager LifetimeManager => Services?.LifetimeManager ?? coreServiceCollection.LifetimeManager;

    IGameQuestsModule Module => gameQuestsModule.Needed();
    IQuestsServiceCollection? Services => gameQuestsModule?.ServiceCollection;

    /// <summary>Before the game connects.</summary>
    public void InitializeServices(IGameQuestsModule module) => gameQuestsModule = module;

    public IQuestBlock? GetBlock(string blockId) => questsBlocks.Find(block => block.Id == blockId);

    public bool IsQuestCompleted(string questId) => questsBlocks.Exists(block => block.IsQuestCompleted(questId));

    /// <summary>Seconds of play time.</summary>
    public long GetQuestBlockExpireTime(IQuestTimeBlock block) =>
        block.StartTime + block.TimeDuration - chronometer.TotalTime;

    public void GoToRequest(IQuest quest) => Module.GoToRequest(quest);

    public string GetQuestLocalization(IQuest quest) => Module.GetQuestLocalization(quest);

    public LocalizeKey? GetQuestTabLocalization(string blockType) =>
        ViewConfig.QuestTabViewConfigs.Find(tab => tab.BlockType == blockType)?.TabLocalizationKey;

    public void UpdateQuest<T>(string questId, T progressData)
    {
        if (questsBlocks.Exists(block => block.UpdateProgress(questId, progressData)))
            questProgressChanged.OnNext(questId);
    }

    /// <summary>False for a quest that is not done, was taken, or belongs to a block that is no more.</summary>
    public bool TakeReward(IQuest quest)
    {
        var block = questsBlocks.Find(block => block.ActiveQuests.Contains(quest));
        if (block == null || !quest.QuestRewardStatus.CanTakeReward() || !block.TakeReward(quest))
            return false;
        RewardsFeature.TakeRewards(quest.Rewards);
        quest.SetRewardTaken();
        var isRenewed = CheckQuest(block);
        // the next of the chain may belong to another block
        questsBlocks.ForEach(other => other.ActivateNewQuests());
        questRewardTaken.OnNext(new(quest.Id, block.Id));
        if (isRenewed)
            checkTimerUpdated.OnNext([block.Id]);
        return true;
    }

    public bool CanTakeChestReward(IQuestBlockChest? chest) =>
        chest is { RewardTaken: false, RewardAchieved: true } && Module.CanTakeChestReward(chest);

    public bool TakeChestReward(IQuestBlockChest? chest, string blockId)
    {
        if (chest == null || !CanTakeChestReward(chest))
            return false;
        chest.SetRewardTaken();
        RewardsFeature.TakeRewards(chest.Rewards);
        chestRewardTaken.OnNext(blockId);
        return true;
    }

    public void ShowResetQuestsAlert(IQuestBlock block) =>
        alerts.AddAlert(new QuestsResetAlert(block, Module.FeatureParams.ResetPrice));

    /// <summary>The crystals go only when the new block is there to take the place of the old one.</summary>
    public async Task<AsyncResult> ProcessResetBlock(IQuestBlock block)
    {
        var game = coreDefaults.GameAdapter.Needed();
        using var payment = await CrystalPayment.Prepare(game, Module.FeatureParams.ResetPrice, block);
        if (!payment.IsReserved)
            return payment.Result;
        // its time may have run out while the player fetched crystals
        if (!questsBlocks.Contains(block))
            return AsyncResult.Failure(-1, "Block Doesnt Exists");
        if (GetConfig(block.Id) is not { } config)
            return AsyncResult.Failure(-2, "Block Config Doesnt Exists");
        if (CreateBlock(config) is not { } next)
            return AsyncResult.Failure(-3, "No new block can be made.");
        if (!payment.Spend(PlaceOfSpendResources.Quests))
            return AsyncResult.Failure(GameErrorCodes.NotEnoughMoney, "The crystals are gone.");
        questsBlocks.Remove(block);
        (next as DefaultTimeQuestBlock)?.Replace(block);
        Begin(next);
        blockReset.OnNext(block.Id);
        return default;
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        chronometer = featureStorage.Need<ChronometerFeature>();
        alerts = featureStorage.Alerts();
        coreDefaults = featureStorage.Need<CoreDefaultsFeature>();
        RewardsFeature = featureStorage.Need<RewardsFeature>();
        coreDefaults.OnGameConnectedToCore += OnGameConnected;
    }

    protected override void Restored() => Keys.ParseSaveData(State.Keys);

    /// <summary>What was read of a block that is not there now is written back, or its chain would pay again.</summary>
    protected override void Saving()
    {
        State.Keys = Keys.GenerateSaveData();
        foreach (var block in questsBlocks)
            (State.Blocks ??= [])[block.SaveKey] = block.GenerateSaveData();
    }

    void OnGameConnected()
    {
        if (gameQuestsModule == null)
            return;
        foreach (var config in Module.QuestBlockConfigs)
            if (GetBlock(config.Id) == null && CreateBlock(config) is { } block)
            {
                block.ParseSaveData(State.Blocks?.GetValueOrDefault(block.SaveKey));
                if (block is IQuestTimeBlock timed)
                    timed.SetStartTime(Deadline.Within(timed.StartTime, chronometer.TotalTime, 0));
                questsBlocks.Add(block);
            }
        // first those that ran out: what they had completed must not open anything
        foreach (var block in questsBlocks.FindAll(IsExpired))
            CheckQuest(block);
        questsBlocks.ForEach(block => block.ActivateNewQuests());
        chronometer.Ticked.Subscribe(_ => CheckQuestsByTime());
    }

    /// <summary>The block behind a renewed one moves into its place, and so has its turn a second later.</summary>
    void CheckQuestsByTime()
    {
        List<string>? renewed = null;
        for (var i = 0; i < questsBlocks.Count; i++)
            if (questsBlocks[i] is IQuestTimeBlock and IQuestBlock block && CheckQuest(block))
                (renewed ??= []).Add(block.Id);
        if (renewed != null)
            checkTimerUpdated.OnNext([.. renewed.Distinct()]);
    }

    /// <summary>True when the block had run out and a new one has taken its place.</summary>
    bool CheckQuest(IQuestBlock block)
    {
        if (!IsExpired(block))
        {
            block.ActivateNewQuests();
            return false;
        }
        if (GetConfig(block.Id) is not { } config)
            return false;
        questsBlocks.Remove(block);
        if (CreateBlock(config) is not { } next)
            return false;
        Begin(next);
        return true;
    }

    bool IsExpired(IQuestBlock block) =>
        LifetimeManager.IsBlockExpired(block) || block is IQuestTimeBlock timed && GetQuestBlockExpireTime(timed) < 1;

    IQuestBlockConfig? GetConfig(string blockId) => Module.QuestBlockConfigs.FirstOrDefault(c => c.Id == blockId);

    IQuestBlock? CreateBlock(IQuestBlockConfig config)
    {
        if (!ActivationVerifier.CanActivateBlock(config.Id) || QuestsFactory.CreateBlock(config) is not { } block)
            return null;
        block.Initialize(QuestConfigsFactory, QuestsFactory, ActivationVerifier, RewardsFeature);
        try
        {
            block.ApplyConfig(config);
        }
        catch (JsonException e)
        {
            // a file from a server must not stop the start
            Logger.Error(LogTag, $"The block \"{config.Id}\" is left out: {e.Message}");
            return null;
        }
        (block as IQuestTimeBlock)?.SetStartTime(chronometer.TotalTime);
        return block;
    }

    void Begin(IQuestBlock block)
    {
        questsBlocks.Add(block);
        block.ActivateNewQuests();
    }
}

public readonly record struct QuestRewardTakeData(string QuestId, string QuestBlockId);

public readonly record struct QuestBlockTabData(string Id, int Order);

public sealed class QuestsState
{
    [JsonPropertyName("blocks"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public Dictionary<string, JsonNode?>? Blocks { get; set; }

    [JsonPropertyName("keys_state")]
    public JsonNode? Keys { get; set; }
}

/// <summary>Offers new quests in a block for crystals.</summary>
public sealed class QuestsResetAlert(IQuestBlock questBlock, PDouble resetPrice) : Alert
{
    public IQuestBlock QuestBlock => questBlock;
    public PDouble ResetPrice => resetPrice;
}

public static class QuestsFeatureExtensions
{
    public static QuestsFeature? Quests(this IFeatureStorage storage) => storage.GetFeature<QuestsFeature>();
}
