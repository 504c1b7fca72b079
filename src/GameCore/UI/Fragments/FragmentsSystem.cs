using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Screens;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>Opens pages on one stack. Every opening answers whether there was such a page.</summary>
public sealed class FragmentsSystem(FragmentsController fragmentsController, CoreFragments coreFragments)
{
    readonly List<ICustomFragmentProvider> customFragmentProviders = [];

    public bool ShowFragment(CoreFragmentKind kind, FragmentOptions? options = null) =>
        Show(coreFragments.Find(kind), options ?? new());

    public bool ShowSettings(FragmentOptions? options = null) => ShowFragment(CoreFragmentKind.Settings, options);

    public bool ShowLanguages(FragmentOptions? options = null) => ShowFragment(CoreFragmentKind.Languages, options);

    public bool ShowDevMode(FragmentOptions? options = null) => ShowFragment(CoreFragmentKind.DebugMode, options);

    public bool ShowCustomFragment(string fragmentKey, CustomFragmentOptions? options = null) =>
        Show(FindCustomFragment(fragmentKey), options ?? new());

    public bool CloseCurrentFragment() => fragmentsController.CloseCurrent();

    /// <summary>It is asked after those that are there.</summary>
    public void AddCustomFragmentProvider(ICustomFragmentProvider provider) => customFragmentProviders.Add(provider);

    public void RemoveCustomFragmentProvider(ICustomFragmentProvider provider) =>
        customFragmentProviders.Remove(provider);

    /// <summary>The template that the first provider has for the key.</summary>
    public string? FindCustomFragment(string fragmentKey) =>
        customFragmentProviders.Select(p => p.GetCustomFragment(fragmentKey)).FirstOrDefault(t => t != null);

    bool Show(string? template, FragmentOptions options)
    {
        if (template == null)
            return false;
        var fragment = Templates.Build<Fragment>(template, Scenes.Limbo);
        fragment.Inject(this, options);
        if (options is CustomFragmentOptions custom)
            (fragment as IDataInjectingFragment)?.Inject(custom.Data);
        fragmentsController.AddFragment(fragment, options);
        return true;
    }
}

/// <summary>Gives every stack its opener.</summary>
public sealed class FragmentsSystemFactory(CoreScreensConfiguration config)
{
    /// <summary>A new opener is there: whoever has pages of his own adds a provider. Older ones stay as they are.</summary>
    public event Block<FragmentsSystem>? FragmentsSystemBuilding;

    public FragmentsSystem Create(FragmentsController fragmentsController)
    {
        var system = new FragmentsSystem(fragmentsController, config.CoreFragments);
        system.AddCustomFragmentProvider(config.ExternalFragments);
        FragmentsSystemBuilding.SafeInvoke(system);
        return system;
    }
}
