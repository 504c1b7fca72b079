using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Clans.Kit;

/// <summary>The clans' layer over the game's screens. The subject of each panel adds its opening as an extension.</summary>
public sealed class ClanPanelsController(Node root, FragmentsSystemFactory factory) : PanelsController(root, factory)
{
    public static ClanPanelsController Current =>
        (ClanPanelsController)VNGC.Features.Need<ScreensFeature>().CoreScreensSystem[ScreenType.Clans];

    /// <summary>On top of those that are open.</summary>
    public T OpenClanPanel<T>()
        where T : ClanPanel => OpenCorePanel<T>().Needed();

    /// <summary>Only the newest panel; the layer stays in sight.</summary>
    public void Close() => CloseCurrentPanel();
}
