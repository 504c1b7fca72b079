using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.UI.Panels;

/// <summary>The framework's own layer. All its pages lie in one panel, which comes with the first of them.</summary>
public sealed class CorePanelsController(Node root, FragmentsSystemFactory factory, CorePanels corePanels)
    : PanelsController(root, factory)
{
    /// <summary>Refused while the player is busy here.</summary>
    public bool OpenFragment(CoreFragmentKind kind, FragmentOptions? options = null) =>
        !IsShowed && Open(pages => pages.ShowFragment(kind, options));

    public bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null) =>
        (!IsShowed || options is { ReturnIfAlreadyShown: false })
        && Open(pages => pages.ShowCustomFragment(fragmentKey, options));

    /// <summary>An opening that finds no page leaves no empty panel in the player's way.</summary>
    bool Open(Func<FragmentsSystem, bool> show)
    {
        var present = Find<FragmentsPanel>();
        var panel = present ?? OpenCorePanel(corePanels.FragmentsPanel);
        ShowRoot(instant: true);
        if (show(panel.FragmentsSystem!))
            return IsShowed = true;
        if (present == null)
            Destroy(panel);
        return false;
    }
}
