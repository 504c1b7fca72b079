using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Notifications;

/// <summary>A message that comes down from the upper edge and goes again. A paused battle does not hold it.</summary>
public sealed class NotificationController : Component
{
    const float SlideTime = .2f;
    const float RestTime = .2f;
    const float Beyond = 14;

    readonly Label text = null!;
    readonly Image icon = null!;
    readonly Fade canvasGroup = null!;
    readonly Sprite positiveIcon = null!;
    readonly Sprite warningIcon = null!;
    readonly Sprite infoIcon = null!;

    /// <summary>The message is gone, and the next may come.</summary>
    public event Block? OnFree;

    public bool IsBusy { get; private set; }

    public void ShowNotification(Notification notification)
    {
        if (IsBusy)
            return;
        IsBusy = true;
        text.Text = notification.Message;
        icon.Sprite = notification.Type switch
        {
            NotificationType.Positive => positiveIcon,
            NotificationType.Warning => warningIcon,
            _ => infoIcon,
        };
        SetVisible(true);
        Node.Move(default, SlideTime).On(Loop.Real);
        Tween.Later(this, notification.Duration, () => Hide(RestTime)).On(Loop.Real);
    }

    /// <summary>Makes room for the next one at once.</summary>
    public void ForceFinishNotification()
    {
        Tween.StopAll(Node);
        Hide(0);
    }

    protected override void Created()
    {
        SetVisible(false);
        Node.Place = new(0, Hidden);
    }

    float Hidden => Node.Size.Y + Beyond;

    void Hide(float rest)
    {
        Node.MoveY(Hidden, SlideTime).On(Loop.Real).OnEnd(() => SetVisible(false));
        Tween.Later(this, SlideTime + rest, Finish).On(Loop.Real);
    }

    void Finish()
    {
        IsBusy = false;
        OnFree?.Invoke();
    }

    void SetVisible(bool visible) => (canvasGroup.Alpha, canvasGroup.Touches) = (visible ? 1 : 0, visible);
}
