using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

/// <summary>The queue of popups with the shipped views.</summary>
public sealed class AlertTests : IDisposable
{
    readonly Stage stage = new();
    readonly AlertsFeature alerts;
    readonly List<string> answers = [];

    public AlertTests()
    {
        GameCoreContent.Register();
        alerts = new(new DataSet("config").Get<AlertsFeatureConfig>());
        var backPress = new BackPressFeature();
        var features = new FeatureStorage(alerts, backPress);
        VNGC.InternalInit(features);
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas");
        features.Initialize(new() { AlertsRoot = canvas.AlertsRoot }).ReportTo(backPress.Enable, null);
        stage.Run(.1f);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Questions_come_one_by_one_each_in_its_own_looks_and_Escape_says_no()
    {
        alerts.AddAlert(Question("a", AlertType.Positive));
        alerts.AddAlert(new Unknown());
        alerts.AddAlert(Question("b", AlertType.Negative));
        alerts.AddAlert(Question("c", AlertType.Positive));

        Assert.Equal("a button.buy", Shown());
        stage.Click("okButton");
        Assert.Equal("b button.danger", Shown());
        stage.Press(Key.Escape);
        Assert.Equal("c button.buy", Shown());
        stage.Click("cancelButton");

        Assert.Equal(["a yes", "b no", "c no"], answers);
        Assert.False(alerts.IsHasAnyAlert);
        Assert.Equal(2, alerts.Root!.Children.Count);
    }

    [Fact]
    public void A_blocker_holds_the_queue_but_not_the_foreground()
    {
        alerts.AddBlocker(this, AlertKinds.Default);
        alerts.AddAlert(Question("queued"));
        Assert.False(alerts.IsHasAnyAlert);

        alerts.AddForegroundAlert(Question("urgent"));
        alerts.RemoveBlocker(this);
        Assert.StartsWith("urgent", Shown());
        alerts.CloseAllAlerts();

        Assert.StartsWith("queued", Shown());
        Assert.Empty(answers);
    }

    [Fact]
    public void An_error_ignores_Escape_and_answers_a_double_click_once()
    {
        alerts.AddAlert(new ErrorAlert("title", "text", "again", () => answers.Add("again"), -1));
        stage.Run(.5f);
        stage.Press(Key.Escape);
        Assert.Equal("text\n\n(Error: -1)", stage["descriptionText"].Get<Label>()!.Text);

        stage.Click("acceptButton");
        stage.Click("acceptButton");
        stage.Press(Key.Escape);
        stage.Run(.5f);

        Assert.Equal(["again"], answers);
        Assert.False(alerts.IsHasAnyAlert);
    }

    [Fact]
    public void Consent_is_asked_for_until_it_got_through()
    {
        var results = new Queue<AsyncResult>([AsyncResult.Failure(-1, null), default]);
        alerts.AddAlert(new GDPRAlert(() => Task.FromResult(results.Dequeue())));
        stage.Run(.5f);

        foreach (var isStillAsked in new[] { true, false })
        {
            stage.Click("signUpButton");
            stage.Click("signUpButton");
            stage.Run(3);
            Assert.Equal(isStillAsked, alerts.IsHasAnyAlert);
        }
        Assert.Empty(stage.Errors);
    }

    YesNoAlert Question(string name, AlertType type = AlertType.Positive) =>
        new(type, name, "", "OK", "CANCEL", () => answers.Add($"{name} yes"), () => answers.Add($"{name} no"));

    string Shown()
    {
        stage.Run(.5f);
        return $"{stage["title"].Get<Label>()!.Text} {stage["okButton"].Get<Panel>()!.Style!.Name}";
    }

    sealed class Unknown : GameAlert;
}
