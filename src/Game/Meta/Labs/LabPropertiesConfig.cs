using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

/// <summary>The laboratory as authors write it.</summary>
public sealed class LabPropertiesConfig : BaseConfig
{
    readonly AddressableSprite icon = new("");

    /// <summary>Of the main lab, which is the laboratory as a whole.</summary>
    public int Id { get; init; }

    /// <summary>How many labs may learn at a time, and how many more for a subscriber.</summary>
    public int LimitLearn { get; init; } = 1;
    public int LimitLearnSubBonus { get; init; } = 1;
    public AddressableSprite Icon => icon.TransientInstance;
    public ConditionLabBlueprintData MainConditions { get; init; } = new();
    public IReadOnlyList<LabPropertyView> LabProperties { get; init; } = [];
}

/// <summary>One line of research: when it opens, and its levels, which are learnt one after the other.</summary>
public sealed class LabPropertyView : BlueprintData<LabBlueprintComponent>
{
    /// <summary>One of <see cref="LabPropertyKeys"/>, if it has one.</summary>
    public LabPropertyKey Key { get; init; } = new();
    public ConditionLabBlueprintData Conditions { get; init; } = new();
    public IReadOnlyList<LabUpgradesLevelBlueprintData> LevelsUpgrades { get; init; } = [];
}

/// <summary>Its components are its rewards.</summary>
public sealed class LabUpgradesLevelBlueprintData : BlueprintData<LabUpgradeLevelRewardDataComponent>
{
    public ConditionLabBlueprintData Conditions { get; init; } = new();
    public TriggerBlueprintData ActivationTriggers { get; init; } = new();
}

public sealed class ConditionLabBlueprintData : BlueprintData<ConditionLabComponent>;

/// <summary>Puts something on the lab's entity.</summary>
[Kind(Suffix = "Component")]
public abstract class LabBlueprintComponent : Blueprints.Component
{
    public abstract void Create(Entity entity, LabInfo lab);
}

[Kind(Suffix = "Component")]
public abstract class ConditionLabComponent : TaskComponent<ConditionLabTask>;

[Kind(Suffix = "Component")]
public abstract class LabUpgradeLevelRewardDataComponent : TaskComponent<LabUpgradeLevelTask>;

/// <summary>Once met, it stays met.</summary>
public abstract class ConditionLabTask(string id) : PerkCondition(id);

public abstract class LabUpgradeLevelTask(string id) : PerkReward(id);
