using Vendral.Game.Blueprints;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Bonuses;

public sealed class BonusBlueprint(BonusPropertyView data, OverridesContainer? otherOverrides = null)
    : Blueprint<BonusPropertyView, BonusBlueprintComponent>(data, otherOverrides)
{
    public ConditionBonusBlueprint ConditionBlueprint => new(Data.Conditions, Overrides);

    public ConditionBonusBlueprint? CancelConditionBlueprint =>
        Data.CancelConditions is { } conditions ? new(conditions, Overrides) : null;

    public IEnumerable<BonusUpgradeLevelBlueprint> UpgradeLevelBlueprint =>
        Data.LevelsUpgrades.Select(level => new BonusUpgradeLevelBlueprint(level, Overrides));

    public void SetupEntity(Entity entity, GBonusInfo bonus)
    {
        foreach (var component in Components)
            component.Create(entity, bonus);
    }
}

public sealed class ConditionBonusBlueprint(ConditionBonusBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<
        ConditionBonusBlueprintData,
        ConditionBonusComponent,
        ConditionBonusTask,
        ConditionBonusTasksContainer
    >(data, otherOverrides);

public sealed class BonusUpgradeLevelBlueprint(BonusUpgradesLevelBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<
        BonusUpgradesLevelBlueprintData,
        BonusUpgradeLevelRewardDataComponent,
        BonusUpgradeLevelTask,
        TasksContainer<BonusUpgradeLevelTask>
    >(data, otherOverrides)
{
    public PerkLevel<ConditionBonusTask> CreateLevel() =>
        new(
            new ConditionBonusBlueprint(Data.Conditions, Overrides).CreateTasksContainer(),
            CreateTasksContainer(),
            new TriggerBlueprint(Data.ActivationTriggers, Overrides).CreateTasksContainer()
        );
}

public sealed class ConditionBonusTasksContainer : TasksContainer<ConditionBonusTask>;
