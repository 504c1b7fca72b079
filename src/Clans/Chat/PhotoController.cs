/*
 * Shows a picture fitted to the screen and turns pointer, pinch and back press into zooming,
 * panning or closing. Show has to run first, since it sets minScale, on which the limits, the fit
 * test and the pinch rest. The pointer methods share draged and swiped, which Down resets for each
 * press. Scale changes pass through SetScale and then Pan, and the ways to close meet in Close.
 */
using Vendral.GameCore;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat;

/// <summary>
/// A picture over the whole screen. The wheel and a double click zoom it; a click, a swipe up or down, Escape and
/// zooming far out close it.
/// </summary>
public sealed class PhotoController : Component, IPress, IClick, IDrag, IBackPressListener
{
    const float MaxScale = 1;
    const float ReactDelta = 100;
    const float CloseDelta = 150;
    const float StepTime = .2f;

    readonly Graphic background = null!;

    /// <summary>As large as it is when zoomed in all the way.</summary>
    readonly Node image = null!;
    /// <summary>
    /// Not null after a first click, whose closing waits for StepTime so that a second click can
    /// still turn it into a zoom.
    /// </summary>
    Tween? singleClickClose;
    float minScale;
    bool draged;
    bool isClosing;
    float swiped;

    float Scale => image.Scale.X;
    bool IsFitted => Math.Abs(Scale - minScale) < 1e-5f;

    public void Show()
    {
        var fit = Node.Size / image.Size;
        // A screen of 1000 by 800 and a picture of 2000 by 1000 give .5 and .8; the smaller shows
        // it whole.
        minScale = Math.Min(fit.X, fit.Y);
        SetScale(minScale);
        Node.Need<Fade>().Alpha = 0;
        Node.Need<Fade>().FadeTo(1, StepTime);
    }

    public void Down(PointerEvent e)
    {
        // Stops the timer but keeps the reference, by which Click knows the second click.
        singleClickClose?.Stop();
        (draged, swiped) = (false, 0);
    }

    public void Up(PointerEvent e) { }

    public void Click(PointerEvent e)
    {
        var isSecond = singleClickClose != null;
        singleClickClose?.Stop();
        singleClickClose = null;
        if (draged)
            return;
        if (isSecond)
            Zoom(IsFitted ? MaxScale : minScale);
        else
            singleClickClose = Tween.Later(this, StepTime, Close).On(Loop.Real);
    }

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e) => draged = true;

    public void Drag(PointerEvent e)
    {
        // A zoomed picture is moved instead of swiped, and swiped stays as it was, so panning does
        // not lead End to close.
        if (!IsFitted)
        {
            Pan(image.Place + e.In(Node) - Node.ToLocal(e.Place - e.Delta));
            return;
        }
        swiped = Math.Abs(e.In(Node).Y - Node.ToLocal(e.Start).Y);
        // A swipe of 125 fades the ground by half and one of 150 wholly, though End already closes
        // from 100.
        background.Colour = Colour.White.Fade(1 - Math.Clamp((swiped - ReactDelta) / (CloseDelta - ReactDelta), 0, 1));
    }

    public void End(PointerEvent e)
    {
        if (swiped >= ReactDelta)
            Close();
    }

    public bool OnBackPress()
    {
        Close();
        return true;
    }

    protected override void Created()
    {
        var pinch = Node.Need<PinchZoomUI>();
        // The scale may sink to half of minScale, below the fitted size, so that OnPinchEnded can
        // tell a wish to close.
        pinch.OnScaleDiffChanged += closer => SetScale(Math.Max(.5f * minScale, Math.Min(MaxScale, Scale - closer)));
        pinch.OnPinchEnded += OnPinchEnded;
        VNGC.Features.BackPress()?.AddListener(this);
    }

    protected override void Destroyed() => VNGC.Features.BackPress()?.RemoveListener(this);

    void OnPinchEnded()
    {
        // With a minScale of .5 the border is .325: .3 closes, .4 springs back to .5.
        if (Scale <= .65f * minScale)
            Close();
        else if (Scale < minScale)
            Zoom(minScale);
    }

    void Zoom(float scale)
    {
        Tween.Stop(image);
        Tween.To(image, () => Scale, SetScale, scale, StepTime).Ease(Ease.OutQuad).On(Loop.Real);
    }

    void SetScale(float scale)
    {
        image.Scale = new(scale);
        // Places the picture anew, as a smaller scale leaves less room to move.
        Pan(image.Place);
    }

    void Pan(Vector2 place)
    {
        // At scale 1, with a minScale of .5, a width of 2000 may move 500 either way. At the
        // fitted size or below the limit is 0, which centres it.
        var limit = image.Size * Math.Max(0, Scale - minScale) / 2;
        image.Place = Vector2.Clamp(place, -limit, limit);
    }

    void Close()
    {
        // Timer, swipe, pinch and back press may each call this while it is still fading out.
        if (isClosing)
            return;
        isClosing = true;
        VNGC.Features.BackPress()?.RemoveListener(this);
        Node.Need<Fade>().Touches = false;
        Node.Need<Fade>().FadeTo(0, StepTime).OnEnd(Node.Destroy);
    }
}
