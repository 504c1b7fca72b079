using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Scaling;

namespace Vendral.GameCore.Features.Notifications;

/// <summary>Shows one message at a time, with the styler and the animator on its object.</summary>
public sealed class NotificationController : Component
{
    readonly Label text = null!;

    /// <summary>The message is gone, and the next may come.</summary>
    public event Block OnFree
    {
        add => Animator.OnHide += value;
        remove => Animator.OnHide -= value;
    }

    public bool IsBusy => Animator.Animating;

    NotificationAnimator Animator => Node.Need<NotificationAnimator>();
    NotificationStyler Styler => Node.Need<NotificationStyler>();

    public void ShowNotification(Notification notification)
    {
        if (IsBusy)
            return;
        Styler.UpdateType(notification.Type);
        text.Text = notification.Message;
        Animator.Animate(notification.Duration);
    }

    /// <summary>Makes room for the next one at once.</summary>
    public void ForceFinishNotification() => Animator.FinishAnimateForced();
}

/// <summary>Gives a message the icon of its type.</summary>
public sealed class NotificationStyler : Component
{
    readonly Image icon = null!;
    readonly string positiveIconName = "";
    readonly string warningIconName = "";
    readonly string infoIconName = "";

    public void UpdateType(NotificationType type)
    {
        var name = type switch
        {
            NotificationType.Positive => positiveIconName,
            NotificationType.Warning => warningIconName,
            _ => infoIconName,
        };
        icon.Sprite = UICache.TakeAtlas(UICache.Core)?.Get(name);
    }
}
