using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.GameCore.Features.Screens;

/// <summary>Opens the framework's own windows and pages, over whatever screen the game shows.</summary>
public interface ICoreScreensSystem
{
    /// <summary>The player is busy with one of them.</summary>
    bool HasOpenedPanels { get; }

    event Block<bool> CorePanelsShowStateChanged;

    /// <summary>The layer of the clans.</summary>
    PanelsController ClanPanels { get; }

    /// <summary>Opens a page; false when there is none, or others are in its way.</summary>
    bool OpenFragment(Enum kind, FragmentOptions? options = null);

    /// <summary>Opens a page of the game, known by its template.</summary>
    bool OpenCustomFragment(string template, FragmentOptions? options = null);

    T OpenPanel<T>(PanelOptions? options = null)
        where T : CorePanel;

    void CloseCurrentFragment();

    /// <summary>Without a move.</summary>
    void CloseCurrentPanel();

    void ShowFragments();
    void HideFragments();
}
