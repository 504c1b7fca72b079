using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;

namespace Vendral.Game.Meta.Labs;

/// <summary>How far the player has come with one lab.</summary>
public sealed class LabInfo : PerkInfo<ConditionLabTask>, IPerk
{
    /// <summary>The level of a lab that was never looked at. An open one that has learnt nothing has -1.</summary>
    public const int Closed = -2;
    internal const string IsOpenKey = "isOpenGLab";
    const string LevelKey = "LabGlevel";

    readonly ConditionLabTasksContainer conditionsOpen;
    readonly int mainLabId;

    public LabInfo(LabBlueprint blueprint, int mainLabId, JsonNode? save)
        : base(blueprint.Id, [.. blueprint.UpgradeLevelBlueprint.Select(level => level.CreateLevel())])
    {
        (Blueprint, this.mainLabId) = (blueprint, mainLabId);
        conditionsOpen = blueprint.ConditionBlueprint.CreateTasksContainer();
        SaveComponents.Add(conditionsOpen);
        SaveComponents.LoadSaveData(save);
        LevelGlobalUpgrade = Math.Clamp(save.Int(LevelKey, Closed), Closed, MaxLevelUpgrades);
        IsOpenLabGlobal = save.Bool(IsOpenKey) || LevelGlobalUpgrade >= 0;
    }

    public LabBlueprint Blueprint { get; }
    public bool IsOpenLabGlobal { get; private set; }

    /// <summary>The last level that is learnt, counted from 0.</summary>
    public int LevelGlobalUpgrade { get; private set; }

    /// <summary>By any of its levels.</summary>
    public IEnumerable<UnitPropertyKey> RaisedProperties =>
        LevelContainers
            .SelectMany(level => level.Rewards.OfType<UnitPropertyUpgradeLabTask>())
            .Select(reward => reward.Key)
            .Distinct();

    /// <summary>For codes; the entity has to be made anew. The levels above it are to be learnt anew.</summary>
    public void SetLevelGlobalUpgrade(int level)
    {
        LevelGlobalUpgrade = Math.Clamp(level, Closed, MaxLevelUpgrades);
        IsOpenLabGlobal = level >= 0;
        foreach (var above in LevelContainers.Skip(LevelGlobalUpgrade + 1))
        foreach (var task in above.Conditions.OfType<ISaveComponent>())
            task.LoadSaveData(null);
    }

    public void SetupEntity(Entity entity)
    {
        entity.Set(new IdMainLab(mainLabId));
        entity.Set(new LabContainer(this, new(entity, LevelContainers)));
        Blueprint.SetupEntity(entity, this);
    }

    /// <summary>Whether it is open by now.</summary>
    public bool StartExecutionOpenConditionsProcess(Entity entity) =>
        IsOpenLabGlobal = IsOpenLabGlobal || conditionsOpen.AllHold(entity);

    /// <summary>Rises as far as the conditions of the next levels hold, and answers the level.</summary>
    public int StartExecutionConditionsLevelProcess(Entity entity)
    {
        var level = Math.Max(LevelGlobalUpgrade, -1);
        while (level < MaxLevelUpgrades && LevelContainers[level + 1].Conditions.AllHold(entity))
            level++;
        return LevelGlobalUpgrade = level;
    }

    public override JsonObject CreateSaveData()
    {
        var save = base.CreateSaveData();
        save[IsOpenKey] = IsOpenLabGlobal;
        save[LevelKey] = LevelGlobalUpgrade;
        return save;
    }
}

/// <summary>Whether the laboratory as a whole is open.</summary>
public sealed class MainLabInfo : IPerk
{
    readonly ConditionLabTasksContainer conditionsOpen;
    readonly SavedTasks saveComponents;

    public MainLabInfo(LabPropertiesConfig config, JsonNode? save)
    {
        Id = config.Id;
        conditionsOpen = new ConditionLabBlueprint(config.MainConditions).CreateTasksContainer();
        saveComponents = new("the main lab", conditionsOpen);
        saveComponents.LoadSaveData(save);
        IsOpenLabGlobal = save.Bool(LabInfo.IsOpenKey);
    }

    public int Id { get; }
    public bool IsOpenLabGlobal { get; private set; }

    string IPerk.Id => $"{Id}";

    public void SetOpenLabState(bool isOpen) => IsOpenLabGlobal = isOpen;

    public void SetupEntity(Entity entity) => entity.Set(new MainLabContainer(this));

    /// <summary>Whether it is open by now.</summary>
    public bool StartExecutionOpenConditionsProcess(Entity entity) =>
        IsOpenLabGlobal = IsOpenLabGlobal || conditionsOpen.AllHold(entity);

    public JsonObject CreateSaveData()
    {
        var save = saveComponents.CreateSaveData();
        save[LabInfo.IsOpenKey] = IsOpenLabGlobal;
        return save;
    }
}
