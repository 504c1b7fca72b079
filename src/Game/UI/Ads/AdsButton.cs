using R3;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Ads;

/// <summary>Offers a reward for an advertisement. Its owner only listens for the success, and gives the reward.</summary>
public sealed class AdsButton : Component
{
    const string TipsKey = "TIPS_NOT_LOAD_ADS";

    readonly UIButton button = null!;
    readonly Node readyState = null!;
    readonly Node subState = null!;
    readonly Node loadingState = null!;
    readonly Node timerState = null!;
    readonly Label timeLeft = null!;
    readonly Label patronText = null!;

    /// <summary>What a patron reads on it, where a mere "Take" would not say what he gets.</summary>
    readonly string? patronKey;
    AdsBehaviour? adsBehaviour;
    TipsAnimationContainer? tips;

    /// <summary>From the first <see cref="Init"/> on, as the next three. Also when the button is hidden meanwhile.</summary>
    public Observable<Unit> OnSuccess => adsBehaviour.Needed().OnSuccess;
    public Observable<Unit> OnSkip => adsBehaviour.Needed().OnSkip;
    public Observable<string> OnFail => adsBehaviour.Needed().OnFail;

    /// <summary>The player clicked on the advertisement itself.</summary>
    public Observable<Unit> OnClick => adsBehaviour.Needed().OnClick;

    /// <summary>For an owner who has nothing to give just now, and switches it off.</summary>
    public UIButton Button => button;

    /// <summary>Covers the button's face while its owner makes the player wait. The button never shows it by itself.</summary>
    public Node TimerState => timerState;

    public string TimerText
    {
        set => timeLeft.Text = value;
    }

    /// <summary>For a button that statistics know by the screen on which it stands.</summary>
    /// <inheritdoc cref="Init"/>
    public void Init<TOwner>(TipsAnimationContainer? tips) => Init($"{typeof(TOwner)}", tips);

    /// <summary>Each time that it is shown.</summary>
    /// <param name="source">Where it stands, as statistics call it. The first one stays.</param>
    public void Init(string source, TipsAnimationContainer? tips)
    {
        this.tips = tips;
        if (adsBehaviour == null)
        {
            if (patronKey != null)
                patronText.Localize(patronKey);
            adsBehaviour = new(this, source);
            Own(button.OnClick.Subscribe(adsBehaviour.ClickButton));
            Own(DI.Need<ShoppingManager>().OnSubscriptionUpdate.Subscribe(adsBehaviour.Refresh));
        }
        adsBehaviour.Activate();
    }

    /// <summary>Waits for nothing any more.</summary>
    public void Disable() => adsBehaviour?.Disable();

    internal void Show(bool isLoading, bool isSubscriber) =>
        (readyState.Active, subState.Active, loadingState.Active) = (
            !isLoading && !isSubscriber,
            isSubscriber,
            isLoading
        );

    internal void ShowTips() => tips?.ShowUITips(VNGC.Localization.Get(TipsKey), Node, true);

    protected override void Update() => adsBehaviour?.Tick(Loop.Real.Delta);

    protected override void Disabled() => Disable();
}
