using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Desktop.Gallery;

/// <summary>A button for each thing that the framework shows over a screen. Answers come back as toasts.</summary>
public sealed class GalleryWindows : Component
{
    internal const string LongPage = "long";

    readonly Node button = null!;
    readonly Node toasts = null!;
    readonly Node alerts = null!;
    readonly Node pages = null!;

    static AlertsFeature Alerts => VNGC.Features.Alerts();
    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    protected override void Created()
    {
        foreach (var type in Enum.GetValues<NotificationType>())
            Add(toasts, $"{type}", () => Tell($"This is a toast of the type {type}.", type));
        foreach (var type in Enum.GetValues<AlertType>())
            Add(alerts, $"{type}", () => Ask(type));
        Add(alerts, "Error", () => Alerts.AddInitErrorAlert(() => Tell("Once more."), -1));
        Add(alerts, "Tracking", () => Alerts.AddAlert(new AppTrackingAlert(() => Tell("Yes."), () => Tell("Later."))));
        Add(alerts, "Consent", AskForConsent);
        Add(pages, "Settings", () => Screens.OpenSettings());
        Add(pages, "Long page", () => Screens.OpenCustomFragment(LongPage, new() { Data = { ["lines"] = 40 } }));
        Add(pages, "Panel", OpenPanel);
    }

    void Add(Node column, string name, Action act)
    {
        var copy = button.Copy(column);
        copy.Name = copy.Below<Label>(true).First().Text = name;
        copy.Need<Button>().Clicked += act;
    }

    static void Tell(string message, NotificationType type = NotificationType.Information) =>
        VNGC.Features.Need<NotificationsFeature>().ShowNotification(type, message);

    static void Ask(AlertType type) =>
        Alerts.AddAlert(
            new YesNoAlert(
                type,
                "VNGC_EXIT_HEADER",
                "VNGC_EXIT_MESSAGE",
                "OK",
                "CANCEL",
                () => Tell("Yes."),
                () => Tell("No.")
            )
        );

    /// <summary>The first answer gets lost on its way.</summary>
    static void AskForConsent()
    {
        var tries = 0;
        Alerts.AddAlert(new GDPRAlert(() => Task.FromResult(tries++ == 0 ? AsyncResult.Failure(-1, null) : default)));
    }

    static void OpenPanel() =>
        Screens[ScreenType.Game]
            .OpenCorePanel<GalleryPanel>(panel => panel.InjectOptions(new("A panel rises in the game's own layer.")));
}

sealed class GalleryScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<GalleryPanel>("ui/gallery/Note", ShownFlag.Untouched);
        tables.CustomFragment<GalleryPage>(GalleryWindows.LongPage, "ui/gallery/LongPage");
    }
}

public sealed class NoteOptions(string text) : PanelOptions
{
    public string Text => text;
}

public sealed class GalleryPanel : CorePanelWithOptions<NoteOptions>
{
    readonly Label text = null!;

    protected override void Created() => text.Text = Options.Text;
}

public sealed class GalleryPage : Fragment, IDataInjectingFragment
{
    enum Kind
    {
        LongPage,
    }

    readonly Node row = null!;
    int lines;

    public override int FragmentId => FragmentKindUtils.GetFragmentId(Kind.LongPage);

    public void Inject(IReadOnlyDictionary<string, object> data) => lines = (int)data["lines"];

    protected override void Started()
    {
        base.Started();
        Load(fails: true).Forget();
    }

    async Task Load(bool fails)
    {
        ShowLoader(VNGC.Localization.Get("LOADING"));
        await Seconds(1, Loop.Real);
        HideLoader();
        if (fails)
            ShowError(() => Load(fails: false).Forget());
        else
            for (var i = 1; i <= lines; i++)
                row.Copy(scroll.Needed().Content).Below<Label>(true).First().Text = $"Line {i}";
    }
}
