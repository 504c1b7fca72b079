using System.Reflection;

namespace Vendral.Game.Blueprints;

/// <summary>Finds overrides that change nothing: no component has their id and such a field.</summary>
static class LostOverrides
{
    /// <param name="data">All of it is made already.</param>
    public static IEnumerable<Fault> Find(DataSet data)
    {
        var components = data.Made.OfType<Component>().ToLookup(component => component.Id);
        return from blueprint in data.Made.OfType<BlueprintData>()
            from change in blueprint.Overrides
            where !components[change.Id].Any(component => Takes(component, change))
            select new Fault("blueprints", 0, $"{blueprint.Id} overrides {change.Id}.{change.Title}, which is nowhere");
    }

    static bool Takes(Component component, OverrideData change) =>
        component
            .GetType()
            .GetProperty(change.Title, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)
            is { PropertyType: var type }
        && (change.BoxedValue is not { } value || type.IsInstanceOfType(value) || type.IsEnum && value is int);
}
