namespace Vendral.GameCore.Features.Alerts;

/// <summary>A popup that fades in and out and then is gone. The next one comes when it is out of sight.</summary>
public abstract class FadingAlertController<T> : ClosableAlertController<T>
    where T : Alert
{
    protected override void Hidden()
    {
        ReturnAlert();
        Node.Destroy();
    }
}
