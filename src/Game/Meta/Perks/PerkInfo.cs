using System.Text.Json.Nodes;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Meta.Perks;

/// <summary>
/// What a lab and a global bonus have in common: levels that hold under conditions and then give rewards. It owns the
/// tasks, and with them all that is saved; its entity can be made anew at any time.
/// </summary>
public abstract class PerkInfo<TCondition>(string id, IReadOnlyList<PerkLevel<TCondition>> levels)
    where TCondition : PerkCondition
{
    public string Id => id;
    public IReadOnlyList<PerkLevel<TCondition>> LevelContainers => levels;
    public int MaxLevelUpgrades => levels.Count - 1;

    protected SavedTasks SaveComponents { get; } =
        new(id, levels.SelectMany(level => level.Conditions.Concat<object>(level.Rewards)));

    /// <summary>Null, as the next one, for a level that it does not have.</summary>
    public T? GetConditionOpenLvl<T>(int level)
        where T : class => levels.ElementAtOrDefault(level)?.Conditions.Find<T>();

    public T? GetUpgradeLevelTask<T>(int level)
        where T : class => levels.ElementAtOrDefault(level)?.Rewards.OfType<T>().FirstOrDefault();

    /// <summary>After the last level comes the last one again.</summary>
    public int GetNextLevel(int level) => Math.Min(Math.Max(level + 1, 0), MaxLevelUpgrades);

    public virtual JsonObject CreateSaveData() => SaveComponents.CreateSaveData();
}

public abstract record PerkLevel(IReadOnlyList<PerkReward> Rewards, TriggerTasksContainer Triggers);

public sealed record PerkLevel<TCondition>(
    TasksContainer<TCondition> Conditions,
    IReadOnlyList<PerkReward> Rewards,
    TriggerTasksContainer Triggers
) : PerkLevel(Rewards, Triggers)
    where TCondition : PerkCondition;
