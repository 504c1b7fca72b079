using Vendral.GameCore.UI.Scaling;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>How it goes with what a control began.</summary>
public enum ActionState
{
    Normal,
    Loading,
    Success,
    Error,
    Disabled,
}

static class ActionStates
{
    /// <summary>A flag that is set clears the others; clearing one that is not set changes nothing.</summary>
    public static ActionState With(this ActionState state, ActionState flag, bool isSet) =>
        isSet ? flag
        : state == flag ? ActionState.Normal
        : state;

    public static T Choose<T>(this ActionState state, params ReadOnlySpan<T> inOrder) => inOrder[(int)state];
}

// The looks of one thing in each state, as records of a template.

public sealed class GraphicsColorState
{
    public Graphic Graphic { get; init; } = null!;
    public Colour GraphicsNormalColor { get; init; } = Colour.White;
    public Colour GraphicsLoadingColor { get; init; } = new(1, 235 / 255f, 4 / 255f);
    public Colour GraphicsSuccessColor { get; init; } = new(0, 1, 0);
    public Colour GraphicsErrorColor { get; init; } = new(1, 0, 0);
    public Colour GraphicsDisabledColor { get; init; } = new(.5f, .5f, .5f);

    public void Show(ActionState state) =>
        Graphic.Colour = state.Choose(
            GraphicsNormalColor,
            GraphicsLoadingColor,
            GraphicsSuccessColor,
            GraphicsErrorColor,
            GraphicsDisabledColor
        );
}

/// <summary>Names in the framework's atlas; an empty one is the picture that the image had at first.</summary>
public sealed class GraphicsState
{
    bool isBegun;
    Sprite? defaultSprite;

    public Image Image { get; init; } = null!;
    public string NormalSpriteName { get; init; } = "";
    public string LoadingSpriteName { get; init; } = "";
    public string SuccessSpriteName { get; init; } = "";
    public string ErrorSpriteName { get; init; } = "";
    public string DisabledSpriteName { get; init; } = "";

    public void Show(ActionState state)
    {
        if (!isBegun)
            (isBegun, defaultSprite) = (true, Image.Sprite);
        var name = state.Choose(
            NormalSpriteName,
            LoadingSpriteName,
            SuccessSpriteName,
            ErrorSpriteName,
            DisabledSpriteName
        );
        Image.Sprite = name.Length == 0 ? defaultSprite : UICache.TakeAtlas(UICache.Core)?.Get(name);
    }
}

/// <summary>A panel is not tinted but changes its style; without one for a state it has its first.</summary>
public sealed class BackgroundState
{
    Style? normal;

    public Panel Panel { get; init; } = null!;
    public Style? Loading { get; init; }
    public Style? Success { get; init; }
    public Style? Error { get; init; }
    public Style? Disabled { get; init; }

    public void Show(ActionState state)
    {
        normal ??= Panel.Style;
        Panel.Style = state.Choose(normal, Loading, Success, Error, Disabled) ?? normal;
    }
}
