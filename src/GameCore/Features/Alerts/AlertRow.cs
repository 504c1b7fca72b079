using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>The view of the alerts of one class, and of derived ones that have no row of their own.</summary>
public sealed record AlertRow(Type AlertClass, string Template, Type View)
    : ScreenRow($"alert {AlertClass.Name}", Template, View)
{
    public Predicate<Alert>? When { get; init; }
    public Action<AlertController, Alert>? ExtraStep { get; init; }

    public override bool Hides(ScreenRow later) => When == null && base.Hides(later);

    protected override string? FindMisfit(Component view) =>
        ((AlertController)view).AlertClass.IsAssignableFrom(AlertClass) ? null : $"a {View.Name} cannot show it";
}

public static class AlertRows
{
    /// <param name="when">Where one class has several looks: the first row that agrees counts.</param>
    /// <param name="extraStep">Runs once the view has its alert.</param>
    public static void Alert<TAlert, TView>(
        this ScreenTables tables,
        string template,
        Predicate<TAlert>? when = null,
        Action<TView, TAlert>? extraStep = null
    )
        where TAlert : Alert
        where TView : AlertController =>
        tables.Add(
            new AlertRow(typeof(TAlert), template, typeof(TView))
            {
                When = when == null ? null : alert => when((TAlert)alert),
                ExtraStep = (view, alert) => extraStep?.Invoke((TView)view, (TAlert)alert),
            }
        );

    /// <summary>A derived class goes before its base, in whatever order their subjects came.</summary>
    internal static AlertRow? RowOf(this ScreenTables tables, Alert alert)
    {
        for (var type = alert.GetType(); type != null; type = type.BaseType)
            foreach (var row in tables.Rows<AlertRow>())
                if (row.AlertClass == type && row.When?.Invoke(alert) != false)
                    return row;
        return null;
    }
}
