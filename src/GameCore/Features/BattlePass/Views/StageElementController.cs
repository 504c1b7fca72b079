using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Ties one card of the track to one reward of a pass.</summary>
sealed class StageElementController
{
    readonly StageCard card;
    readonly IBattlePassInstance pass;
    RewardConfig? shown;

    public StageElementController(StageCard card, IBattlePassInstance pass, BattlePassLevelInfo levelInfo)
    {
        (this.card, this.pass, LevelInfo) = (card, pass, levelInfo);
        // stays a little beyond the purchase, until the wave of falling locks comes by
        card.HasLock = levelInfo.IsPaid && !pass.Purchased;
        card.TakeRequested += Take;
        card.Clicked += () => card.Reward.OnItemClick(OnClickEnded);
    }

    public event Action? OnRefused;

    public BattlePassLevelInfo LevelInfo { get; }
    public Node Node => card.Node;

    StageState State =>
        pass.CheckRewardTaken(LevelInfo) ? StageState.Taken
        : LevelInfo.Level < pass.Level ? StageState.Ready
        : StageState.Ahead;

    public void UpdateView()
    {
        var reward = pass.GetReward(LevelInfo);
        // an empty place keeps its room on the track
        Node.Scale = reward == null ? Vector2.Zero : Vector2.One;
        if (reward == null)
            return;
        if (reward != shown)
            card.Show((shown = reward).AdditionalInfo.ToJsonString(), State);
        else if (card.State != State)
            card.State = State;
    }

    public void Unlock()
    {
        if (shown != null)
            card.DropLock();
    }

    public void Fly() => card.Reward.Fly();

    void Take()
    {
        if (!pass.TakeReward(LevelInfo))
        {
            OnRefused?.Invoke();
            return;
        }
        // what the player takes by hand flies twice as richly
        Fly();
        Fly();
    }

    void OnClickEnded(bool isHandled)
    {
        if (!isHandled)
            OnRefused?.Invoke();
    }
}
