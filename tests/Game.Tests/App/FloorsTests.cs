/*
 * Keeps the folders of the game in layers, by reading with reflection which types each type names.
 * ReferencesOf collects them from signatures and method bodies, Parts takes composed types apart,
 * and Floor turns a namespace into a height. The test compares the references that go upwards with
 * the listed exceptions.
 */
using System.Reflection;
using Vendral.Game.State;

namespace Vendral.Game.Tests;

/// <summary>Each folder of the game knows only those before it.</summary>
public sealed class FloorsTests
{
    /// <summary>
    /// The order is the rule: a type may name types with the same or a smaller index. A name is the
    /// third part of a namespace, so Vendral.Game.Battle is "Battle".
    /// </summary>
    static readonly string[] floors =
    [
        "Scenery",
        "Data",
        "Utils",
        "Blueprints",
        "State",
        "Meta",
        "Pools",
        "Quests",
        "Arena",
        "Clans",
        "Seasonal",
        "Battle",
        "UI",
        "Checks",
        "App",
    ];

    /// <summary>Who reaches up, by the floor that he reaches. The list only gets shorter.</summary>
    static readonly Dictionary<string, string> exceptions = new()
    {
        ["Blueprints"] = "ExtrasConfig",
        ["Meta"] = "ChestsState GameState ShopState",
        ["Quests"] = "GameState HeroesManager MetaUpgradeManager MineManager TimerLabConditionTask",
        ["Clans"] = "MineManager",
        ["Battle"] = """
            ArenaManager BlueprintsConfig ClanCards EcsComponent`2 ExactComponent`1 GBonusUpgradeManager
            GameState KillQuestTrigger LabCodeAdapter LabsUpgradeManager LocationBonusConditionTask LocationView
            LocationWaveLabConditionComponent LocationWaveLabConditionTask MetaUpgradeManager
            ObstacleBlueprintData OpenAction ProjectileBlueprint QuestsManager RandomActionTasksContainer
            SkillBlueprint StorylineState TakeBattleCurrencyEventModule TasksContainer`1 TimeManager
            UnitBlueprint UnitBlueprintData UnusedKinds UpgradeEntityData
            """,
        ["UI"] = "BattlePreloadController BattleSequences Carousel ClanCards Programme SfxManager VersusAward",
    };

    [Fact]
    public void Nobody_reaches_up_who_did_not_before()
    {
        var reaching =
            from type in typeof(GameState).Assembly.GetTypes()
            from other in ReferencesOf(type)
            where Floor(type) >= 0 && Floor(other) > Floor(type)
            select (floors[Floor(other)], Outermost(type).Name);

        // The lists must be equal, so an exception that is no longer needed fails the test just as
        // a new reach upwards does.
        Assert.Equal(
            from floor in exceptions
            from name in floor.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
            orderby floor.Key, name
            select (floor.Key, name),
            reaching.Distinct().Order()
        );
    }

    /// <summary>
    /// Gives -1 for a namespace that is not listed or too short, and the query then passes over the
    /// type on either side.
    /// </summary>
    static int Floor(Type type) => Array.IndexOf(floors, Outermost(type).Namespace?.Split('.').ElementAtOrDefault(2));

    /// <summary>
    /// Nested types count as the one that holds them, so a finding carries a name that can be
    /// listed.
    /// </summary>
    static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    /// <summary>All in the game that its signatures and its code name.</summary>
    static IEnumerable<Type> ReferencesOf(Type type)
    {
        const BindingFlags own =
            BindingFlags.Instance
            | BindingFlags.Static
            | BindingFlags.Public
            | BindingFlags.NonPublic
            | BindingFlags.DeclaredOnly;
        var named = new List<Type?> { type.BaseType };
        named.AddRange(type.GetInterfaces());
        named.AddRange(type.GetFields(own).Select(field => field.FieldType));
        // MethodBase takes in constructors as well as methods. Constructors have no return type;
        // the null that they add is dropped at the end.
        foreach (var method in type.GetMembers(own).OfType<MethodBase>())
        {
            named.AddRange(method.GetParameters().Select(parameter => parameter.ParameterType));
            named.Add((method as MethodInfo)?.ReturnType);
            foreach (var member in CodeReader.MembersIn(method))
            {
                named.Add(member as Type ?? member.DeclaringType);
                // In a call such as Rent<Node> the type argument may appear nowhere else.
                if (member is MethodInfo { IsGenericMethod: true } call)
                    named.AddRange(call.GetGenericArguments());
            }
        }
        return named.OfType<Type>().SelectMany(Parts).Where(part => part.Assembly == type.Assembly);
    }

    /// <summary>
    /// List&lt;Clip[]&gt; yields Clip and the list itself: arrays and references give way to their
    /// element, and generic parameters yield nothing.
    /// </summary>
    static IEnumerable<Type> Parts(Type type) =>
        type.IsGenericParameter ? []
        : type.GetElementType() is { } item ? Parts(item)
        : type.GetGenericArguments().SelectMany(Parts).Append(type);
}
