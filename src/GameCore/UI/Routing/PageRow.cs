using System.Runtime.CompilerServices;

namespace Vendral.GameCore.UI.Routing;

/// <summary>A page, or a window over one, which the router opens by its key.</summary>
public sealed record PageRow(RoutData Data, Type View) : ScreenRow($"page {Data.Title}", Data.Asset, View)
{
    public override bool Hides(ScreenRow later) => later is PageRow page && page.Data.Id == Data.Id;
}

public static class PageTable
{
    /// <param name="hidesPrevious">The page below is not seen meanwhile.</param>
    public static void Page<T>(
        this ScreenTables tables,
        RoutKey key,
        string template,
        bool hidesPrevious = true,
        [CallerArgumentExpression(nameof(key))] string name = ""
    )
        where T : RoutContainer =>
        tables.Add(
            new PageRow(new BaseRoutData(key, NameIn(name), template) { HidePrevRout = hidesPrevious }, typeof(T))
        );

    /// <summary>Stands over all pages, unless it has a place of its own in the drawing order.</summary>
    public static void Window<T>(
        this ScreenTables tables,
        RoutKey key,
        string template,
        int? order = null,
        [CallerArgumentExpression(nameof(key))] string name = ""
    )
        where T : RoutContainer =>
        tables.Add(
            new PageRow(
                new AlertRoutData(key, NameIn(name), template) { HidePrevRout = false, SortOrder = order },
                typeof(T)
            )
        );

    /// <summary>"main" for Keys.Battle.main.</summary>
    static string NameIn(string expression) => expression[(expression.LastIndexOf('.') + 1)..].Trim('"');
}
