using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.BackPress;

/// <summary>Something that the back button can close.</summary>
public interface IBackPressListener : IScreen
{
    /// <summary>True when the press had a meaning here, so that nobody below hears it.</summary>
    bool OnBackPress();
}

/// <summary>
/// Offers each press of the back button (Escape) to what was opened last, then downwards. When nobody takes it, the
/// player is asked whether to leave.
/// </summary>
public sealed class BackPressFeature() : Feature(FeatureDependencyType.BackPress, "BackPress Feature")
{
    readonly LinkedList<IBackPressListener> listeners = [];
    BackPressBehaviour? behaviour;
    AlertsFeature? alerts;

    /// <summary>The player confirmed to leave; the program ends after this.</summary>
    public event Block? OnExit;

    public event Block? OnCancel;

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        alerts = featureStorage.GetFeature<AlertsFeature>();
        behaviour = new Node($"~~{Name}", Scenes.Persistent).Add(new BackPressBehaviour(Press) { On = false });
    }

    public bool AddListener(IBackPressListener? listener)
    {
        if (listener == null || listeners.Contains(listener))
            return false;
        listeners.AddFirst(listener);
        return true;
    }

    public bool RemoveListener(IBackPressListener? listener) => listener != null && listeners.Remove(listener);

    public void Enable() => behaviour?.On = true;

    public void Disable() => behaviour?.On = false;

    void Press()
    {
        // a listener may leave while it answers
        foreach (var listener in listeners.ToArray())
            if (listeners.Contains(listener) && listener.OnBackPress())
                return;
        // a popup that is still on its way in or out is no reason to ask
        if (alerts is { IsHasAnyAlert: false })
            alerts.AddExitAlert(Accept, () => OnCancel?.Invoke());
    }

    void Accept()
    {
        OnExit?.Invoke();
        VNGC.Quit();
    }

    sealed class BackPressBehaviour(Action press) : Component
    {
        protected override void Update()
        {
            if (Input.Pressed(Key.Escape))
                press();
        }
    }
}

public static class BackPressFeatureExtensions
{
    public static BackPressFeature? BackPress(this IFeatureStorage features) => features.GetFeature<BackPressFeature>();

    /// <summary>What cannot be clicked, like the panels of a hidden layer, lets the back button pass, too.</summary>
    public static bool IsInReach(this Node node)
    {
        for (var each = node; each != null; each = each.Parent)
            if (each.Get<Fade>() is { Touches: false })
                return false;
        return node.ActiveInTree;
    }
}

public static class AlertExtensions
{
    /// <summary>Asks whether to leave the game.</summary>
    public static Alert AddExitAlert(this AlertsFeature alerts, Block? onAccept, Block? onCancel)
    {
        var alert = new YesNoAlert(
            AlertType.Negative,
            "VNGC_EXIT_HEADER",
            "VNGC_EXIT_MESSAGE",
            "VNGC_EXIT_CONFIRM",
            "CANCEL",
            onAccept,
            onCancel
        );
        alerts.AddAlert(alert);
        return alert;
    }
}
