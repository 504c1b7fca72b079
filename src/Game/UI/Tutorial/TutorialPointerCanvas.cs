using Vendral.Game.State;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Tutorial;

/// <summary>Lifts one button out of the dimmed screen and points at it.</summary>
public class TutorialPointerCanvas : TutorialCanvas
{
    const float TapTime = .45f;

    /// <summary>From the middle of the target to where the hand points. It comes from that side, if there is one.</summary>
    readonly Vector2 delta;
    readonly UIButton fakeTarget = null!;

    /// <summary>Turns about the fingertip, so that the hand comes from the middle of the screen.</summary>
    readonly Node pointer = null!;
    readonly Node hand = null!;

    /// <summary>Without a target it points at nothing, and a click anywhere goes on.</summary>
    public override void Init(TutorialStepInfo stepInfo)
    {
        base.Init(stepInfo);
        ApplyOn(fakeTarget);
        (pointer.Active, pointer.Place) = (Target != null, delta);
        hand.Move(default, TapTime).Ease(Ease.InOutSine).Loop(loops: Loops.Back).On(Loop.Real);
    }

    protected override void FaceTarget(Vector2 side)
    {
        base.FaceTarget(side);
        pointer.Scale = new((delta.X == 0 ? side.X > 0 : delta.X < 0) ? -1 : 1, side.Y < -Screen.Size.Y / 4 ? -1 : 1);
    }
}

/// <summary>Points at a drop, which waits meanwhile. Its own button picks that up as well.</summary>
public sealed class TutorialTapCurrencyCanvas : TutorialPointerCanvas
{
    readonly UIButton button = null!;

    public override void Init(TutorialStepInfo stepInfo)
    {
        ApplyOn(button);
        if (Target?.Node.Get<TapRewardItem>() is { } drop)
            drop.StopTimer();
        else
        {
            DebugUtils.Log(
                nameof(TutorialTapCurrencyCanvas),
                $"EXEPTION. Init: Target is null. Scene stack trace: {Node}"
            );
            SetTarget(null);
        }
        base.Init(stepInfo);
    }
}
