using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.LocalNotifications;

namespace Vendral.GameCore.Tests;

public sealed class LocalNotificationsTests : IDisposable
{
    readonly Stage stage = new();
    readonly Phone phone = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("20 10 10800", "120 420 10800")]
    [InlineData("-60 1 130 431", "130 431")]
    [InlineData("300 310 900", "300 600 900")]
    public void Messages_come_neither_too_soon_nor_at_once(string wanted, string scheduled)
    {
        var now = new DateTime(2030, 1, 1);

        new GameNotificationsManager(new(), phone).ScheduleNotifications(
            wanted.Split(' ').Select(s => new GameNotification { DeliveryTime = now.AddSeconds(int.Parse(s)) }),
            now
        );

        Assert.Equal(scheduled, string.Join(' ', phone.Scheduled.Select(n => (n.DeliveryTime - now).TotalSeconds)));
        Assert.Equal(phone.Scheduled.Count, phone.Scheduled.DistinctBy(n => n.Id).Count());
    }

    [Fact]
    public void They_are_there_only_while_the_player_is_away()
    {
        var feature = Start();
        var chest = new Chest();
        feature.RegisterScheduler(chest);
        feature.RegisterScheduler(chest);

        for (var i = 0; i < 2; i++)
        {
            Loop.Pause();
            Assert.Single(phone.Scheduled);
            Loop.Resume();
            Assert.Empty(phone.Scheduled);
        }
        Loop.Pause();
        Loop.Quit();
        Assert.Single(phone.Scheduled);
    }

    [Fact]
    public void The_player_is_asked_once_however_many_want_to_know()
    {
        phone.Permission = NotificationPermission.Denied;
        var feature = Start();
        feature.PrepareFromSave(new JsonObject { ["authrzd"] = true });

        var answers = new[] { feature.RequestAuthorization(true), feature.RequestAuthorization(false) };
        phone.Answer.SetResult();
        stage.Run(.1f);

        Assert.Equal(1, phone.Asked);
        Assert.All(answers, a => Assert.Equal("Authorization denied", a.Result.ErrorMessage));
    }

    [Fact]
    public void The_message_that_brought_the_player_is_told_once()
    {
        phone.RespondedNotificationData = new(new("""{ "chest": 5, "free": true }"""), "1");
        var told = new List<string>();
        Start().NotificationResponder.OnNotificationResponded += message => told.Add($"{message.Id} {message.Data}");

        ComeBack(phone.RespondedNotificationData);
        ComeBack(new(new("no document"), "2"));

        Assert.Equal(["""1 {"chest":"5","free":"True"}""", "2 {}"], told);

        void ComeBack(NotificationData by)
        {
            Loop.Pause();
            phone.RespondedNotificationData = by;
            Loop.Resume();
            stage.Run(1);
        }
    }

    LocalNotificationsFeature Start()
    {
        var feature = new LocalNotificationsFeature(new(), new AppEvents(), phone);
        feature.Initialize(new(), new FeatureStorage(feature)).Forget();
        return feature;
    }

    sealed class Chest : ILocalNotificationScheduler
    {
        public IEnumerable<GameNotification> CreateNotifications() =>
            [new() { Title = "A chest is open", DeliveryTime = DateTime.Now.AddHours(3) }];
    }

    sealed class Phone : IGameNotificationsPlatform
    {
        public readonly List<GameNotification> Scheduled = [];
        public readonly TaskCompletionSource Answer = new();
        public int Asked;

        public NotificationPermission Permission { get; set; } = NotificationPermission.Allowed;
        public NotificationData? RespondedNotificationData { get; set; }

        public Task RequestPermission()
        {
            Asked++;
            return Answer.Task;
        }

        public void OpenNotificationSettings() { }

        public void ScheduleNotifications(IReadOnlyList<GameNotification> notifications) =>
            Scheduled.AddRange(notifications);

        public void CancelAllNotifications() => Scheduled.Clear();
    }
}
