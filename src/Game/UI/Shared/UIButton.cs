using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shared;

/// <summary>
/// The game's button. Its streams ask only for its own switch, not for what lies above it. The tap sounds with the
/// press, so also where the pointer is pulled off again.
/// </summary>
public class UIButton : Button
{
    readonly bool playTapSound = true;
    readonly Subject onDown = new();
    readonly Subject onUp = new();
    readonly Subject onClick = new();

    /// <summary>Where the player clicked last, in virtual pixels: what a click gives flies from there.</summary>
    public static Vector2 ClickPositionLast
    {
        get => Context.Current.Part<LastClick>().Position;
        set => Context.Current.Part<LastClick>().Position = value;
    }

    public Observable<Unit> OnDown => onDown;
    public Observable<Unit> OnUp => onUp;
    public Observable<Unit> OnClick => onClick;

    public override void Down(PointerEvent e)
    {
        base.Down(e);
        OnDownCallback();
    }

    public override void Up(PointerEvent e)
    {
        base.Up(e);
        OnUpCallback();
    }

    public override void Click(PointerEvent e)
    {
        ClickPositionLast = e.Place;
        base.Click(e);
        OnClickCallback();
    }

    public void OnDownCallback()
    {
        if (!Interactable)
            return;
        if (playTapSound)
            Feedback.Play(SfxKeys.tap);
        onDown.OnNext();
    }

    public void OnUpCallback()
    {
        if (Interactable)
            onUp.OnNext();
    }

    /// <summary>Acts as if the player had clicked it.</summary>
    public void OnClickCallback()
    {
        if (Interactable)
            onClick.OnNext();
    }

    sealed class LastClick
    {
        public Vector2 Position;
    }
}
