namespace Vendral.GameCore.UI.Panels;

/// <summary>What an opening has to do with <see cref="PanelsController.IsShowed"/>.</summary>
public enum ShownFlag
{
    /// <summary>Neither asks for it nor sets it.</summary>
    Untouched,
    Set,

    /// <summary>Opens nothing where it is set, and else sets it.</summary>
    RefusedWhenShown,
}

/// <summary>The template of a panel's class.</summary>
public sealed record PanelRow(string Template, Type View, ShownFlag Flag)
    : ScreenRow($"panel {View.Name}", Template, View);

public static class PanelRows
{
    public static void Panel<T>(this ScreenTables tables, string template, ShownFlag flag)
        where T : CorePanel => tables.Add(new PanelRow(template, typeof(T), flag));
}
