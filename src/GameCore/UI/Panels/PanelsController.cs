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

    /// <summary>From <see cref="GiveWay"/> on; its panels stay open but take neither clicks nor the back button.</summary>
    public bool IsHidden => !FadeGroup.Touches;

    public bool HasPanelInSight => IsAnyPanelOpened && !IsHidden;

    /// <summary>What fades all of the layer.</summary>
    Fade FadeGroup => root.Get<Fade>() ?? root.Add<Fade>();

    /// <summary>In the order of all screens, where it is not that of the layers.</summary>
    Canvas Place => root.Get<Canvas>() ?? root.Add<Canvas>();

    /// <summary>Brings the layer into sight, softly or at once.</summary>
    public void ShowRoot(bool instant = false)
    {
        FadeGroup.Touches = true;
        Place.On = false;
        var fading = FadeGroup.FadeIn();
        if (instant)
            fading.Stop(complete: true);
    }

    /// <summary>Hides the layer from the player's hand, though not yet from his eye.</summary>
    public void GiveWay() => FadeGroup.Touches = false;

    /// <summary>Until it is shown again, the layer lies below a window of the game, and over all that is below that.</summary>
    public void StandBehind(Canvas window)
    {
        GiveWay();
        (Place.On, Place.Order) = (true, window.Order - 1);
    }

    public void HideRoot(bool instant = false)
    {
        GiveWay();
        var fading = FadeGroup.FadeOut();
        if (instant)
            fading.Stop(complete: true);
    }

    /// <summary>Opens the panel of this class as its row says; null where the row's rule refuses.</summary>
    /// <param name="handOver">Gives it its options, after <c>InjectFinished</c> and before its first hook.</param>
    public T? OpenCorePanel<T>(Action<T>? handOver = null)
        where T : CorePanel
    {
        var row =
            ScreenTables.Current.Rows<PanelRow>().FirstOrDefault(r => r.View == typeof(T))
            ?? throw new InvalidOperationException($"No subject has a row for {typeof(T).Name}.");
        if (Refuses(row.Flag))
            return null;
        // until a panel has risen, its button is still there for the second click of a double one
        if (Input.IsSecondClick && CurrentPanel is T { Processing: true } present)
            return present;
        var panel = row.Build<T>(Scenes.Limbo);
        panel.Inject(this, fragmentsSystemFactory);
        handOver?.Invoke(panel);
        openedPanels.Add(panel);
        Mark(row.Flag);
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
        if (CurrentPanel is { } panel)
            Destroy(panel);
    }

    public void CloseAllBesides<T>()
        where T : CorePanel
    {
        foreach (var panel in openedPanels.FindAll(p => p is not T))
            panel.Close();
    }

    /// <summary>Of the oldest panel that has any.</summary>
    public bool CloseCurrentFragment() => openedPanels.Exists(panel => panel.CloseCurrentFragment());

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

    protected bool Refuses(ShownFlag flag) => flag == ShownFlag.RefusedWhenShown && IsShowed;

    protected void Mark(ShownFlag flag) => IsShowed |= flag != ShownFlag.Untouched;
}
