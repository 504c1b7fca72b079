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
    readonly Node? gameRoot;

    public ScreensController(CoreScreensConfiguration coreScreensConfig, ScreensFeatureInitOptions roots)
    {
        fragmentsSystemFactory = new(coreScreensConfig);
        corePanels = new(roots.CoreRoot, fragmentsSystemFactory, coreScreensConfig.CorePanels);
        panelsStorage[ScreenType.Core] = corePanels;
        panelsStorage[ScreenType.Clans] = new(roots.ClansRoot, fragmentsSystemFactory);
        gameRoot = roots.GameRoot;
    }

    public event Block<bool> CorePanelsShowStateChanged
    {
        add => corePanels.OnShowStateChanged += value;
        remove => corePanels.OnShowStateChanged -= value;
    }

    public bool HasOpenedPanels => panelsStorage.Values.Any(layer => layer.IsShowed);

    public PanelsController this[ScreenType layer] => panelsStorage[layer];

    /// <summary>Gives the game a layer for panels of its own, once.</summary>
    /// <param name="factoryConnectionHandler">May let every stack know the game's pages.</param>
    public void ConnectGame(Block<FragmentsSystemFactory>? factoryConnectionHandler)
    {
        factoryConnectionHandler.SafeInvoke(fragmentsSystemFactory);
        if (gameRoot != null)
            panelsStorage.Add(ScreenType.Game, new(gameRoot, fragmentsSystemFactory));
    }

    public bool OpenFragment(CoreFragmentKind kind, FragmentOptions? options = null) =>
        corePanels.OpenFragment(kind, options);

    public bool OpenSettings(SettingsFragmentOptions? options = null) =>
        corePanels.OpenFragment(CoreFragmentKind.Settings, options);

    public bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null) =>
        corePanels.OpenCustomFragment(fragmentKey, options);

    public void CloseCurrentFragment() => corePanels.CloseCurrentFragment();

    public void CloseCurrentPanel() => corePanels.DestroyCurrentPanel();

    public void ShowFragments() => corePanels.ShowRoot(instant: true);

    public void HideFragments() => corePanels.HideRoot();
}
