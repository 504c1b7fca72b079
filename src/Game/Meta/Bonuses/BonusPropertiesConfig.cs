using Vendral.Game.Blueprints;
using Vendral.Game.Meta.Perks;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>The global bonuses as authors write them: what the player switches on for a while, in battle and out of it.</summary>
public sealed class BonusPropertiesConfig : BaseConfig
{
    public IReadOnlyList<BonusPropertyView> BonusProperties { get; init; } = [];
}

/// <summary>One bonus. Its title is the key of its name.</summary>
public sealed class BonusPropertyView : BlueprintData<BonusBlueprintComponent>
{
    /// <summary>It opens when all of them hold.</summary>
    public ConditionBonusBlueprintData Conditions { get; init; } = new();

    /// <summary>It stays open while one of them holds; without the list for ever.</summary>
    public ConditionBonusBlueprintData? CancelConditions { get; init; }
    public IReadOnlyList<BonusUpgradesLevelBlueprintData> LevelsUpgrades { get; init; } = [];
}

/// <summary>Its components are its rewards, which are withheld while its conditions do not hold.</summary>
public sealed class BonusUpgradesLevelBlueprintData : BlueprintData<BonusUpgradeLevelRewardDataComponent>
{
    public ConditionBonusBlueprintData Conditions { get; init; } = new();
    public TriggerBlueprintData ActivationTriggers { get; init; } = new();
}

public sealed class ConditionBonusBlueprintData : BlueprintData<ConditionBonusComponent>;

/// <summary>Puts something on the bonus's entity.</summary>
[Kind(Suffix = "Component")]
public abstract class BonusBlueprintComponent : Blueprints.Component
{
    public abstract void Create(Entity entity, GBonusInfo bonus);
}

[Kind(Suffix = "Component")]
public abstract class ConditionBonusComponent : TaskComponent<ConditionBonusTask>
{
    /// <summary>A bonus that opens by such a condition is not listed before it does.</summary>
    public bool IsHidden { get; init; }
}

[Kind(Suffix = "Component")]
public abstract class BonusUpgradeLevelRewardDataComponent : TaskComponent<BonusUpgradeLevelTask>;

public abstract class ConditionBonusTask(ConditionBonusComponent component) : PerkCondition(component.Id)
{
    public bool IsHidden { get; } = component.IsHidden;

    /// <summary>The bonus has ended.</summary>
    public virtual void Cancel(Entity invoker, Entity skill, World world) { }
}

public abstract class BonusUpgradeLevelTask(string id) : PerkReward(id);
