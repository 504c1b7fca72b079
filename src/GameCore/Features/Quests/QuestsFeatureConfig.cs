using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Quests;

public sealed class QuestsFeatureConfig : FeatureConfig
{
    public const string ParamsFileName = "quest_blocks.json";

    public QuestsFeatureViewConfig ViewConfig { get; init; } = new();

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<DefaultQuestsFeatureParams>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new QuestsFeature(this);
}

/// <summary>What the game brings to the page of the quests.</summary>
public sealed class QuestsFeatureViewConfig
{
    public AddressableSprite? Background { get; init; }
    public AddressableSprite? DecorImage { get; init; }
    public AddressableSprite? KeyImage { get; init; }

    /// <summary>The template of the picture on a quest's row.</summary>
    public string QuestChestPrefab { get; init; } = "";

    /// <summary>The template of the picture of a block's chest.</summary>
    public string BlockChestPrefab { get; init; } = "";
    public List<QuestsTabView> QuestTabViewConfigs { get; init; } = [];
}

public sealed class QuestsTabView
{
    /// <summary>The id of the block.</summary>
    public string BlockType { get; init; } = "";
    public LocalizeKey? TabLocalizationKey { get; init; }
}
