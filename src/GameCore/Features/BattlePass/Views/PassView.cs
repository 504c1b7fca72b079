using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>A part of a screen that follows a pass: through its changes, and second by second through its time.</summary>
public abstract class PassView : Component
{
    IBattlePassInstance? pass;
    long shownSecond;

    protected IBattlePassInstance Pass => pass.Needed();

    /// <summary>Once, before the view is seen.</summary>
    public void Inject(IBattlePassInstance instance)
    {
        pass = instance;
        SetUp();
        pass.OnDataChanged += UpdateViews;
        UpdateViews();
    }

    protected virtual void SetUp() { }

    protected abstract void UpdateViews();

    protected override void Update()
    {
        if (pass == null || pass.GetSecondsToEnd() == shownSecond)
            return;
        shownSecond = pass.GetSecondsToEnd();
        UpdateViews();
    }

    protected override void Destroyed() => pass?.OnDataChanged -= UpdateViews;
}

public static class PassLooks
{
    extension(IBattlePassInstance pass)
    {
        /// <summary>How much of the present stage is done, from 0 to 1.</summary>
        public float StageShare =>
            pass.IsComplete ? 1 : Math.Min(1, (float)pass.Points / Math.Max(1, pass.CurrentCompletionPoints ?? 1));

        /// <summary>Only a season changes its sign when it is bought.</summary>
        public AddressableSprite? Emblem =>
            pass is SeasonBattlePassInstance { Purchased: true }
                ? pass.MainViewConfig?.PaidGameIcon
                : pass.MainViewConfig?.GameIcon;

        public string DescriptionKey =>
            pass is BattlePassInstance { IsBattlePassStarted: false } ? "BATTLE_PASS_ENDED_DESC"
            : pass is not SeasonBattlePassInstance { IsEndTimeActivated: true } ? pass.EventDescKey
            : pass.Purchased ? "BATTLE_PASS_END_TIME_DESC_2"
            : "BATTLE_PASS_END_TIME_DESC_1";
    }
}
