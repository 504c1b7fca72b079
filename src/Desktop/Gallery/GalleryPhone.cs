/*
 * Tries out clan widgets with sliders in place of real input: one plays the keyboard, one sets the
 * number of requests, and one folds the plate. The keyboard's height passes through the shared
 * ratio of KeyboardUtility and then through ShowKeyboard, which lifts the content and places what
 * depends on it.
 */
using Vendral.Clans.Kit;
using Vendral.Clans.Landing;

namespace Vendral.Desktop.Gallery;

/// <summary>What the clans have for a narrow screen with a keyboard on it, and their ornaments.</summary>
public sealed class GalleryPhone : Component
{
    const float LiftTime = .2f;

    readonly Slider keyboardSlider = null!;
    readonly Node keyboard = null!;
    readonly Node lifted = null!;
    readonly HeaderController header = null!;
    readonly FloatingCloseKeyboardButton floating = null!;
    readonly Button[] keyboardButtons = [];
    readonly TabBarShadowController tabBar = null!;
    readonly Node shadow = null!;
    readonly Slider requestsSlider = null!;
    readonly ClanRequestController requests = null!;
    readonly Slider foldSlider = null!;
    readonly ClanPlateDataFoldController fold = null!;
    readonly Button unfoldButton = null!;

    protected override void Started()
    {
        var ratio = KeyboardUtility.Current.HeightRatio;
        tabBar.ShadowObject = shadow;
        // The value is stored in the shared ratio first and then shown.
        keyboardSlider.Changed += value => ShowKeyboard(ratio.Value = value);
        // Closing sets the slider and not the keyboard, so that the two stay in step.
        foreach (var button in keyboardButtons)
            button.Clicked += () => keyboardSlider.Value = 0;
        requestsSlider.Changed += count => requests.SetRequests((int)count, canShow: true);
        foldSlider.Changed += fold.MoveToOrigin;
        unfoldButton.Clicked += () =>
        {
            // Set quietly, since ResetToStart brings the plate back and MoveToOrigin should not
            // answer as well.
            foldSlider.SetQuietly(0);
            fold.ResetToStart();
        };
    }

    /// <summary>
    /// The ratio outlives this page, and without the reset others would still find a raised
    /// keyboard.
    /// </summary>
    protected override void Destroyed() => KeyboardUtility.Current.HeightRatio.Value = 0;

    void ShowKeyboard(float ratio)
    {
        // The ratio is a share of the lifted node's height: 0.4 of 800 makes a keyboard 320 high.
        keyboard.SetSize(1, lifted.Size.Y * ratio);
        var offset = KeyboardUtility.Lift(lifted, ratio, tabBar.Node.Size.Y, LiftTime);
        header.UpdateActualButton(offset);
        floating.UpdatePosition(offset);
        // The tab bar gives way as soon as the content is lifted at all.
        tabBar.Node.Active = offset <= 0;
    }
}
