/*
 * Walks the quest blocks and the calendar of events by clicking nodes by name, running the stage
 * and shooting pictures. WalksWithEverything hands out Blocks and Events by name, and both do most
 * of their work through Click. Blocks mixes real clicks with wins counted straight into Programme,
 * so progress has to be counted before the buttons that collect it are pressed. Between rounds it
 * reads the daily block's state from QuestsFeature to learn whether the chest is full.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Quests;

namespace Vendral.Desktop.Tours;

/// <summary>The quest blocks from the first win to a chest, a reset and the next day; and the calendar of events.</summary>
sealed class ProgrammeTour : Tour
{
    public const string Daily = DefaultQuestsConfigKeys.DailyBlockSaveKey;

    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["programme"] = Blocks, ["programme-events"] = Events };

    /// <summary>
    /// Looked up again at each use, so a walk holds no reference to the feature from one step to
    /// the next.
    /// </summary>
    public static QuestsFeature Quests => VNGC.Features.Need<QuestsFeature>();

    public static IQuestBlock Block(string id) => Quests.GetBlock(id).Needed();

    /// <summary>From the arena through a battle that is decided at once, and back to the main menu.</summary>
    public static void Fight(Visit visit, BattleResult result)
    {
        visit.Attack();
        visit.Decide(result);
        Visit.Get<BattleManager>().EndBattle();
        // The hub page has to be there before the last second runs, or the caller's next click
        // would look for its button while the battle is still closing.
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(1);
    }

    /// <summary>
    /// Adds wins without playing a battle. The gold is counted for each win, so six wins of 200
    /// report 1200 in all; a count of zero does nothing.
    /// </summary>
    public static void CountWins(int wins, long goldOfEach)
    {
        for (var i = 0; i < wins; i++)
            Programme.CountWin(goldOfEach);
    }

    static void Blocks(Visit visit)
    {
        visit.OpenHub();
        Click(visit, "programmeButton", "programme-preview", seconds: 1);
        visit.Stage.Run(1);
        Click(visit, "main_1/actionButton");
        Fight(visit, BattleResult.Win);
        // With the battle just fought, this makes three wins before the block is opened again.
        CountWins(2, goldOfEach: 130);
        Click(visit, "programmeButton", seconds: 2);
        Click(visit, "main_1/actionButton", "programme-taken");
        Click(visit, Daily, "programme-daily", seconds: 2);
        Click(visit, "chestController/actionButton");
        Click(visit, "chestController/showRewardsButton", "programme-chest-preview");
        Click(visit, "resetQuestsButtons", "programme-reset");
        Click(visit, "resetAlert/buyButton");

        // a pack that was drawn poor needs a second one to fill the chest
        while (!Block(Daily).QuestBlockChest.Needed().RewardAchieved)
        {
            // The chest is looked at only at the head of the loop, after a day has passed. Even
            // the round that fills it therefore ends on the next day, and the chest is taken then.
            CountWins(6, goldOfEach: 200);
            foreach (var quest in Block(Daily).ActiveQuests)
                Click(visit, $"{quest.Id}/actionButton", seconds: .5f);
            visit.Shoot("programme-all-done");
            visit.Pass(TimeSpan.FromDays(1));
            visit.Stage.Run(1);
        }
        Click(visit, "chestController/takeButton");
        PassTour.SeeChests(visit);
        visit.Stage.Run(.5f);
        Click(visit, DefaultQuestsConfigKeys.WeeklyBlockSaveKey, "programme-week", seconds: 2);
        Click(visit, "programme/closeButton", "programme-hub");
    }

    static void Events(Visit visit)
    {
        visit.OpenHub(PassTour.ActsWon(1));
        Click(visit, "eventsButton", "programme-events");
        visit.Stage.Drag("events/scroll", new(0, 500));
        visit.Stage.Run(1);
        visit.Shoot("programme-events-past");
        Click(visit, "event_2");
        Click(visit, "pass/closeButton");
        Click(visit, "event_3", "programme-event", seconds: 2);
        Click(visit, "programme/closeButton", "programme-events-again");
        Click(visit, "event_1");
        visit.Stage.Until(() => visit.Stage.Find("attackButton") != null, what: "The opening of the arena");
    }

    /// <summary>
    /// The picture is shot after the stage has run, so it shows what the click led to. Without a
    /// name there is only the click and the wait.
    /// </summary>
    static void Click(Visit visit, string button, string? picture = null, float seconds = .8f)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(seconds);
        if (picture != null)
            visit.Shoot(picture);
    }
}
