using Vendral.Toolkit.Members;

namespace Vendral.Toolkit.Graphs;

/// <summary>A port as a member declares it.</summary>
sealed record PortTemplate(string Name, Type? ValueType, PortRules Rules);

/// <summary>The ports that each class of nodes declares, looked up once.</summary>
sealed class NodeCache
{
    readonly Dictionary<Type, List<PortTemplate>> templates = [];

    /// <summary>Inputs come first.</summary>
    public static List<PortTemplate> TemplatesOf(Type type)
    {
        var known = Context.Current.Part<NodeCache>().templates;
        return known.TryGetValue(type, out var found) ? found : known[type] = Search(type);
    }

    static List<PortTemplate> Search(Type type) =>
        [
            .. ReflectionUtils
                .GetMembersByAttribute<PortAttribute>(type)
                .Select(m => new PortTemplate(m.Path, m.ReturnType, m.GetAttribute<PortAttribute>().Needed().Rules))
                .OrderBy(template => template.Rules.Direction),
        ];
}
