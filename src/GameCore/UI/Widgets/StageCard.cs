namespace Vendral.GameCore.UI.Widgets;

public enum StageState
{
    /// <summary>Not reached yet.</summary>
    Ahead,
    Ready,

    /// <summary>Its day is over; an advertisement brings it back.</summary>
    Missed,
    Taken,

    /// <summary>It has to be bought first.</summary>
    Locked,
}

/// <summary>One reward on a <see cref="StageTrack"/>. It only tells of taps: granting is for its owner.</summary>
public sealed class StageCard : Component
{
    const float LockFallTime = .6f;

    readonly RewardViewController reward = null!;
    readonly Button cardButton = null!;
    readonly Button takeButton = null!;
    readonly Button adsButton = null!;
    readonly Label title = null!;
    readonly Node shine = null!;
    readonly Node veil = null!;
    readonly Node takenMark = null!;
    readonly Node lockMark = null!;

    /// <summary>The card itself was tapped, in whatever state.</summary>
    public event Action? Clicked;

    /// <summary>The button of a ready or a missed card was tapped.</summary>
    public event Action? TakeRequested;

    public RewardViewController Reward => reward;

    public StageState State
    {
        get;
        set
        {
            field = value;
            shine.Active = takeButton.Node.Active = value == StageState.Ready;
            adsButton.Node.Active = value == StageState.Missed;
            title.Node.Active = value is not (StageState.Ready or StageState.Missed);
            veil.Active = value is StageState.Taken or StageState.Missed;
            takenMark.Active = value == StageState.Taken;
            lockMark.Active = value == StageState.Locked;
            reward.UpdateView(isShadowActive: value != StageState.Ready);
        }
    }

    /// <inheritdoc cref="RewardViewController.Inject"/>
    public void Show(string rewardJson, StageState state)
    {
        reward.Inject(rewardJson);
        title.Text = reward.Title;
        State = state;
    }

    /// <summary>A likeness of the lock springs off and falls; the state is for the owner to change.</summary>
    public void DropLock()
    {
        if (!lockMark.Active)
            return;
        var falling = lockMark.Copy(Node);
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
