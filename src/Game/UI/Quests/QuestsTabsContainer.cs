/*
 * Joins the buttons of the periods with the single QuestsTabItem that they share. A tap goes
 * through OpenTab, which marks the chosen button and has the tab show its period. When the manager
 * reports changed rewards, the buttons are redrawn at once and the tab is only marked as stale.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Quests;

/// <summary>A button for each period over the list of its quests. The chosen one outlasts the screen's closing.</summary>
public sealed class QuestsTabsContainer : Component
{
    readonly Node buttonsContainer = null!;
    readonly Node tabButtonTemplate = null!;
    readonly QuestsTabItem tab = null!;
    readonly List<QuestsTabButton> buttons = [];
    QuestPeriodType currentTab;

    public void Init(QuestsCurrencyContainer bar, TipsAnimationContainer tips, CompositeDisposable disp)
    {
        // The buttons and their click subscriptions outlive a closing of the page, so the template
        // is copied only on the first Init. What goes into disp is subscribed anew each time.
        if (buttons.Count == 0)
            buttons.AddRange(Enum.GetValues<QuestPeriodType>().Select(AddButton));
        tab.Init(bar);
        tab.ResetContainer.Init(tips, disp);
        DI.Need<QuestsManager>().OnRewardsChanged.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
        // Comes after UpdateView, which marks the tab as stale: showing it reloads the list and
        // clears the mark, so the next frame does not load it a second time.
        OpenTab(currentTab);
    }

    public void OpenTab(QuestPeriodType period)
    {
        currentTab = period;
        foreach (var button in buttons)
            button.SwitchState(button.Period == period);
        tab.Show(period);
    }

    public void Disable() => tab.Disable();

    QuestsTabButton AddButton(QuestPeriodType period)
    {
        var button = tabButtonTemplate.Copy(buttonsContainer).Need<QuestsTabButton>();
        (button.Period, button.Node.Name) = (period, $"{period}");
        Own(button.OnClick.Subscribe(_ => OpenTab(period)));
        return button;
    }

    void UpdateView()
    {
        foreach (var button in buttons)
            button.UpdateView();
        tab.UpdateView();
    }
}
