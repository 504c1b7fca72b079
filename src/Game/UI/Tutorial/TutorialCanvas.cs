using R3;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Tutorial;

/// <summary>The hint of one step. This plain kind only says something while the step waits.</summary>
public class TutorialCanvas : Component
{
    const string Speaker = "views/looks/gunner";
    const float PopTime = .25f;

    /// <summary>A target that is higher above the middle, by the height of the screen, has the words below it.</summary>
    const float High = .05f;

    readonly UIText descText = null!;

    /// <summary>
    /// The words stand this far from the middle, in the half of the screen where the target is not; without it, where
    /// the template has them.
    /// </summary>
    readonly float speechOffset;

    /// <summary>Who speaks, with his words.</summary>
    protected readonly Node speech = null!;

    /// <summary>Lies over the target and lets it stand out.</summary>
    protected readonly Mirror? targetRoot;
    readonly SkeletonView speaker = null!;
    readonly LazyInject<TutorialManager> tutorialManager = new();

    public bool IsActive => Node.Active;
    public UIButton? Target { get; private set; }

    public void SetTarget(UIButton? target) => Target = target;

    public void SetActive(bool value) => Node.Active = value;

    public virtual void Init(TutorialStepInfo stepInfo)
    {
        descText.SetLocalizeKey(stepInfo.Data.Text);
        targetRoot?.Source = Target?.Node;
        // over all of the screen, so that a click anywhere goes on
        if (Target == null)
            targetRoot?.Node.Size = Screen.Size;
    }

    protected override void Enabled()
    {
        speaker.Skeleton.Set(Assets.Load<Look>(Speaker));
        speaker.Auto = Loop.Real;
        speaker.Skeleton.Play("idle_1", true);
        speech.Scale = new(.8f);
        speech.Grow(1, PopTime).Ease(Ease.OutBack).On(Loop.Real);
        FaceTarget();
    }

    protected override void LateUpdate() => FaceTarget();

    /// <param name="side">Where the target is, from the middle of the screen.</param>
    protected virtual void FaceTarget(Vector2 side)
    {
        if (speechOffset > 0)
            speech.Place = new(speech.Place.X, side.Y > High * Screen.Size.Y ? -speechOffset : speechOffset);
    }

    protected override void Disabled()
    {
        speaker.Skeleton.Set(null);
        Assets.Release(Speaker);
    }

    void FaceTarget() =>
        FaceTarget(Target is { Gone: false } ? Target.Node.WorldRect.Centre - Screen.Size / 2 : default);

    protected void ApplyOn(UIButton button) => Own(button.OnClick.Subscribe(_ => tutorialManager.Value.ApplyStep()));

    protected void CancelOn(UIButton button) => Own(button.OnClick.Subscribe(_ => tutorialManager.Value.CancelStep()));
}

/// <summary>A message that the player sends away.</summary>
public sealed class TutorialAlertCanvas : TutorialCanvas
{
    readonly UIButton continueButton = null!;

    public override void Init(TutorialStepInfo stepInfo)
    {
        base.Init(stepInfo);
        ApplyOn(continueButton);
    }
}

/// <summary>A message at which the player may do without the tutorial.</summary>
public sealed class TutorialChooseAlertCanvas : TutorialCanvas
{
    readonly UIButton applyButton = null!;
    readonly UIButton cancelButton = null!;

    public override void Init(TutorialStepInfo stepInfo)
    {
        base.Init(stepInfo);
        ApplyOn(applyButton);
        CancelOn(cancelButton);
        // lessons that were declined do not come back
        cancelButton.Node.Add<Spends>();
    }
}
