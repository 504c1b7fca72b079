using R3;
using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>
/// Shows popups one after another, each when nothing else is on screen and nobody holds its kind back. Those in the
/// foreground come at once, over all others.
/// </summary>
public sealed class AlertsFeature(AlertsFeatureConfig? config = null)
    : Feature(FeatureDependencyType.Alerts, "Alerts Feature")
{
    sealed record AlertBlocker(object Blocker, AlertKinds KindsToBlock);

    sealed class ActiveAlert(Alert alert, AlertController controller)
    {
        public Alert Alert => alert;
        public AlertController Controller => controller;
        public bool Hidden;
    }

    readonly List<IAlertControllerFactory> factories = [];
    readonly List<Alert> alertsQueue = [];
    readonly List<ActiveAlert> activeAlerts = [];
    readonly List<AlertBlocker> blockers = [];
    readonly Queue<YesNoAlertController> yesNoControllers = [];
    Node? root;

    /// <summary>A popup came, if only into the queue.</summary>
    public event Action<Alert>? OnAlertShow;

    public event Action<Alert>? OnAlertHide;

    public AlertsFeatureConfig Config { get; } = config ?? new();

    /// <summary>Where the popups are; until there is such a place they wait.</summary>
    public Node? Root
    {
        get => root;
        set
        {
            root = value;
            CheckAlerts();
        }
    }

    /// <summary>Hidden ones count.</summary>
    public bool IsHasAnyAlert => activeAlerts.Count > 0;

    public bool HasAlertInSight => activeAlerts.Exists(a => !a.Hidden);

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        foreach (var factory in initOptions.AlertControllerFactories)
            AddFactory(factory);
        Root = initOptions.AlertsRoot ?? root;
    }

    public void AddFactory(IAlertControllerFactory? factory)
    {
        if (factory != null && !factories.Contains(factory))
            factories.Add(factory);
    }

    public void AddAlert(Alert? alert)
    {
        if (alert == null)
            return;
        alertsQueue.Add(alert);
        CheckAlerts();
        OnAlertShow?.Invoke(alert);
    }

    /// <summary>It still waits for its turn.</summary>
    public bool IsQueued(Alert? alert) => alert != null && alertsQueue.Contains(alert);

    public void AddForegroundAlert(Alert? alert)
    {
        if (alert != null)
            ShowOrDrop(alert);
    }

    /// <summary>Holds back popups of these kinds until the same object is removed.</summary>
    public bool AddBlocker(object? blocker, AlertKinds kindsToBlock)
    {
        if (blocker == null || blockers.Exists(b => b.Blocker == blocker))
            return false;
        blockers.Add(new(blocker, kindsToBlock));
        return true;
    }

    public bool RemoveBlocker(object? blocker)
    {
        if (blockers.RemoveAll(b => b.Blocker == blocker) == 0)
            return false;
        CheckAlerts();
        return true;
    }

    public bool HasBlockers(AlertKinds blockedKinds) => blockers.Exists(b => (b.KindsToBlock & blockedKinds) != 0);

    /// <summary>A view gives its popup back; the next one may come.</summary>
    public void HideAlert(Alert? alert)
    {
        var index = activeAlerts.FindIndex(a => a.Alert == alert);
        if (index < 0)
            return;
        activeAlerts.RemoveAt(index);
        CheckAlerts();
        OnAlertHide?.Invoke(alert!);
    }

    /// <summary>What these are about is over: they leave the screen, and those that wait never come.</summary>
    public void Withdraw(Predicate<Alert> about)
    {
        alertsQueue.RemoveAll(about);
        foreach (var active in activeAlerts.FindAll(a => about(a.Alert)))
            active.Controller.Hide();
    }

    public void HideLastAlert()
    {
        if (activeAlerts.Count == 0)
            return;
        var last = activeAlerts[^1];
        activeAlerts.Remove(last);
        last.Controller.Node.Destroy();
        CheckAlerts();
    }

    /// <summary>Removes all from the screen; those that wait still come.</summary>
    public void CloseAllAlerts()
    {
        foreach (var active in activeAlerts)
            active.Controller.Node.Destroy();
        activeAlerts.Clear();
        CheckAlerts();
    }

    public void HideAlerts() => SetHidden(activeAlerts, true);

    public void ShowAlerts() => SetHidden(activeAlerts, false);

    /// <summary>Until the answer is disposed. Those that somebody else has hidden stay his to bring back.</summary>
    public IDisposable HideAlertsInSight()
    {
        var inSight = activeAlerts.FindAll(a => !a.Hidden);
        SetHidden(inSight, true);
        return Disposable.Create(() => SetHidden(inSight.Intersect(activeAlerts), false));
    }

    /// <summary>Keeps a view for the next question.</summary>
    public void ReturnController(YesNoAlertController controller) => yesNoControllers.Enqueue(controller);

    static void SetHidden(IEnumerable<ActiveAlert> alerts, bool hidden)
    {
        foreach (var active in alerts.Where(a => a.Hidden != hidden).ToArray())
        {
            active.Hidden = hidden;
            active.Controller.Node.Active = !hidden;
        }
    }

    void CheckAlerts()
    {
        while (root is { Gone: false } && activeAlerts.Count == 0)
        {
            if (alertsQueue.Find(a => !HasBlockers(a.Kind)) is not { } alert)
                return;
            alertsQueue.Remove(alert);
            ShowOrDrop(alert);
        }
    }

    void ShowOrDrop(Alert alert)
    {
        AlertController controller;
        try
        {
            controller = GetController(alert);
        }
        catch (Exception e)
        {
            Log.Error(Name, e);
            alert.Drop(e);
            return;
        }
        ActivateAlert(alert, controller);
    }

    void ActivateAlert(Alert alert, AlertController controller)
    {
        activeAlerts.Add(new(alert, controller));
        var node = controller.Node;
        node.MoveTo(root);
        (node.AnchorLow, node.AnchorHigh, node.Low, node.High) = (default, Vector2.One, default, default);
        node.Index = int.MaxValue;
        controller.Show();
    }

    /// <summary>The factories come first, then the table.</summary>
    AlertController GetController(Alert alert)
    {
        foreach (var factory in factories)
            if (factory.GetController(alert) is { } made)
                return made;
        var row =
            ScreenTables.Current.RowOf(alert)
            ?? throw new InvalidOperationException($"Nothing shows a {alert.GetType().Name}.");
        var controller =
            row.View == typeof(YesNoAlertController) && yesNoControllers.TryDequeue(out var kept) && !kept.Gone
                ? kept
                : row.Build<AlertController>(root);
        try
        {
            controller.Inject(this, alert);
            row.ExtraStep?.Invoke(controller, alert);
            return controller;
        }
        catch
        {
            controller.Node.Destroy();
            throw;
        }
    }
}

public static class AlertsFeatureExtensions
{
    public static AlertsFeature Alerts(this IFeatureStorage features) => features.Need<AlertsFeature>();
}
