/*
 * Drives the settings and language pages through the same clicks, drags and keys that a player
 * uses, and checks what is shown and saved. The constructor initializes the features on a bare
 * canvas with two layers, and the tests open pages through screens. Opening and closing take time,
 * so a test runs the stage before it looks at the result. The list busy collects the show states
 * of the core panels from the start.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Features.Vibration;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Tests;

/// <summary>The framework's own pages, as they are shipped, driven by clicks and keys.</summary>
public sealed class ScreensTests : IDisposable
{
    readonly Stage stage = new();
    readonly ICoreScreensSystem screens;
    readonly SettingsFeature settings = new();
    /// <summary>
    /// One entry for each change of state that CorePanelsShowStateChanged reports: true when panels
    /// show, false when they are gone.
    /// </summary>
    readonly List<bool> busy = [];

    public ScreensTests()
    {
        GameCoreContent.Register();
        var backPress = new BackPressFeature();
        var texts = new LocalizationFeature(new DataSet("config").Get<LocalizationFeatureConfig>());
        var features = new FeatureStorage(texts, backPress, new ScreensFeature(), new VibrationFeature(), settings);
        VNGC.InternalInit(features);
        var canvas = new Node("canvas");
        canvas.Add<Canvas>();
        // The task is not awaited; the run below lets the start proceed before the features are
        // used.
        features.Initialize(new() { ScreensFeatureInitOptions = new(Layer("clans"), Layer("core")) }).Forget();
        stage.Run(.1f);
        texts.EnableLanguageSelection = true;
        backPress.Enable();
        screens = features.Screens()!.CoreScreensSystem;
        // Subscribed before a test opens anything, so the first change is recorded too.
        screens.CorePanelsShowStateChanged += busy.Add;

        Node Layer(string name) =>
            new(name, canvas)
            {
                AnchorLow = default,
                AnchorHigh = Vector2.One,
                Extra = default,
            };
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_player_switches_the_sound_and_the_language_and_steps_back()
    {
        screens.OpenFragment(CoreFragmentKind.Settings);
        stage.Run(.5f);
        stage.Click("sfxSwitch/toggle");
        Assert.False(settings.SfxEnabled);
        // The language row is part of the page because the constructor enabled the selection of
        // languages.
        Assert.Equal($"Settings|Guest|Sounds|Music|Language|English|Full screen|About|Version {Version}", Shown());

        stage.Click("openLanguagesPanel");
        stage.Run(.5f);
        stage.Click("ru/button");
        stage.Click("ru/selectButton");
        stage.Press(Key.Escape);
        stage.Run(.5f);

        // The settings page was opened in English and lay below the language page, so its texts
        // must follow the change while it is open.
        Assert.Equal($"Настройки|Гость|Звуки|Музыка|Язык|Русский|Во весь экран|Об игре|Версия {Version}", Shown());
        stage.Press(Key.Escape);
        stage.Run(1);
        Assert.Null(stage.Find("container"));
        // The language page opened and closed on top without a report of its own: one true and one
        // false cover the whole visit.
        Assert.Equal([true, false], busy);
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Pages_lie_on_each_other_one_of_each_kind_and_go_when_they_are_pulled_aside()
    {
        screens.OpenFragment(CoreFragmentKind.Settings);
        stage.Run(.5f);
        stage.Click("openLanguagesPanel");
        stage.Run(.5f);
        // A language page is open already, so a second one is refused and the stack stays as it
        // is.
        Assert.False(screens.OpenFragment(CoreFragmentKind.Languages));
        Assert.NotNull(stage.Find("closeButton"));

        // A pull of 400 is too short and the page slides back; one of 700 is enough to close it.
        stage.Drag("currentLanguageText", new(400, 0));
        stage.Run(.5f);
        Assert.NotNull(stage.Find("currentLanguageText"));
        stage.Drag("currentLanguageText", new(700, 0));
        stage.Run(.5f);
        Assert.Null(stage.Find("currentLanguageText"));
        Assert.Null(stage.Find("backButton"));

        // a page that comes while the last one still goes keeps the stack
        stage.Click("closeButton");
        // No run lies between the click and this call, so the closing of the last page has begun
        // but not ended. The panel must stay for the new page instead of leaving with the old one.
        screens[ScreenType.Core].CurrentPanel!.FragmentsSystem!.ShowLanguages();
        stage.Run(1);
        Assert.NotNull(stage.Find("currentLanguageText"));
    }

    /// <summary>
    /// A way of 900 would be enough to close the page if nothing opened meanwhile, 300 would not.
    /// In both cases the page must survive.
    /// </summary>
    [Theory]
    [InlineData(300)]
    [InlineData(900)]
    public void A_pulled_page_returns_to_its_place_below_one_that_opens_meanwhile(float way)
    {
        screens.OpenFragment(CoreFragmentKind.Settings);
        stage.Run(.5f);
        var settingsPage = stage["container"];
        Input.Feed(new InputEvent.Pressed(new(100, 300)));
        Input.Feed(new InputEvent.Moved(new(100 + way, 300)));
        stage.Run(.1f);
        screens[ScreenType.Core].CurrentPanel!.FragmentsSystem!.ShowLanguages();
        stage.Run(.5f);
        // The finger is lifted only after the language page has opened above, so the release must
        // not finish the pull of the page below.
        Input.Feed(new InputEvent.Released(new(100 + way, 300)));
        stage.Run(.5f);
        Assert.NotNull(stage.Find("currentLanguageText"));

        stage.Press(Key.Escape);
        stage.Run(.5f);

        // Once the upper page is closed, the settings page is alive and lies at 0, not where the
        // pull left it.
        Assert.Equal((false, 0), (settingsPage.Gone, settingsPage.Place.X));
    }

    [Fact]
    public void A_page_that_does_not_exist_leaves_the_way_free()
    {
        Assert.False(screens.OpenFragment(CoreFragmentKind.LuckyWheel));
        Assert.False(screens.OpenCustomFragment("nowhere"));
        // A refused opening must leave no empty panel behind, as that would count as open and
        // block the next one.
        Assert.False(screens.HasOpenedPanels || screens[ScreenType.Core].IsAnyPanelOpened);
        Assert.True(screens.OpenFragment(CoreFragmentKind.Settings));
    }

    [Fact]
    public void A_switch_that_the_save_lacks_is_off_and_vibration_has_a_save_of_its_own()
    {
        Assert.True(settings is { SfxEnabled: true, MusicEnabled: true, VibrationEnabled: false });
        settings.VibrationEnabled = true;

        // The save has only "ssfx". Music was on and goes off because its key is missing, while
        // vibration keeps the value set above.
        settings.PrepareFromSave(new JsonObject { ["ssfx"] = true });

        Assert.True(settings is { SfxEnabled: true, MusicEnabled: false, VibrationEnabled: true });
        // The three switches are written, those that are off included.
        Assert.Equal("""{"ssfx":true,"smsc":false,"svibr":true}""", settings.GenerateSaveData()!.ToJsonString());
    }

    static string Version => $"{Device.Version} ({Device.Build})";

    /// <summary>All texts of the page, in its order.</summary>
    string Shown() => string.Join('|', stage["container"].Below<Label>().Select(l => l.Text).Where(t => t.Length > 0));
}
