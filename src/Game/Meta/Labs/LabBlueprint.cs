/*
 * Turns the data of a lab into its conditions, its levels and the components of its entity.
 * LabBlueprint is the entry: it passes its Overrides to the blueprints it makes, and a level
 * passes its own on to its conditions and triggers. The task containers themselves come from the
 * generic base classes.
 */
using Vendral.Game.Blueprints;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Labs;

public sealed class LabBlueprint(LabPropertyView data, OverridesContainer? otherOverrides = null)
    : Blueprint<LabPropertyView, LabBlueprintComponent>(data, otherOverrides)
{
    public ConditionLabBlueprint ConditionBlueprint => new(Data.Conditions, Overrides);

    /// <summary>
    /// Lazy and not kept: a second enumeration makes new level blueprints.
    /// </summary>
    public IEnumerable<LabUpgradeLevelBlueprint> UpgradeLevelBlueprint =>
        Data.LevelsUpgrades.Select(level => new LabUpgradeLevelBlueprint(level, Overrides));

    public void SetupEntity(Entity entity, LabInfo lab)
    {
        foreach (var component in Components)
            component.Create(entity, lab);
    }
}

public sealed class ConditionLabBlueprint(ConditionLabBlueprintData data, OverridesContainer? otherOverrides = null)
    : TaskBlueprint<ConditionLabBlueprintData, ConditionLabComponent, ConditionLabTask, ConditionLabTasksContainer>(
        data,
        otherOverrides
    );

public sealed class LabUpgradeLevelBlueprint(LabUpgradesLevelBlueprintData data, OverridesContainer? otherOverrides)
    : TaskBlueprint<
        LabUpgradesLevelBlueprintData,
        LabUpgradeLevelRewardDataComponent,
        LabUpgradeLevelTask,
        TasksContainer<LabUpgradeLevelTask>
    >(data, otherOverrides)
{
    /// <summary>
    /// The level's own tasks come from the base class, while conditions and triggers each get a
    /// blueprint of their own, made anew at every call.
    /// </summary>
    public PerkLevel<ConditionLabTask> CreateLevel() =>
        new(
            new ConditionLabBlueprint(Data.Conditions, Overrides).CreateTasksContainer(),
            CreateTasksContainer(),
            new TriggerBlueprint(Data.ActivationTriggers, Overrides).CreateTasksContainer()
        );
}

public sealed class ConditionLabTasksContainer : TasksContainer<ConditionLabTask>;
