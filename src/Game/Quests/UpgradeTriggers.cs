/*
 * Quest triggers that follow upgrades of heroes and castle properties. Each reads its phases from
 * TriggerData once and takes its goal from the entry at Phase. The first three are
 * CountQuestTriggers: Count gets the count so far and an event and returns the new count, and
 * Target is the goal. The last keeps no count and asks the game state whether its group is open.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Quests;

/// <summary>Any card at a level.</summary>
[QuestKind(QuestTriggerType.UpgradeAnyHeroToLevel, "UPGRADE_ANY_HERO_TO_LEVEL")]
public sealed class UpgradeAnyHeroToLevelQuestTrigger(TriggerData data) : CountQuestTrigger(data)
{
    readonly LazyInject<GameState> state = new();
    readonly List<int> levels = data.ConvertArrayTo<int>().Needed();

    protected override double Target => levels[Phase];

    /// <summary>An upgrade beyond what the player has is a developer's, and counts as one level.</summary>
    protected override double Count(double count, EventKey eventKey, object[] args)
    {
        // The count so far is among the levels, so progress does not fall and Max has a value even
        // when no hero is open.
        var reached = state.Value.HeroesState.HeroesOpen.Select(h => (double)h.Level).Append(count).Max();
        // With a best level of 4, an event for level 4 or lower leaves 4, and one for level 10
        // gives 5.
        return args.Any(a =>
            a is (EventArgsKey key, int level) && key == EventArgsKeys.UpgradeHero.level && level > reached
        )
            ? reached + 1
            : reached;
    }
}

/// <summary>One property of the castle at a level.</summary>
[QuestKind(QuestTriggerType.UpgradeMetaPropToLevel, "UPGRADE_META_PROP_TO_LEVEL_DESC")]
public sealed class UpgradeMetaPropToLevelQuestTrigger(TriggerData data) : CountQuestTrigger(data)
{
    readonly LazyInject<GameState> state = new();
    readonly LazyInject<IConfigsProvider> configs = new();
    readonly List<(string? Property, int Level)> phases = data.ConvertArrayTo<string, int>().Needed();

    protected override double Target => phases[Phase].Level;
    protected override string[] DescriptionValues =>
        [.. base.DescriptionValues, VNGC.Localization.Get(View?.NameKey ?? "")];
    /// <summary>
    /// Parsed anew at each use, so that it follows Phase.
    /// </summary>
    UnitPropertyKey Property => UnitPropertyKey.Parse(phases[Phase].Property.Needed());
    UnitPropertyView? View => configs.Value.GetConfig<UnitPropertiesConfig>().Needed().GetProperty(Property);

    /// <summary>
    /// The event only says when to look: the level is read from the state, so upgrades made before
    /// the phase count too. A property that the state does not know leaves the count as it is.
    /// </summary>
    protected override double Count(double count, EventKey eventKey, object[] args) =>
        eventKey == EventKeys.upgradeMetaProperty
            ? state.Value.MetaState.PropertiesInfo.GetProperty(Property)?.Level ?? count
            : count;
}

/// <summary>Upgrades of the properties of one category.</summary>
[QuestKind(QuestTriggerType.UpgradeMetaPropInCategory, "UPGRADE_META_PROP_IN_CATEGORY")]
public sealed class UpgradeMetaPropInCategoryQuestTrigger(TriggerData data) : CountQuestTrigger(data)
{
    readonly LazyInject<GameState> state = new();
    /// <summary>
    /// The count comes first here, unlike in the trigger above, where the level is second.
    /// </summary>
    readonly List<(int Count, UnitPropertyCategoryKey Category)> phases = data.ConvertArrayTo<int, string>()
        .Needed()
        .ConvertAll(phase => (phase.Item1, UnitPropertyCategoryKey.Parse(phase.Item2 ?? "")));

    /// <summary>Enough levels are left for all phases.</summary>
    public override bool IsWithinReach =>
        phases
            .GroupBy(phase => phase.Category, phase => phase.Count)
            .All(asked => LevelsLeft(asked.Key) >= asked.Sum());
    protected override double Target => phases[Phase].Count;
    protected override string[] DescriptionValues =>
        [.. base.DescriptionValues, VNGC.Localization.Get(CategoryView?.Name ?? "")];
    UnitPropertyCategory? CategoryView => FindCategory(phases[Phase].Category);

    /// <summary>
    /// Adds one for each matching argument, whatever the int in it. Only the current phase's
    /// category counts, so an upgrade for a later phase is not credited in advance.
    /// </summary>
    protected override double Count(double count, EventKey eventKey, object[] args) =>
        count
        + args.Count(a =>
            a is (EventArgsKey key, UnitPropertyKey, int, UnitPropertyCategoryKey category)
            && key == EventArgsKeys.UpgradeMetaProperty.data
            && category == phases[Phase].Category
        );

    UnitPropertyCategory? FindCategory(UnitPropertyCategoryKey key) =>
        state.Value.MetaState.CategoriesInfo.GetPropertyCategory(key);

    /// <summary>
    /// IsWithinReach compares this with the sum over all phases of the category: phases of 3 and 5
    /// need 8. An unknown category has 0.
    /// </summary>
    int LevelsLeft(UnitPropertyCategoryKey category)
    {
        // Distinct, as a property that stands in two groups would otherwise add its levels twice.
        var keys = FindCategory(category)?.Groups.SelectMany(group => group.Properties).Distinct() ?? [];
        return keys.Select(state.Value.MetaState.PropertiesInfo.GetProperty).Sum(property => property?.LevelsLeft ?? 0);
    }
}

/// <summary>A group of castle properties is open.</summary>
[QuestKind(QuestTriggerType.OpenMetaGroupProperty, "OPEN_META_GROUP_PROPERTY")]
public sealed class OpenMetaGroupPropertyQuestTrigger(TriggerData data) : ProgressQuestsTrigger(data)
{
    readonly LazyInject<GameState> state = new();
    readonly List<(UnitPropertyCategoryKey Category, string? Group)> phases = data.ConvertArrayTo<string, string>()
        .Needed()
        .ConvertAll(phase => (UnitPropertyCategoryKey.Parse(phase.Item1 ?? ""), phase.Item2));

    public override bool IsSuccess => Categories.IsOpenGroup(phases[Phase].Category, phases[Phase].Group.Needed());
    public override float GetProgress => IsSuccess ? 1 : 0;
    public override string GetProgressText => IsSuccess ? "1/1" : "0/1";
    protected override string[] DescriptionValues
    {
        get
        {
            var (category, group) = phases[Phase];
            var view = Categories.GetPropertyCategory(category)?.Groups.FirstOrDefault(g => g.Id == group);
            return [VNGC.Localization.Get(view?.Name ?? "")];
        }
    }
    PropertiesCategoriesInfo Categories => state.Value.MetaState.CategoriesInfo;

    /// <summary>
    /// A group that is open already is reported only at the next upgradeMetaCategory event, though
    /// IsSuccess and the progress show it at once.
    /// </summary>
    public override bool OnEvent(EventKey eventKey, object[] args) =>
        eventKey == EventKeys.upgradeMetaCategory && IsSuccess;

    /// <summary>
    /// Nothing to clear between phases, as progress is read from the state.
    /// </summary>
    protected override void EndPhase() { }
}
