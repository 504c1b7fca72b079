using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>Tells when a pack begins anew, and offers not to wait: louder when all its quests are done.</summary>
public sealed class QuestBlockTimerController : Component
{
    readonly Countdown countdown = null!;
    readonly Node defaultContainer = null!;
    readonly Node allCompletedContainer = null!;
    readonly Button[] resetQuestsButtons = [];

    public event Action? ResetRequested;

    /// <param name="block">An <see cref="IQuestTimeBlock"/>.</param>
    public void SetData(QuestsFeature quests, IQuestBlock block)
    {
        var timeBlock = (IQuestTimeBlock)block;
        countdown.Run(() => quests.GetQuestBlockExpireTime(timeBlock));
        allCompletedContainer.Active = block is { AllQuestsCompleted: true, CanUserReset: true };
        defaultContainer.Active = !allCompletedContainer.Active;
        foreach (var button in resetQuestsButtons)
            button.Node.Active = block.CanUserReset;
    }

    protected override void Created()
    {
        foreach (var button in resetQuestsButtons)
            button.Clicked += () => ResetRequested?.Invoke();
    }
}
