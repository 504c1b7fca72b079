using Vendral.Game.State;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Tutorial;

/// <summary>Lifts one button out of the dimmed screen and points at it.</summary>
public sealed class TutorialPointerCanvas : TutorialCanvas
{
    const float TapTime = .45f;

    /// <summary>The words stand this far from the middle, in the half of the screen where the button is not.</summary>
    readonly float speechOffset;

    readonly Mirror targetRoot = null!;
    readonly UIButton fakeTarget = null!;

    /// <summary>Turns about the fingertip, so that the hand always comes from the middle of the screen.</summary>
    readonly Node pointer = null!;
    readonly Node hand = null!;

    public override void Init(TutorialStepInfo stepInfo)
    {
        base.Init(stepInfo);
        targetRoot.Source = Target!.Node;
        ApplyOn(fakeTarget);
        hand.Move(default, TapTime).Ease(Ease.InOutSine).Loop(loops: Loops.Back).On(Loop.Real);
    }

    protected override void LateUpdate()
    {
        var side = Target!.Node.WorldRect.Centre - Screen.Size / 2;
        speech.Place = new(speech.Place.X, side.Y > speechOffset ? -speechOffset : speechOffset);
        pointer.Scale = new(side.X > 0 ? -1 : 1, side.Y < -Screen.Size.Y / 4 ? -1 : 1);
    }
}
