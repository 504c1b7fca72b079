/*
 * Walks through what reaches the player from outside a battle: news, settings, a forced update, a
 * choice between saves, and the question for a rating. Meet is the common wait for something that
 * appears by itself. StayUntilAsked brings a player to the rating question by passing time and, if
 * needed, a battle, while RestartWithLocalSave prepares the starts that Cloud needs by replacing
 * the files on disk. Several walks change state before the hub opens or the game restarts, and
 * that order decides what is shown.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;
using static Vendral.Desktop.Tours.CodesTour;

namespace Vendral.Desktop.Tours;

/// <summary>What the game has to do with the world outside: news, other games, the cloud, ratings.</summary>
sealed class ServicesTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["services-about"] = About };
    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new()
        {
            ["services-settings"] = Settings,
            ["services-cloud"] = Cloud,
            ["services-rating"] = Rating,
        };

    /// <summary>Runs until it is there and stands still.</summary>
    public static void Meet(Visit visit, string path)
    {
        visit.Stage.Until(() => visit.Stage.Find(path) != null, 30, path);
        visit.Stage.Run(.5f);
    }

    /// <summary>From the hub to the question, for a player of the profile who has read the news.</summary>
    public static void StayUntilAsked(Visit visit)
    {
        // The hour is a long absence, and the three pauses after it add 3 × 110 = 330 seconds of
        // play.
        visit.Pass(TimeSpan.FromHours(1));
        // short pauses count as play
        for (var i = 0; i < 3; i++)
            visit.Pass(TimeSpan.FromSeconds(110));
        // Gives the question a second to appear before the check; only if it is still missing does
        // a lost battle offer another occasion.
        visit.Stage.Run(1);
        // the start's own turn may still have been free
        if (visit.Stage.Find("rate") == null)
            ArenaTour.Fight(visit, BattleResult.Defeat);
        Meet(visit, "rate/goodRateButton");
    }

    /// <summary>Leaves the game, and lets its files on this computer fall back to these bytes, or be lost.</summary>
    public static void RestartWithLocalSave(Visit visit, byte[]? save)
    {
        // The files go only after the game has quit, so that whatever it writes on leaving is
        // removed as well. With bytes, the next start finds that older save; with null it finds
        // none.
        Device.Quit();
        Files.Delete(LocalSaveStorage.FileName);
        Files.Delete(LocalSaveStorage.LastValidatedName);
        if (save != null)
            Files.Write(LocalSaveStorage.FileName, save);
        visit.Restart(isKilled: true);
    }

    static void About(Visit visit)
    {
        visit.OpenHub();
        Click(visit, "settingsButton");
        visit.Shoot("services-about-settings");
        Click(visit, "aboutButton");
        visit.Shoot("services-about");
    }

    static void Settings(Visit visit)
    {
        // Set before the hub opens, because the news is expected right after it.
        visit.SeesServices = true;
        visit.OpenHub();
        Meet(visit, "news");
        visit.Shoot("services-news");
        Click(visit, "news/confirmButton");
        Click(visit, "news/customCloseButton");

        Click(visit, "settingsButton");
        visit.Shoot("services-settings");
        Click(visit, "aboutButton");
        visit.Shoot("services-other-games");
        Click(visit, "about/closeButton");
        // Three taps in a row, with no time run between them, bring up the debug page with the
        // export button.
        for (var tap = 0; tap < 3; tap++)
            visit.Stage.Click("devModeController");
        Meet(visit, "exportButton");
        Click(visit, "exportButton");
        visit.Shoot("services-debug");

        // The answer has to be changed before the restart, so that the new start is the one to
        // meet it. Escape is pressed before the store button, so the walk gets on only if the
        // demand for an update survives it.
        StandIns.All["version_check"].Needed()["need_forced_update"] = true;
        visit.Restart();
        Meet(visit, "update/storeButton");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        Click(visit, "update/storeButton");
        visit.Shoot("services-update");
    }

    static void Cloud(Visit visit)
    {
        visit.OpenHub();
        // Read before 25 hours pass, so that the save put back later is older than the one the
        // game has kept since, and the start has two to choose from.
        var early = Files.Read(LocalSaveStorage.FileName);
        visit.Pass(TimeSpan.FromHours(25));
        RestartWithLocalSave(visit, early);
        Meet(visit, "saveSelect");
        visit.Shoot("services-cloud-select");
        Click(visit, "onCloudButton");
        visit.Shoot("services-cloud-selected");
        Click(visit, "saveSelect/continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        RestartWithLocalSave(visit, null);
        Meet(visit, "saveRestore");
        visit.Shoot("services-cloud-restore");
        Click(visit, "noThanksButton");
        visit.Shoot("services-cloud-start-over");
        // Escape takes back the wish to start over, and the offer to restore has to appear again.
        visit.Stage.Press(Key.Escape);
        Meet(visit, "restoreButton");
        Click(visit, "restoreButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    static void Rating(Visit visit)
    {
        visit.SeesServices = true;
        visit.OpenHub();
        visit.Stage.Press(Key.Escape);
        // The news must be gone before time is passed, or it would still lie over the hub.
        visit.Stage.Until(() => visit.Stage.Find("news") == null, what: "The closing of the news");
        StayUntilAsked(visit);
        visit.Shoot("services-rating");
        Click(visit, "goodRateButton");
        visit.Shoot("services-rating-gift");
        Click(visit, "rateReward/take");
        visit.Shoot("services-rating-review");
        Click(visit, "notNowButton");

        visit.Pass(TimeSpan.FromDays(1));
        StayUntilAsked(visit);
        Click(visit, "badRateButton");
        visit.Shoot("services-rating-complaint");
        Click(visit, "writeMessageButton");

        // Battles fought while waiting for the question count too: if one was needed there, two
        // more are enough here.
        while (visit.State.ActivitiesState.Storyline.BattleCount < 3)
            ArenaTour.Fight(visit, BattleResult.Defeat);
        Meet(visit, "playbill/rewardButton");
        visit.Shoot("services-interstitial");
        Click(visit, "playbill/rewardButton");
    }
}
