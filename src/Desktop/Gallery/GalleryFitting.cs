/*
 * Shows how parts of the interface react to the room they have: a box of changing width, a picture
 * zoomed by pinching, a phone with or without a notch, and the scale factors of the canvas.
 * Started attaches the handlers, Zoom and ShowPhone answer them, and LateUpdate writes the current
 * factors.
 */
using Vendral.GameCore.UI.Scaling;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Gallery;

/// <summary>Things that follow the room that they get.</summary>
public sealed class GalleryFitting : Component
{
    static readonly Edges notched = new(44, 8, 0, 24);

    readonly Slider width = null!;
    readonly Node narrow = null!;
    readonly PinchZoomUI pinch = null!;
    readonly Label zoom = null!;
    readonly Node phone = null!;
    readonly Node screen = null!;
    readonly Toggle notch = null!;
    readonly Label scales = null!;
    readonly WorldCamera camera = null!;

    protected override void Started()
    {
        Node.Need<GameCache>().Initialize().Forget();
        width.Changed += value => narrow.Need<Sizing>().Preferred = new(value, -1);
        pinch.OnScaleDiffChanged += Zoom;
        notch.Changed += ShowPhone;
        // Switched on only after the handler is attached, so that a change raised by this reaches
        // ShowPhone.
        notch.Checked = true;
    }

    protected override void LateUpdate()
    {
        var scaler = UICache.TakeSelector(UICache.Core);
        scales.Text =
            $"Canvas factor {scaler?.CurrentScale}, pictures {scaler?.GraphicScale}, "
            + $"{Screen.Sharpness:0.##} window pixels to a virtual one. "
            + $"A camera with a scaler sees {camera.Seen.Width:0.#} x {camera.Seen.Height:0.#} units";
    }

    void Zoom(float smaller)
    {
        var picture = pinch.Node.Children[0];
        // A positive difference makes the picture smaller: from 1, a difference of 0.25 leads to
        // 75 %. The result stays between 40 % and 300 %.
        picture.Scale = new(Math.Clamp(picture.Scale.X - smaller, .4f, 3));
        zoom.Text = $"{picture.Scale.X * 100:0} %";
    }

    void ShowPhone(bool hasNotch)
    {
        foreach (var old in phone.Children.ToArray())
            old.Destroy();
        // The insets are shared, so they hold the notch only while the elements of this copy
        // update, and are then set back to the default for whoever reads them next.
        SafeAreaDataContainer.ScreenInsets = hasNotch ? notched : default;
        foreach (var element in screen.Copy(phone).Below<SafeAreaElement>())
            element.UpdateSafeArea();
        SafeAreaDataContainer.ScreenInsets = default;
    }
}
