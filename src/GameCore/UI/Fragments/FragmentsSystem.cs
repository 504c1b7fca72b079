using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>
/// Opens pages on one stack; every opening answers whether it did. A subject adds those that take arguments as
/// extension methods over <see cref="Show{T}"/>.
/// </summary>
public sealed class FragmentsSystem(FragmentsController fragmentsController)
{
    readonly List<ICustomFragmentProvider> customFragmentProviders = [];

    static IEnumerable<FragmentRow> Rows => ScreenTables.Current.Rows<FragmentRow>();

    public bool ShowFragment(Enum kind, FragmentOptions? options = null)
    {
        options ??= new();
        if (Rows.FirstOrDefault(r => r.Kind.Equals(kind)) is { } row)
            return row.OpensByKind?.Invoke(options) != false && Show(row, options, row.HandOver);
        Logger.Warning(nameof(FragmentsSystem), $"No subject has a page for {kind.GetType().Name}.{kind}.");
        return false;
    }

    /// <param name="handOver">Gives the page its arguments, after the step of its row and before its first hook.</param>
    public bool Show<T>(FragmentOptions? options = null, Action<T>? handOver = null)
        where T : Fragment
    {
        var row =
            Rows.FirstOrDefault(r => r.View == typeof(T))
            ?? throw new InvalidOperationException($"No subject has a row for {typeof(T).Name}.");
        return Show(row, options ?? new(), row.HandOver + (page => handOver?.Invoke((T)page)));
    }

    public bool ShowLanguages(FragmentOptions? options = null) => ShowFragment(CoreFragmentKind.Languages, options);

    public bool ShowDevMode(FragmentOptions? options = null) => ShowFragment(CoreFragmentKind.DebugMode, options);

    public bool ShowCustomFragment(string fragmentKey, CustomFragmentOptions? options = null)
    {
        options ??= new();
        if (FindCustomFragment(fragmentKey) is { } template)
            return Show(
                new CustomFragmentRow(fragmentKey, template, typeof(Fragment)),
                options,
                page => (page as IDataInjectingFragment)?.Inject(options.Data)
            );
        Logger.Warning(nameof(FragmentsSystem), $"No subject has a page \"{fragmentKey}\".");
        return false;
    }

    public bool CloseCurrentFragment() => fragmentsController.CloseCurrent();

    /// <summary>The providers that came before it are asked first.</summary>
    public void AddCustomFragmentProvider(ICustomFragmentProvider provider) => customFragmentProviders.Add(provider);

    public void RemoveCustomFragmentProvider(ICustomFragmentProvider provider) =>
        customFragmentProviders.Remove(provider);

    /// <summary>The template that the first provider has for the key, or else that of a subject's row.</summary>
    public string? FindCustomFragment(string fragmentKey) =>
        customFragmentProviders.Select(p => p.GetCustomFragment(fragmentKey)).FirstOrDefault(t => t != null)
        ?? ScreenTables.Current.Rows<CustomFragmentRow>().FirstOrDefault(r => r.Key == fragmentKey)?.Template;

    bool Show(ScreenRow row, FragmentOptions options, Action<Fragment>? handOver)
    {
        // until a page has come in, its button is still there for the second click of a double one
        if (Input.IsSecondClick && fragmentsController.CurrentFragment?.GetType() == row.View)
            return true;
        var fragment = row.Build<Fragment>(Scenes.Limbo);
        fragment.Inject(this, options);
        handOver?.Invoke(fragment);
        fragmentsController.AddFragment(fragment, options);
        return true;
    }
}

/// <summary>Gives every stack its opener.</summary>
public sealed class FragmentsSystemFactory(ExternalFragments externalFragments)
{
    /// <summary>A new opener is there: whoever has pages of his own adds a provider. Older ones stay as they are.</summary>
    public event Block<FragmentsSystem>? FragmentsSystemBuilding;

    public FragmentsSystem Create(FragmentsController fragmentsController)
    {
        var system = new FragmentsSystem(fragmentsController);
        system.AddCustomFragmentProvider(externalFragments);
        FragmentsSystemBuilding.SafeInvoke(system);
        return system;
    }
}
