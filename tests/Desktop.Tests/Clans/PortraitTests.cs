using Vendral.Clans.Kit;
using Vendral.Desktop.Tours;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class PortraitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Visit visit;

    public PortraitTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "config"));
        File.WriteAllText(
            Path.Combine(folder, "config/application.json"),
            """{ "$kind": "ApplicationSettings", "screen": { "targetOrientation": "Portrait" } }"""
        );
        visit = new(profile: folder);
    }

    public void Dispose()
    {
        using (visit)
            Assert.Empty(visit.Errors);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_clans_open_upright_on_the_same_templates()
    {
        Enter(visit);
        Assert.False(Shows("clanPlate"));
        Found(visit);
        visit.AddPlayer("Ann").Join(Vendral.Clans.Core.ClanCore.Current.State.Clan!.Id);
        visit.Stage.Run(.5f);
        Assert.Equal(("The Grand Understudies", "1 of 1"), (Text("clanPlate/nameText"), Text("playerPlaceText")));
        Assert.StartsWith("#", Text("playerTopText"));

        Step(visit, "clanTab");
        Assert.True(Shows("usersController/playerMark") && !Shows("usersController/selectHighlight"));
        Step(visit, "tabRequests");
        Step(visit, "controllerLandscape/editButton");
        Back(visit);
        Back(visit);
        foreach (var shortcut in new[] { "topsTab", "profileButton", "supportCard", "battleCard", "globalChatTab" })
        {
            Step(visit, shortcut);
            Back(visit);
        }

        LiftsOverTheKeyboard("landing");
        LiftsOverTheKeyboard("globalChat");
        Assert.True(Shows("globalMessage/clanIconView") && !Shows("globalMessage/clanNameLandscape"));

        void LiftsOverTheKeyboard(string panel)
        {
            KeyboardUtility.Current.HeightRatio.Value = .4f;
            visit.Stage.Run(.5f);
            Assert.True(visit.Stage[$"{panel}/contentGroup"].Place.Y > 100);
            KeyboardUtility.Current.HeightRatio.Value = 0;
            visit.Stage.Run(.5f);
        }
    }

    bool Shows(string path) => visit.Stage.Find(path) != null;

    string Text(string path) => visit.Stage[path].Need<Label>().Text;
}
