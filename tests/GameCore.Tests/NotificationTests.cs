using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class NotificationTests : IDisposable
{
    readonly Stage stage = new();
    readonly NotificationsFeature notifications = new();
    readonly NotificationController toast;

    public NotificationTests()
    {
        GameCoreContent.Register();
        var canvas = new Node("canvas");
        canvas.Add<Canvas>();
        toast = Templates.Build<NotificationController>("ui/notifications/Toast", canvas);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Each letter is a message; the answer is what the player sees once a second.</summary>
    [Theory]
    [InlineData("abc", "aabbbcc.")] // three, one after another
    [InlineData("aa", "aaa.....")] // the one on screen gives way to the same again
    [InlineData("abb", "aabbb...")] // one that waits is replaced
    [InlineData("aba", "aabbbaa.")]
    public void Messages_come_one_after_another_whatever_the_battle_does(string messages, string expected)
    {
        Loop.TimeScale = 0;
        notifications.ShowNotification(NotificationType.Positive, messages[..1]);
        notifications.Inject(toast);
        stage.Run(.5f);
        foreach (var message in messages[1..])
            notifications.ShowNotification(NotificationType.Positive, message.ToString());

        var seen = "";
        for (var i = 0; i < expected.Length; i++)
        {
            seen += toast.Node.Get<Fade>()!.Alpha > 0 ? toast.Node.Below<Label>().First().Text : ".";
            stage.Run(1);
        }

        Assert.Equal(expected, seen);
    }
}
