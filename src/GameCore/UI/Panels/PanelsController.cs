using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.UI.Panels;

/// <summary>The panels of one layer over the game's screens, the newest on top.</summary>
public class PanelsController(Node root, FragmentsSystemFactory fragmentsSystemFactory)
{
    readonly List<CorePanel> openedPanels = [];

    public event Block<bool>? OnShowStateChanged;

    public CorePanel? CurrentPanel => openedPanels.LastOrDefault();
    public bool IsAnyPanelOpened => openedPanels.Count > 0;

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

    public CorePanel OpenCorePanel(string template) => Open(Build<CorePanel>(template));

    public CorePanel OpenCorePanelWithOptions<T>(string template, T options)
        where T : PanelOptions
    {
        var panel = Build<CorePanelWithOptions<T>>(template);
        panel.InjectOptions(options);
        return Open(panel);
    }

    /// <summary>The oldest open panel of this class.</summary>
    public T? Find<T>()
        where T : CorePanel => openedPanels.OfType<T>().FirstOrDefault();

    public void CloseCurrentPanel() => CurrentPanel?.Close();

    /// <summary>Without a move.</summary>
    public void DestroyCurrentPanel()
    {
        if (CurrentPanel is { } panel)
            Destroy(panel);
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

    /// <summary>Takes the panel away without a move.</summary>
    protected void Destroy(CorePanel panel)
    {
        PanelClosed(panel);
        panel.Node.Destroy();
    }

    T Build<T>(string template)
        where T : CorePanel
    {
        var panel = Templates.Build<T>(template, Scenes.Limbo);
        panel.Inject(this, fragmentsSystemFactory);
        return panel;
    }

    CorePanel Open(CorePanel panel)
    {
        openedPanels.Add(panel);
        panel.Node.MoveTo(root);
        panel.Open();
        return panel;
    }
}
