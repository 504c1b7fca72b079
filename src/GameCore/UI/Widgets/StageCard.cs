using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.UI.Widgets;

public enum StageState
{
    /// <summary>Not reached yet.</summary>
    Ahead,
    Ready,

    /// <summary>Its day is over; an advertisement brings it back.</summary>
    Missed,
    Taken,

    /// <summary>It cannot be had.</summary>
    Locked,
}

/// <summary>One reward on a <see cref="StageTrack"/>. It only tells of taps: granting is for its owner.</summary>
public sealed class StageCard : Component
{
    const float LockFallTime = .6f;

    readonly RewardViewController reward = null!;
    readonly Button cardButton = null!;
    readonly Button takeButton = null!;
    readonly Label takeText = null!;
    readonly Button adsButton = null!;
    readonly Label title = null!;
    readonly Node shine = null!;
    readonly Node veil = null!;
    readonly Node takenMark = null!;
    readonly Node lockMark = null!;
    readonly Emitter particle = null!;

    /// <summary>Lighter than the veil, since what is still to come should tempt.</summary>
    readonly Node? futureVeil;

    /// <summary>The card itself was tapped, in whatever state.</summary>
    public event Action? Clicked;

    /// <summary>The button of a ready or a missed card was tapped.</summary>
    public event Action? TakeRequested;

    public RewardViewController Reward => reward;

    /// <summary>It has to be bought first, whether it is reached or not. Set it before the state.</summary>
    public bool HasLock { get; set; }

    public StageState State
    {
        get;
        set
        {
            field = value;
            var canBeHad = value is StageState.Ready or StageState.Missed;
            var isWaiting = canBeHad && !HasLock;
            if (isWaiting && !particle.Playing)
                particle.Play();
            else if (!isWaiting)
                particle.Stop();
            takeButton.Node.Active = value == StageState.Ready;
            takeButton.Node.Need<Panel>().Style = Styles.Get(HasLock ? "button.secondary" : "button.buy");
            takeText.Localize(HasLock ? "STAGE_UNLOCK" : "STAGE_TAKE");
            shine.Active = value == StageState.Ready && !HasLock;
            futureVeil?.Active = value == StageState.Ahead;
            adsButton.Node.Active = value == StageState.Missed;
            title.Node.Active = !canBeHad;
            veil.Active = takenMark.Active = value == StageState.Taken;
            lockMark.Active = value == StageState.Locked || HasLock;
            reward.UpdateView(isShadowActive: !canBeHad);
        }
    }

    /// <inheritdoc cref="RewardViewController.Inject"/>
    public void Show(string rewardJson, StageState state)
    {
        reward.Inject(rewardJson);
        title.Text = reward.Title;
        State = state;
    }

    /// <summary>The lock springs off and falls.</summary>
    public void DropLock()
    {
        if (!HasLock)
            return;
        var falling = lockMark.Copy(Node);
        (HasLock, State) = (false, State);
        falling.Turn(-70, LockFallTime).On(Loop.Real);
        falling.Grow(0, LockFallTime).Ease(Ease.InQuad).On(Loop.Real);
        falling
            .Move(falling.Place - new Vector2(0, Node.Size.Y), LockFallTime)
            .Ease(Ease.InQuad)
            .On(Loop.Real)
            .OnEnd(falling.Destroy);
    }

    protected override void Created()
    {
        cardButton.Clicked += () => Clicked?.Invoke();
        takeButton.Clicked += () => TakeRequested?.Invoke();
        adsButton.Clicked += () => TakeRequested?.Invoke();
    }
}
