using System.Reflection;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// Makes a class a kind of task that quests can set; it is found by itself. The class says what is counted, and takes
/// the <see cref="TriggerData"/>.
/// </summary>
/// <param name="type">Its name stands in the balance, its number is for servers.</param>
/// <param name="text">The text that describes it, without what all of them begin with.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class QuestKindAttribute(QuestTriggerType type, string text) : Attribute
{
    static readonly Dictionary<QuestTriggerType, Type> classes = typeof(QuestKindAttribute)
        .Assembly.GetTypes()
        .Where(c => c.IsSubclassOf(typeof(ProgressQuestsTrigger)) && !c.IsAbstract)
        .ToDictionary(c => Of(c).Type);

    public QuestTriggerType Type => type;
    public string TextKey => $"9_Quests/QUEST_{text}";

    public static IEnumerable<QuestKindAttribute> All => classes.Values.Select(Of);

    public static QuestKindAttribute Of(Type task) =>
        task.GetCustomAttribute<QuestKindAttribute>()
        ?? throw new InvalidOperationException($"{task.Name} does not say which kind of task it is.");

    /// <summary>Null where no class is of this kind.</summary>
    public static ProgressQuestsTrigger? Create(TriggerData data) =>
        classes.TryGetValue(data.TriggerType, out var task)
            ? ReflectionUtils.CreateByType<ProgressQuestsTrigger>(task, data)
            : null;
}
