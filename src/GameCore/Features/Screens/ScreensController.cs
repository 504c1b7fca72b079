using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Screens;

/// <inheritdoc cref="ICoreScreensSystem"/>
public sealed class ScreensController : ICoreScreensSystem
{
    readonly Dictionary<ScreenType, PanelsController> panelsStorage = [];
    readonly FragmentsSystemFactory fragmentsSystemFactory;
    readonly CorePanelsController corePanels;
    readonly ScreensFeatureInitOptions roots;
    bool areClansConnected;

    public ScreensController(CoreScreensConfiguration coreScreensConfig, ScreensFeatureInitOptions roots)
    {
        this.roots = roots;
        fragmentsSystemFactory = new(coreScreensConfig.ExternalFragments);
        panelsStorage[ScreenType.Core] = corePanels = new(roots.CoreRoot, fragmentsSystemFactory);
        SetClanPanels(new(roots.ClansRoot, fragmentsSystemFactory));
    }

    public event Block<bool>? ClansShowStateChanged;

    public event Block<bool> CorePanelsShowStateChanged
    {
        add => corePanels.OnShowStateChanged += value;
        remove => corePanels.OnShowStateChanged -= value;
    }

    public bool HasOpenedPanels => AnyLayer(static layer => layer.IsShowed);
    public bool HasPanelInSight => AnyLayer(static layer => layer.HasPanelInSight);
    public bool IsClansShowed => ClanPanels.IsShowed;

    PanelsController ClanPanels => panelsStorage[ScreenType.Clans];

    public PanelsController this[ScreenType layer] => panelsStorage[layer];

    /// <summary>Gives the game a layer for panels of its own, once.</summary>
    /// <param name="factoryConnectionHandler">May let every stack know the game's pages.</param>
    public void ConnectGame(Block<FragmentsSystemFactory>? factoryConnectionHandler)
    {
        factoryConnectionHandler.SafeInvoke(fragmentsSystemFactory);
        if (roots.GameRoot is { } gameRoot)
            panelsStorage.Add(ScreenType.Game, new(gameRoot, fragmentsSystemFactory));
    }

    public T ConnectClans<T>(Func<Node, FragmentsSystemFactory, T> makeController)
        where T : PanelsController
    {
        if (areClansConnected || ClanPanels.IsAnyPanelOpened)
            throw new InvalidOperationException("The layer of the clans is in use already.");
        areClansConnected = true;
        var controller = makeController(roots.ClansRoot, fragmentsSystemFactory);
        SetClanPanels(controller);
        return controller;
    }

    public bool OpenPanel<T>(Action<T>? handOver = null)
        where T : CorePanel => corePanels.OpenCorePanel(handOver) != null;

    public bool OpenFragment(ShownFlag flag, Func<FragmentsSystem, bool> show) => corePanels.OpenFragment(flag, show);

    public bool OpenFragment(Enum kind, FragmentOptions? options = null) => corePanels.OpenFragment(kind, options);

    public bool OpenSettings(SettingsFragmentOptions? options = null) =>
        corePanels.OpenFragment(CoreFragmentKind.Settings, options);

    public bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null) =>
        corePanels.OpenCustomFragment(fragmentKey, options);

    public bool CloseCurrentFragment() => corePanels.CloseCurrentFragment();

    public void CloseCurrentPanel() => corePanels.DestroyCurrentPanel();

    public void ShowFragments() => corePanels.ShowRoot(instant: true);

    public void HideFragments() => corePanels.HideRoot();

    public LayersAside PutAside() => new(panelsStorage.Values.Where(layer => layer.HasPanelInSight));

    public void HideLayersAside()
    {
        foreach (var layer in panelsStorage.Values)
            if (layer is { IsAnyPanelOpened: true, IsHidden: true })
                layer.HideRoot();
    }

    public void ShowClans() => ClanPanels.ShowRoot();

    public void HideClans() => ClanPanels.HideRoot();

    public void CloseClans() => ClanPanels.CloseCurrentPanel();

    public void CloseAllBesides<T>()
        where T : CorePanel => ClanPanels.CloseAllBesides<T>();

    /// <summary>Makes no garbage: the main menu asks in every frame.</summary>
    bool AnyLayer(Func<PanelsController, bool> test)
    {
        foreach (var layer in panelsStorage.Values)
            if (test(layer))
                return true;
        return false;
    }

    void SetClanPanels(PanelsController controller)
    {
        panelsStorage[ScreenType.Clans] = controller;
        controller.OnShowStateChanged += isShowed => ClansShowStateChanged?.Invoke(isShowed);
    }
}
