/*
 * Sets up the quests page and keeps its quests up to date while it is open. Init fills the top
 * bar, the tabs and the battle pass button and gathers their subscriptions in disp; OnHide clears
 * those and disables the tabs and the bar, so that the next Init can start afresh.
 * UpdateQuestsTimerController runs the quests again at intervals, and QuestsScreens ties the page
 * to its route.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Quests;

/// <summary>The page of the quests.</summary>
public sealed class QuestsCanvas : UICanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly QuestsTabsContainer questsTabsContainer = null!;
    readonly TipsAnimationContainer tips = null!;
    readonly Performer herald = null!;

    /// <summary>Where the points of the daily quests fly.</summary>
    readonly BattlePassButtonController pass = null!;

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        var manager = DI.Need<QuestsManager>();
        // Comes before the tabs are filled, so that they draw the quests as they stand now.
        manager.ExecuteQuests(null);
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), UiConfig.Current.CurrenciesConfig, router);
        // The rows borrow their reward views from this config, so it is preloaded before the tabs
        // bind any row.
        EventsConfig.Current.RewardsConfig.Preload();
        questsTabsContainer.Init(topContainer.Bar<QuestsCurrencyContainer>(), tips, disp);
        pass.Init(router, disp);
        pass.Node.Active = pass.IsPresent;
        herald.Show(Look.Folder + "drummer");
        manager.OnTakeReward.Subscribe(_ => herald.Act()).AddTo(disp);
    }

    public override void OnHide()
    {
        disp.Clear();
        questsTabsContainer.Disable();
        topContainer.Disable();
    }
}

/// <summary>Some quests are done by time alone, so an open page asks them every second.</summary>
public sealed class UpdateQuestsTimerController : Component
{
    const float UpdateInterval = 1;

    readonly LazyInject<QuestsManager> manager = new();
    float untilUpdate = UpdateInterval;

    protected override void Update()
    {
        if ((untilUpdate -= Loop.Real.Delta) >= 0)
            return;
        // Starts from the full interval and drops the overshoot, so runs lie slightly more than a
        // second apart: with frames of .3 seconds it is 1.2.
        untilUpdate = UpdateInterval;
        manager.Value.ExecuteQuests(null);
    }
}

sealed class QuestsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) => tables.Page<QuestsCanvas>(RoutKeys.Hub.quests, "ui/quests/Quests");
}
