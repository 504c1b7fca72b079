namespace Vendral.GameCore.UI.Fragments;

/// <summary>The page of one kind.</summary>
public sealed record FragmentRow(Enum Kind, string Template, Type View)
    : ScreenRow($"fragment {Kind.GetType().Name}.{Kind}", Template, View)
{
    public Predicate<FragmentOptions>? OpensByKind { get; init; }
    public Action<Fragment>? HandOver { get; init; }

    /// <summary>A stack could not tell two pages of one number apart, and an opening not two of one class.</summary>
    public override bool Hides(ScreenRow later) => later is FragmentRow other && (other.Id == Id || other.View == View);

    int Id => FragmentKindUtils.GetFragmentId(Kind);

    protected override string? FindMisfit(Component view) =>
        ((Fragment)view).FragmentId == Id ? null : $"{View.Name} says that it is of another kind";
}

/// <summary>A page that is opened by a text.</summary>
public sealed record CustomFragmentRow(string Key, string Template, Type View)
    : ScreenRow($"fragment \"{Key}\"", Template, View);

public static class FragmentRows
{
    /// <param name="opensByKind">
    /// Refuses options that do not tell the page enough. One that needs arguments refuses all, and is opened through
    /// <see cref="FragmentsSystem.Show{T}"/>.
    /// </param>
    /// <param name="handOver">Gives the page what it needs at every opening, before its first hook.</param>
    public static void Fragment<T>(
        this ScreenTables tables,
        Enum kind,
        string template,
        Predicate<FragmentOptions>? opensByKind = null,
        Action<T>? handOver = null
    )
        where T : Fragment =>
        tables.Add(
            new FragmentRow(kind, template, typeof(T))
            {
                OpensByKind = opensByKind,
                HandOver = page => handOver?.Invoke((T)page),
            }
        );

    public static void CustomFragment<T>(this ScreenTables tables, string key, string template)
        where T : Fragment => tables.Add(new CustomFragmentRow(key, template, typeof(T)));
}
