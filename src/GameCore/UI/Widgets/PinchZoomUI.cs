using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>Tells of the wish to zoom into its object. The wheel is the two fingers; a pinch ends when it rests.</summary>
public sealed class PinchZoomUI : Component, IWheel
{
    /// <summary>How far fingers would move for one step, in virtual pixels.</summary>
    const float StepLength = 100;
    const float RestTime = .25f;

    readonly float scaleSpeed = .001f;
    double lastStep;

    public event Block? OnPinchStarted;
    public event Block? OnPinchEnded;
    public event Block<float>? OnScaleDiffChanged;

    /// <summary>Off: the wheel is left to a list round it.</summary>
    public bool DetectEnabled
    {
        get => On;
        set
        {
            On = value;
            if (!value)
                EndPinch();
        }
    }

    public bool InPinch { get; private set; }

    /// <summary>Of the last step; above 0 the fingers came closer, so things shall be smaller.</summary>
    public float ScaleDiff { get; private set; }

    public void Wheel(PointerEvent e, Vector2 steps)
    {
        lastStep = Loop.Real.Now;
        if (!InPinch)
        {
            InPinch = true;
            OnPinchStarted.SafeInvoke();
        }
        ScaleDiff = -steps.Y * StepLength * scaleSpeed;
        OnScaleDiffChanged.SafeInvoke(ScaleDiff);
    }

    protected override void LateUpdate()
    {
        if (Loop.Real.Now - lastStep > RestTime)
            EndPinch();
    }

    protected override void Disabled() => EndPinch();

    void EndPinch()
    {
        if (!InPinch)
            return;
        InPinch = false;
        OnPinchEnded.SafeInvoke();
    }
}
