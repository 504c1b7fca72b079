using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Panels;

/// <summary>The panels of one layer over the game's screens, the newest on top.</summary>
public class PanelsController(Node root)
{
    readonly List<CorePanel> openedPanels = [];

    public event Block<bool>? OnShowStateChanged;

    public CorePanel? CurrentPanel => openedPanels.LastOrDefault();

    /// <summary>The player is busy here. Not every panel says so.</summary>
    public bool IsShowed
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            OnShowStateChanged?.Invoke(value);
        }
    }

    /// <summary>What fades all of the layer.</summary>
    Fade FadeGroup => root.Get<Fade>() ?? root.Add<Fade>();

    /// <summary>Brings the layer into sight, softly or at once.</summary>
    public void ShowRoot(bool instant = false) => FadeGroup.FadeIn(instant ? 0 : FadeExtensions.FadeTime);

    public void HideRoot() => FadeGroup.FadeOut();

    public T Open<T>(PanelOptions? options = null)
        where T : CorePanel
    {
        var panel = Templates.Build<T>(PanelViews.Templates[typeof(T)], Scenes.Limbo);
        panel.Inject(this, options);
        openedPanels.Add(panel);
        panel.Node.MoveTo(root);
        panel.Open();
        return panel;
    }

    /// <summary>The oldest open panel of this class.</summary>
    public T? Find<T>()
        where T : CorePanel => openedPanels.OfType<T>().FirstOrDefault();

    public void CloseCurrentPanel() => CurrentPanel?.Close();

    /// <summary>Without a move.</summary>
    public void DestroyCurrentPanel()
    {
        if (CurrentPanel is not { } panel)
            return;
        PanelClosed(panel);
        panel.Node.Destroy();
    }

    public void CloseAllBesides<T>()
        where T : CorePanel
    {
        foreach (var panel in openedPanels.FindAll(p => p is not T))
            panel.Close();
    }

    public void CloseCurrentFragment() => openedPanels.Find(p => p.CloseCurrentFragment());

    /// <summary>A panel went out of sight.</summary>
    public void PanelClosed(CorePanel panel)
    {
        var wasCurrent = panel == CurrentPanel;
        if (!openedPanels.Remove(panel))
            return;
        if (wasCurrent)
            CurrentPanel?.Refresh();
        if (openedPanels.Count == 0)
            IsShowed = false;
        if (panel is not FragmentsPanel)
            ResourceUnloadManager.RequestUnload();
    }
}

/// <summary>From which template each panel is built.</summary>
static class PanelViews
{
    public static readonly Dictionary<Type, string> Templates = new()
    {
        [typeof(FragmentsPanel)] = "ui/fragments/FragmentsPanel",
    };
}
