using Vendral.Clans.Kit;
using Vendral.Desktop.Tours;
using static Vendral.Desktop.Tours.MembersTour;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class PortraitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    Visit visit = null!;

    public void Dispose()
    {
        using (visit)
            Assert.Empty(visit.Errors);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_clans_open_upright_on_the_same_templates()
    {
        OpenUpright();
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

        Assert.Equal("1", Text("clanRequestController/backgroundImage/waitingText"));
        Assert.True(Shows("placeBlock") && !Shows("clanRequestBlock"));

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

    [Fact]
    public void So_does_the_battle_for_the_theatre()
    {
        OpenUpright(Profiles.Everything);
        visit.OpenHub();
        visit.JoinClan();
        ClansTour.Enter(visit);
        VersusTour.EnterMap(visit);
        Step(visit, "versusTutorial/okButton");
        Step(visit, "point_8");
        Assert.True(Shows("startBattleInactiveContainer"));
        Back(visit);
        Step(visit, "statisticsButton");
        Step(visit, "additionalInfoButton");
        Step(visit, "chest_1");
        Assert.True(Shows("versusChest/okButton"));
    }

    /// <param name="profile">To which the upright screen is added.</param>
    void OpenUpright(string? profile = null)
    {
        if (profile != null)
        {
            var source = Path.Combine(AppContext.BaseDirectory, "profiles", profile);
            foreach (var file in Directory.EnumerateFiles(source, "*", SearchOption.AllDirectories))
            {
                var copy = Path.Combine(folder, Path.GetRelativePath(source, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
        Directory.CreateDirectory(Path.Combine(folder, "config"));
        File.WriteAllText(
            Path.Combine(folder, "config/application.json"),
            """{ "$kind": "ApplicationSettings", "screen": { "targetOrientation": "Portrait" } }"""
        );
        visit = new(profile: folder);
    }

    bool Shows(string path) => visit.Stage.Find(path) != null;

    string Text(string path) => visit.Stage[path].Need<Label>().Text;
}
