using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Screens;

/// <summary>The layers of windows over the game's screens.</summary>
public enum ScreenType
{
    Core,
    Clans,
    Game,
}

/// <summary>
/// Opens the framework's own windows and pages, over whatever screen the game shows. An opening answers false when
/// there is no such page, or others are in its way. Each subject adds its openings as extension methods.
/// </summary>
public interface ICoreScreensSystem
{
    /// <summary>The player is busy in one of the layers.</summary>
    bool HasOpenedPanels { get; }

    /// <summary>A panel covers the game's screen, whether it marked its layer as shown or not.</summary>
    bool HasPanelInSight { get; }

    bool IsClansShowed { get; }

    event Block<bool> CorePanelsShowStateChanged;
    event Block<bool>? ClansShowStateChanged;

    /// <summary>That of the game is there once the game has connected it.</summary>
    PanelsController this[ScreenType layer] { get; }

    /// <summary>Opens a panel in the core layer.</summary>
    /// <param name="handOver">Gives it its options, before its first hook.</param>
    bool OpenPanel<T>(Action<T>? handOver = null)
        where T : CorePanel;

    bool OpenFragment(Enum kind, FragmentOptions? options = null);

    /// <summary>For a page that takes arguments, or has its own rule for the flag.</summary>
    bool OpenFragment(ShownFlag flag, Func<FragmentsSystem, bool> show);

    bool OpenSettings(SettingsFragmentOptions? options = null);
    bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null);

    /// <summary>False when no page was open.</summary>
    bool CloseCurrentFragment();

    /// <summary>Without a move.</summary>
    void CloseCurrentPanel();

    void ShowFragments();
    void HideFragments();

    /// <summary>Lets every layer with a panel in sight give way to a screen below, until the answer is disposed.</summary>
    LayersAside PutAside();

    /// <summary>A page that covers them is there.</summary>
    void HideLayersAside();

    /// <summary>Puts the clans' own controller in charge of their layer, once and before anything opens there.</summary>
    T ConnectClans<T>(Func<Node, FragmentsSystemFactory, T> makeController)
        where T : PanelsController;

    void ShowClans();
    void HideClans();

    /// <summary>Closes the newest panel of the clans.</summary>
    void CloseClans();

    /// <summary>Closes all other panels of the clans.</summary>
    void CloseAllBesides<T>()
        where T : CorePanel;
}
