using Vendral.Desktop.Tours;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

public sealed class HubTests : IDisposable
{
    readonly Visit visit = new();

    Stage Stage => visit.Stage;

    public void Dispose() => visit.Dispose();

    [Theory]
    [InlineData(20, "Paper", "20/150", 20 / 150f)]
    [InlineData(575, "Tin", "575/750", .5f)]
    [InlineData(5400, "Legend", "5400", 1)]
    public void The_league_box_shows_the_way_through_the_league(int points, string name, string text, float share)
    {
        visit.OpenHub(state => state.PlayerState.ArenaPoints = points);

        Assert.Equal((name, text), (Text("arenaContainer/title"), Text("arenaContainer/points")));
        Assert.Equal(share, Stage["pointsSlider"].Get<Panel>()!.Share, .001f);
    }

    [Fact]
    public void Sound_music_and_language_switch_at_once()
    {
        visit.OpenHub();
        foreach (var path in new[] { "settingsButton", "sfxSwitch/toggle", "musicSwitch/toggle" })
            Click(path);
        Assert.Equal((Mixer.Silence, Mixer.Silence), (Mixer.Get(Mixer.Sounds), Mixer.Get(Mixer.Music)));

        Click("openLanguagesPanel");
        Click("ru/button");
        Stage.Click("ru/selectButton");

        var texts = Scenes.All.SelectMany(scene => scene.Below<Label>()).Select(label => label.Text);
        Assert.Equal(["English"], texts.Where(text => text.Any(char.IsAsciiLetterLower)).Distinct());
        Assert.Equal("ГОСТЬ", Text("playerNameText").Split('#')[0]);
    }

    [Fact]
    public void Escape_goes_to_a_question_that_is_older_than_the_screen_and_works_after_questions_were_swept_away()
    {
        visit.OpenHub();
        var alerts = VNGC.Features.Alerts();
        Escape();
        visit.Router.GoTo(RoutKeys.Hub.hubHeroesPage);
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        Escape();
        Assert.True(!alerts.IsHasAnyAlert && visit.IsAt(RoutKeys.Hub.hubHeroesPage));

        Escape();
        Escape();
        alerts.CloseAllAlerts();
        Escape();

        Assert.Equal("LEAVE THE THEATRE?", Text("alertsRoot/title"));
        Assert.Empty(Stage.Errors);
    }

    string Text(string path) => Stage[path].Get<Label>()!.Text;

    void Click(string path)
    {
        Stage.Click(path);
        Stage.Run(1);
    }

    void Escape()
    {
        Stage.Press(Key.Escape);
        Stage.Run(1);
    }
}
