using R3;
using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Tests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using static Vendral.Desktop.Tours.CodesTour;

namespace Vendral.Desktop.Tests;

/// <summary>The whole program as it is shipped, from its start to the main menu, driven by clicks.</summary>
public sealed class StartTests
{
    [Fact]
    public void A_new_players_start_opens_his_first_battle_and_not_also_the_hub()
    {
        using var visit = new Visit();
        List<string> opened = [];

        visit.Start(_ => visit.Router.OnStartLoadRout.Subscribe(screen => opened.Add(screen.Title)));
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Stage.Run(3);

        Assert.Equal(["main"], opened);
        Assert.Empty(visit.Stage.Errors);
    }

    [Fact]
    public void The_bar_leaves_room_for_the_first_battle_also_when_that_begins_again()
    {
        using var visit = new Visit();
        visit.Start();
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Restart(isKilled: true);

        var share = 0f;
        visit.Stage.Until(() =>
        {
            share = visit.Stage.Find("progressSlider")?.Get<Panel>()?.Share ?? share;
            return visit.IsAt(RoutKeys.Battle.main);
        });
        Assert.InRange(share, .5f, .99f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_key_counts_as_the_players_first_touch_and_so_does_a_click_within_one_frame(bool isKey)
    {
        using var visit = new Visit();
        visit.OpenHub();
        Assert.DoesNotContain("first_tap_in_the_game", Files.ReadText("analytics.log"));
        InputEvent[] touch = isKey
            ? [new InputEvent.KeyDown(Key.Tab)]
            : [new InputEvent.Pressed(default), new InputEvent.Released(default)];
        Array.ForEach(touch, Input.Feed);
        visit.Stage.Run(.1f);
        Assert.Contains("first_tap_in_the_game", Files.ReadText("analytics.log"));
    }

    [Fact]
    public void Who_has_allowed_tracking_is_asked_by_no_later_start()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.Send(
            new Dictionary<string, string>
            {
                ["app_tracking_defaults.json"] = """{"enabled": true, "request_on_init": true}""",
            }
        );
        visit.Restart();
        visit.Stage.Until(() => visit.Stage.Find("allowButton") != null);
        visit.Stage.Run(1);
        visit.Stage.Click("allowButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        visit.Restart();

        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    [Theory]
    [InlineData("app_tracking_defaults.json", """{"enabled": true, "request_on_init": true}""", "allowButton")]
    [InlineData(
        "localization_defaults.json",
        """{"regions_where_show_change_localization_on_start": ["us"]}""",
        "currentLanguageText"
    )]
    public void Escape_answers_what_the_start_asks(string file, string parameters, string question)
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.Send(new Dictionary<string, string> { [file] = parameters });
        visit.Restart();
        visit.Stage.Until(() => visit.Stage.Find(question) != null);
        visit.Stage.Run(1);

        visit.Stage.Press(Key.Escape);

        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    [Fact]
    public void Escape_closes_the_news_that_the_save_is_lost()
    {
        using var visit = new Visit();
        visit.OpenHub();
        ServicesTour.RestartWithLocalSave(visit, [1]);
        ServicesTour.Meet(visit, "acceptButton");

        visit.Stage.Press(Key.Escape);

        visit.WaitFor(RoutKeys.Battle.main);
    }

    [Fact]
    public void A_question_from_behind_the_first_curtain_is_closed_by_Escape_also_over_a_hint()
    {
        using var visit = new Visit();
        visit.Start(_ => VNGC.Features.Alerts().AddExitAlert(null, null));
        visit.WaitFor(RoutKeys.Battle.main);

        visit.Stage.Press(Key.Escape);

        TutorialTour.Follow(visit, "applyButton");
    }

    [Fact]
    public void Each_language_can_be_reached_however_many_there_are()
    {
        const string List = "\"languages\": [";
        var more = string.Concat(Enumerable.Repeat("""{ "languageCode": "en", "flag": "art/flags#gb" },""", 6));
        using var content = new SpoiltContent("config/features/localization.json", List, List + more);
        using var visit = new Visit(content: content.Folder);
        visit.OpenHub();
        Click(visit, "settingsButton");
        Click(visit, "openLanguagesPanel");

        visit.Stage.Drag("en/button", new(0, 500));
        visit.Stage.Run(1);
        Click(visit, "ru/button");
        Click(visit, "ru/selectButton");

        Assert.Equal("ru", VNGC.Localization.CurrentLanguageCode);
    }

    [Theory]
    [InlineData("musicSwitch/toggle")]
    [InlineData("actionButton")]
    public void The_plain_controls_of_the_settings_sound_when_pressed(string control)
    {
        using var visit = new Visit();
        var sounds = () => Visit.Get<ISfxManager>().IsSfxSourcePlaying(SfxSource.UI);
        visit.OpenHub();
        visit.Stage.Click("settingsButton");
        visit.Stage.Run(2);
        Assert.False(sounds());

        visit.Stage.Click(control);

        Assert.True(sounds());
    }

    [Fact]
    public void The_game_starts_and_every_way_from_the_menu_leads_back()
    {
        using var visit = new Visit();
        var stage = visit.Stage;
        visit.OpenHub();

        stage.Click("settingsButton");
        stage.Until(() => stage.Find("openLanguagesPanel") != null);
        stage.Run(1);
        stage.Press(Key.Escape);
        stage.Until(() => stage.Find("openLanguagesPanel") == null);
        stage.Run(1);
        stage.Press(Key.Escape);
        stage.Until(() => stage.Find("okButton") != null);
        stage.Run(1);
        stage.Press(Key.Escape);
        stage.Until(() => stage.Find("okButton") == null);

        Assert.Empty(stage.Errors);
    }
}
