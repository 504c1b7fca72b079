using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>The view of a popup. A derived class fills it, moves it in and out, and gives the popup back.</summary>
public abstract class AlertController : Component, IScreen
{
    bool initialized;

    /// <summary>True from <see cref="Show"/> on, though the view may not have moved in yet.</summary>
    public bool Showed { get; set; }

    /// <summary>The popups that it can show.</summary>
    public abstract Type AlertClass { get; }

    public abstract void Inject(AlertsFeature alerts, Alert alert);

    /// <summary>A view that did not start yet moves in at the end of the frame in which it does.</summary>
    public void Show(bool force = false)
    {
        if (Showed && !force)
            return;
        Showed = true;
        if (initialized)
            ProcessShow();
    }

    public void Hide()
    {
        if (!Showed)
            return;
        Showed = false;
        ProcessHide();
    }

    protected abstract void ProcessShow();

    protected abstract void ProcessHide();

    protected override void Started()
    {
        initialized = true;
        if (Showed)
            ShowWhenLaidOut().Forget();
    }

    async Task ShowWhenLaidOut()
    {
        await EndOfFrame();
        if (Showed)
            ProcessShow();
    }
}

public abstract class AlertController<T> : AlertController
    where T : Alert
{
    protected AlertsFeature? Alerts { get; private set; }

    /// <summary>Null once it was given back.</summary>
    protected T? Alert { get; private set; }

    public override Type AlertClass => typeof(T);

    public override void Inject(AlertsFeature alerts, Alert alert)
    {
        (Alerts, Alert) = (alerts, (T)alert);
        UpdateView(Alert);
    }

    /// <summary>Fills the view with what the popup says.</summary>
    protected virtual void UpdateView(T alert) { }

    /// <summary>Tells the player's answer and leaves; a second click is not heard.</summary>
    protected void Answer(Block<T> tell)
    {
        if (!Showed)
            return;
        if (Alert is { } alert)
            tell(alert);
        Hide();
    }

    /// <summary>Lets the next popup come. A second call does nothing.</summary>
    protected void ReturnAlert()
    {
        if (Alert is not { } alert)
            return;
        Alert = null;
        Alerts?.HideAlert(alert);
    }
}

/// <summary>A popup in a window, which the back button reaches first.</summary>
public abstract class ClosableAlertController<T> : AlertController<T>, IBackPressListener
    where T : Alert
{
    protected readonly WindowFrame window = null!;
    BackPressFeature? backPress;

    public bool OnBackPress()
    {
        // a view that was swept away listens until the end of its frame, and a hidden one all along
        if (Gone || !Node.ActiveInTree)
            return false;
        ProcessBackPress();
        return true;
    }

    /// <summary>What the back button does here.</summary>
    protected virtual void ProcessBackPress() => ProcessClose();

    /// <summary>What the close button does.</summary>
    protected abstract void ProcessClose();

    protected override void Created()
    {
        backPress = VNGC.Features.GetFeature<BackPressFeature>();
        window.CloseRequested += ProcessClose;
        window.Conceal();
    }

    protected override void ProcessShow()
    {
        SubscribeBackPress();
        window.Open();
    }

    protected override void ProcessHide()
    {
        UnsubscribeBackPress();
        window.Close().OnEnd(Hidden);
    }

    /// <summary>The window is out of sight.</summary>
    protected virtual void Hidden() { }

    protected override void Destroyed()
    {
        UnsubscribeBackPress();
        ReturnAlert();
    }

    protected void SubscribeBackPress() => backPress?.AddListener(this);

    protected void UnsubscribeBackPress() => backPress?.RemoveListener(this);
}

/// <summary>The view of a popup that the game defines; its factory asks whether it fits.</summary>
public abstract class GameAlertController<T> : FadingAlertController<T>
    where T : GameAlert
{
    public virtual bool CanProcessAlert(GameAlert alert) => alert is T;

    protected override void Enabled() => SubscribeBackPress();

    protected override void Disabled() => UnsubscribeBackPress();
}
