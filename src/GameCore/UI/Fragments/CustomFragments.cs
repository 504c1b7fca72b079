using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>Knows pages by a key, for which the framework has no kind.</summary>
public interface ICustomFragmentProvider
{
    /// <summary>Its template; null for a key of somebody else.</summary>
    string? GetCustomFragment(string fragmentKey);
}

/// <summary>A page that wants what its opener put into <see cref="CustomFragmentOptions.Data"/>.</summary>
public interface IDataInjectingFragment
{
    /// <summary>Before its first hook.</summary>
    void Inject(IReadOnlyDictionary<string, object> data);
}

public sealed class CustomFragmentOptions : FragmentOptions
{
    public Dictionary<string, object> Data { get; init; } = [];
}

/// <summary>A list of such pages. Of two with one key the later counts.</summary>
public sealed class ExternalFragments : ICustomFragmentProvider, ILoaded
{
    Dictionary<string, string>? fragmentsCache;

    public FragmentWithKey[] CustomFragments { get; init; } = [];

    public string? GetCustomFragment(string fragmentKey) => (fragmentsCache ??= Index()).GetValueOrDefault(fragmentKey);

    public void Loaded()
    {
        foreach (var entry in Check.Running ? CustomFragments : [])
            if (new CustomFragmentRow(entry.Key, entry.Fragment, typeof(Fragment)).FindFault() is { } fault)
                Check.Report(new("config", 0, $"fragment \"{entry.Key}\": {fault}"));
    }

    Dictionary<string, string> Index()
    {
        var templates = new Dictionary<string, string>();
        foreach (var (index, entry) in CustomFragments.Index())
            if (entry.Key.Length > 0 && Assets.Exists(entry.Fragment))
                templates[entry.Key] = entry.Fragment;
            else
                Logger.Error(nameof(ExternalFragments), $"No key or custom fragment with index = {index}");
        return templates;
    }
}

public sealed class FragmentWithKey
{
    public string Key { get; init; } = "";

    /// <summary>Its template.</summary>
    public string Fragment { get; init; } = "";
}
