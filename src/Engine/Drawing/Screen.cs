using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// The virtual screen that everything is placed on: a landscape phone, 780 pixels high and as wide as the window's
/// shape makes it, from 4:3 to 21:9. Its origin is the lower left corner.
/// </summary>
public static class Screen
{
    public const float Height = 780;
    public const float Narrowest = 4 / 3f;
    public const float Widest = 21 / 9f;

    static ScreenState State => Context.Current.Part<ScreenState>();

    public static Vector2 Size => State.Size;

    /// <summary>Pixels of the window to a virtual one.</summary>
    public static float Sharpness => State.Sharpness;

    /// <summary>The same in steps, or each move of the window's border would have everything baked anew.</summary>
    internal static float Grade => State.Grade;

    /// <summary>From the world's units to virtual pixels; the world's camera sets it.</summary>
    public static Matrix3x2 World
    {
        get => State.World;
        set => State.World = value;
    }

    public static event Action Resized
    {
        add => State.Resized += value;
        remove => State.Resized -= value;
    }

    /// <summary>The screen became wider or narrower: what was placed or measured once fits it no more.</summary>
    public static event Action Reshaped
    {
        add => State.Reshaped += value;
        remove => State.Reshaped -= value;
    }

    /// <summary>What was baked for the window's pixels fits them no more.</summary>
    internal static event Action Sharpened
    {
        add => State.Sharpened += value;
        remove => State.Sharpened -= value;
    }

    /// <summary>From virtual pixels to those of the window, whose y axis points down.</summary>
    internal static Matrix3x2 ToWindow => State.ToWindow;

    /// <summary>A point of the virtual screen in the window's own pixels.</summary>
    internal static Vector2 InWindow(Vector2 point) => Vector2.Transform(point, State.ToWindow);

    /// <summary>A point of the window, in its own pixels, on the virtual screen.</summary>
    internal static Vector2 FromWindow(Vector2 point) =>
        Matrix3x2.Invert(State.ToWindow, out var back) ? Vector2.Transform(point, back) : default;

    /// <summary>Fits the virtual screen into a window of this many pixels; what is too long for it stays empty.</summary>
    internal static void Fit(int width, int height) => State.Fit(new(Math.Max(1, width), Math.Max(1, height)));
}

sealed class ScreenState
{
    const float GradeStep = 1.25f;

    /// <summary>Virtual pixels. Full screens of 1366 x 768 and 1920 x 1080 have one shape.</summary>
    const float SameWidth = 3;

    Vector2 window;
    float width;

    public ScreenState() => Fit(Context.Current.Setup.Screen);

    public Vector2 Size;
    public float Sharpness;
    public float Grade;
    public Matrix3x2 ToWindow;
    public Matrix3x2 World = Matrix3x2.Identity;
    public Action? Resized;
    public Action? Reshaped;
    public Action? Sharpened;

    public void Fit(Vector2 pixels)
    {
        if (window == pixels)
            return;
        window = pixels;
        var shape = Math.Clamp(pixels.X / pixels.Y, Screen.Narrowest, Screen.Widest);
        var before = Sharpness;
        Size = new(Screen.Height * shape, Screen.Height);
        Sharpness = Math.Min(pixels.X / Size.X, pixels.Y / Size.Y);
        var corner = (pixels - Size * Sharpness) / 2;
        ToWindow = new(Sharpness, 0, 0, -Sharpness, corner.X, pixels.Y - corner.Y);
        Grade = MathF.Pow(GradeStep, MathF.Ceiling(MathF.Log(Sharpness, GradeStep) - .01f));
        if (Sharpness != before)
            Sharpened?.Invoke();
        Resized?.Invoke();
        if (Math.Abs(Size.X - width) < SameWidth)
            return;
        width = Size.X;
        Reshaped?.Invoke();
    }
}
