using System.Text.Json.Nodes;
using Vendral.Game.Meta.Perks;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>One global bonus of the player. Only its conditions are saved: whether it runs follows from them.</summary>
public sealed class GBonusInfo : PerkInfo<ConditionBonusTask>, IPerk
{
    public GBonusInfo(BonusBlueprint blueprint, JsonNode? save)
        : base(blueprint.Id, [.. blueprint.UpgradeLevelBlueprint.Select(level => level.CreateLevel())])
    {
        Blueprint = blueprint;
        ActivationCondition = blueprint.ConditionBlueprint.CreateTasksContainer();
        CancelCondition = blueprint.CancelConditionBlueprint?.CreateTasksContainer();
        IsHidden = ActivationCondition.Any(condition => condition.IsHidden);
        SaveComponents.Add(ActivationCondition.Concat(CancelCondition ?? []));
        SaveComponents.LoadSaveData(save);
    }

    public BonusBlueprint Blueprint { get; }
    public ConditionBonusTasksContainer ActivationCondition { get; }
    public ConditionBonusTasksContainer? CancelCondition { get; }

    /// <summary>It is not offered, and listed only while it is open.</summary>
    public bool IsHidden { get; }

    public void SetupEntity(Entity entity)
    {
        entity.Set(new GBonusContainer(this, new(entity, LevelContainers)));
        Blueprint.SetupEntity(entity, this);
    }

    /// <summary>Whether it opens now.</summary>
    public bool StartExecutionCheckActivateProcess(Entity entity) => ActivationCondition.AllHold(entity);

    /// <summary>Whether it stays open.</summary>
    public bool StartCheckCancelToActivate(Entity entity) => CancelCondition?.AnyHolds(entity) ?? true;

    /// <summary>The last level of whose conditions one holds, or that has none; else -1.</summary>
    public int StartExecutionConditionsLevelProcess(Entity entity)
    {
        if (LevelContainers.Count > 1)
            DebugUtils.Error(nameof(GBonusInfo), "support only one lvl container");
        var level = -1;
        for (var i = 0; i < LevelContainers.Count; i++)
            if (
                LevelContainers[i].Conditions is var conditions
                && (conditions.Count == 0 || conditions.AnyHolds(entity))
            )
                level = i;
        return level;
    }

    /// <summary>Whether the rewards of a level apply: all its conditions hold.</summary>
    public bool RewardCheckCancelContainer(int level, Entity entity)
    {
        if (level < 0)
            return false;
        if (LevelContainers.Count > 1)
            DebugUtils.Error(nameof(GBonusInfo), $"Bonus Id {Id} error count lvl container. Available only 1");
        return LevelContainers[Math.Min(level, MaxLevelUpgrades)].Conditions.AllHold(entity);
    }

    /// <summary>It has ended: what opened it has to happen anew.</summary>
    public void CancelConditions(Entity entity)
    {
        var ofLevels = LevelContainers.SelectMany(level => level.Conditions);
        foreach (var condition in ofLevels.Concat(ActivationCondition).Concat(CancelCondition ?? []))
            condition.Cancel(entity, entity, entity.World);
    }
}
