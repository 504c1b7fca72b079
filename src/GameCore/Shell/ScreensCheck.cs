using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Routing;

namespace Vendral.GameCore.Shell;

/// <summary>Finds the pages, alerts, panels and fragments that would fail when they are opened.</summary>
public static class ScreensCheck
{
    public static void Run(Action<Fault> report)
    {
        var tables = ScreenTables.Current;
        foreach (var fault in tables.Faults().Concat(MissingRows(tables, tables.Classes)))
            report(fault);
    }

    public static IEnumerable<Fault> MissingRows(ScreenTables tables, IEnumerable<Type> classes) =>
        from type in classes
        where HasRow(tables, type) == false
        select new Fault($"{type.Name}.cs", 0, $"{type.Name} has no row in any {nameof(ISubjectScreens)}");

    /// <summary>Null for a class that needs none: the game's own alerts and pages may come from its providers.</summary>
    static bool? HasRow(ScreenTables tables, Type type)
    {
        if (type.IsSubclassOf(typeof(Alert)) && !type.IsSubclassOf(typeof(GameAlert)))
            return tables.Rows<AlertRow>().Any(row => row.AlertClass.IsAssignableFrom(type));
        if (
            type.IsSubclassOf(typeof(CorePanel))
            || type.IsSubclassOf(typeof(CoreFragment))
            || type.IsSubclassOf(typeof(RoutContainer))
        )
            return tables.Rows<ScreenRow>().Any(row => row.View == type);
        return null;
    }
}
