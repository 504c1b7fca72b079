using Vendral.GameCore.UI;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>A popup that fades in and out and then is gone. The next one comes when it is out of sight.</summary>
public abstract class FadingAlertController<T> : ClosableAlertController<T>
    where T : Alert
{
    readonly Fade canvasGroup = null!;

    protected override void Created()
    {
        base.Created();
        canvasGroup.Alpha = 0;
    }

    protected override void ProcessShow()
    {
        base.ProcessShow();
        canvasGroup.FadeTo(1);
    }

    protected override void ProcessHide()
    {
        base.ProcessHide();
        canvasGroup
            .FadeTo(0)
            .OnEnd(() =>
            {
                ReturnAlert();
                Node.Destroy();
            });
    }
}
