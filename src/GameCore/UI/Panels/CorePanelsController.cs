using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.UI.Panels;

/// <summary>The framework's own layer. All its pages lie in one panel, which comes with the first of them.</summary>
public sealed class CorePanelsController(Node root, FragmentsSystemFactory factory) : PanelsController(root, factory)
{
    /// <summary>The family of the kind decides about the flag.</summary>
    public bool OpenFragment(Enum kind, FragmentOptions? options = null) =>
        OpenFragment(
            kind switch
            {
                CoreFragmentKind => ShownFlag.RefusedWhenShown,
                ClanFragmentKind => ShownFlag.Untouched,
                _ => ShownFlag.Set,
            },
            pages => pages.ShowFragment(kind, options)
        );

    public bool OpenCustomFragment(string fragmentKey, CustomFragmentOptions? options = null) =>
        OpenFragment(
            options is { ReturnIfAlreadyShown: false } ? ShownFlag.Set : ShownFlag.RefusedWhenShown,
            pages => pages.ShowCustomFragment(fragmentKey, options)
        );

    /// <summary>An opening that finds no page, or fails, leaves no empty panel in the player's way.</summary>
    public bool OpenFragment(ShownFlag flag, Func<FragmentsSystem, bool> show)
    {
        if (Refuses(flag))
            return false;
        var present = Find<FragmentsPanel>();
        var panel = present ?? OpenCorePanel<FragmentsPanel>().Needed();
        var wasHidden = IsHidden;
        var isOpen = false;
        try
        {
            // a page takes its measures as it comes
            ShowRoot(instant: true);
            isOpen = show(panel.FragmentsSystem.Needed());
            return isOpen;
        }
        finally
        {
            if (isOpen)
                Mark(flag);
            else if (present == null)
                Destroy(panel);
            if (!isOpen && wasHidden)
                HideRoot(instant: true);
        }
    }
}
