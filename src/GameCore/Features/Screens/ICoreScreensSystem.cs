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
/// there is no such page, or others are in its way.
/// </summary>
public interface ICoreScreensSystem
{
    /// <summary>The player is busy in one of the layers.</summary>
    bool HasOpenedPanels { get; }

    event Block<bool> CorePanelsShowStateChanged;

    /// <summary>That of the game is there once the game has connected it.</summary>
    PanelsController this[ScreenType layer] { get; }

    bool OpenFragment(CoreFragmentKind kind, FragmentOptions? options = null);
    bool OpenSettings(SettingsFragmentOptions? options = null);
    bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null);

    void CloseCurrentFragment();

    /// <summary>Without a move.</summary>
    void CloseCurrentPanel();

    void ShowFragments();
    void HideFragments();
}
