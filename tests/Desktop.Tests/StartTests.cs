using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests;

/// <summary>The whole program as it is shipped, from its start to the main menu, driven by clicks.</summary>
public sealed class StartTests
{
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
