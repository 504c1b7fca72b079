using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;

namespace Vendral.Desktop.Tours;

/// <summary>A player gets his name and changes it, and looks at another's.</summary>
sealed class PlayerTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new() { ["arena-registration"] = Register, ["arena-profile"] = LookAtProfiles };

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new()
        {
            ["arena-profile-confirmation"] = visit =>
            {
                visit.OpenHub();
                OpenEdit(visit);
                TypeName(visit, "Madam Moth");
                Step(visit, "submitButton");
            },
        };

    /// <summary>In place of the one that the form has.</summary>
    public static void TypeName(Visit visit, string name)
    {
        visit.Stage.Click("nameError/inputField");
        visit.Stage.Press(Key.A, control: true);
        visit.Stage.Type(name);
        visit.Stage.Press(Key.Enter);
    }

    public static void OpenEdit(Visit visit)
    {
        Step(visit, "settingsButton");
        Step(visit, "profileEdit");
    }

    public static void OpenProfile(Visit visit, string playerId)
    {
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.OpenPlayerInfo(playerId);
        visit.Stage.Run(1);
    }

    /// <summary>A click, and the time for what it sets going.</summary>
    public static void Step(Visit visit, string button, string? picture = null)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(.7f);
        if (picture != null)
            visit.Shoot(picture);
    }

    static void Register(Visit visit)
    {
        visit.OpenHub(isRegistered: false);
        Step(visit, "startBattleButton", "players-asked");
        TypeName(visit, "Bo");
        Step(visit, "iconEdit/nextButton", "players-too-short");
        TypeName(visit, "<b>Щёголь</b> Шшшшш");
        visit.Server.Fail(ServerFault.Silent, "game/player");
        Step(visit, "saveButton", "players-waiting");
        visit.Stage.Run(2 * ServerLine.Patience);
        visit.Shoot("players-failed");
        visit.Server.Mend();
        Step(visit, "saveButton");
    }

    static void LookAtProfiles(Visit visit)
    {
        visit.OpenHub();
        OpenProfile(visit, visit.State.PlayerState.Id);
        visit.Shoot("players-own");
        Step(visit, "editButton", "players-unchanged");
        TypeName(visit, "WWWWWWWWWWWWWWW");
        Step(visit, "iconEdit/previousButton", "players-changed");
        Step(visit, "submitButton");
        ShopTour.AgreeToPay(visit);
        visit.Shoot("players-saved");
        Step(visit, "closeButton", "players-hub");
        Step(visit, "settingsButton", "players-settings");
        Step(visit, "closeButton");
        visit.Server.Fail(ServerFault.Unreachable, "game/player");
        OpenProfile(visit, "42");
        visit.Shoot("players-unreachable");
        visit.Server.Mend();
        visit.Stage.Run(2);
        Step(visit, "repeatButton", "players-rival");
    }
}
