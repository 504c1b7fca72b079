namespace Vendral.GameCore.UI.Scaling;

public enum ScaleMode
{
    ConstantPixelSize,
    ScaleWithScreenSize,
    ConstantPhysicalSize,
}

public enum ScreenMatchMode
{
    MatchWidthOrHeight,

    /// <summary>All of the reference is seen, and perhaps more.</summary>
    Expand,

    /// <summary>Nothing beyond the reference is seen.</summary>
    Shrink,
}

public enum PhysicalUnit
{
    Centimeters,
    Millimeters,
    Inches,
    Points,
    Picas,
}

/// <summary>Lets the camera on its object show the world as a canvas would: so many virtual pixels to a unit.</summary>
public sealed class OrthographicScaler : Component
{
    public ScaleMode UiScaleMode { get; set; }
    public float ScaleFactor { get; set; } = 1;
    public float ReferencePixelsPerUnit { get; set; } = 100;
    public Vector2 ReferenceResolution { get; set; } = new(800, 600);
    public ScreenMatchMode ScreenMatchMode { get; set; }

    /// <summary>0 follows the width, 1 the height.</summary>
    public float MatchWidthOrHeight { get; set; }

    public PhysicalUnit PhysicalUnit { get; set; } = PhysicalUnit.Points;

    /// <summary>A virtual screen has no density of its own.</summary>
    public float FallbackScreenDPI { get; set; } = 96;

    public float DefaultSpriteDPI { get; set; } = 96;

    /// <summary>When it is created, its object goes to the middle of <see cref="ScreenSize"/>.</summary>
    public bool CenterizePosition { get; set; } = true;

    /// <summary>Virtual pixels to a unit of a picture.</summary>
    public float ScreenScale =>
        Size
        * ReferencePixelsPerUnit
        * (UiScaleMode == ScaleMode.ConstantPhysicalSize ? UnitsPerInch / DefaultSpriteDPI : 1);

    /// <summary>In units of a picture.</summary>
    public Vector2 ScreenSize => Screen.Size / ScreenScale;

    /// <summary>Virtual pixels to a unit of the world.</summary>
    public float Size =>
        UiScaleMode switch
        {
            ScaleMode.ScaleWithScreenSize => Matched(Screen.Size / ReferenceResolution),
            ScaleMode.ConstantPhysicalSize => FallbackScreenDPI / UnitsPerInch,
            _ => ScaleFactor,
        };

    float UnitsPerInch =>
        PhysicalUnit switch
        {
            PhysicalUnit.Centimeters => 2.54f,
            PhysicalUnit.Millimeters => 25.4f,
            PhysicalUnit.Points => 72,
            PhysicalUnit.Picas => 6,
            _ => 1,
        };

    protected override void Created()
    {
        if (CenterizePosition)
            Node.Place = ScreenSize / 2;
    }

    protected override void Enabled() => SetOrthographicSize(Size);

    protected override void Update() => SetOrthographicSize(Size);

    protected override void Disabled() => SetOrthographicSize(1);

    void SetOrthographicSize(float size) => Node.Get<WorldCamera>()?.HalfWidth = Screen.Size.X / (2 * size);

    float Matched(Vector2 ratios) =>
        ScreenMatchMode switch
        {
            ScreenMatchMode.Expand => Math.Min(ratios.X, ratios.Y),
            ScreenMatchMode.Shrink => Math.Max(ratios.X, ratios.Y),
            // by logarithms, so that twice as wide and half as high cancel out in the middle
            _ => ratios.X * MathF.Pow(ratios.Y / ratios.X, Math.Clamp(MatchWidthOrHeight, 0, 1)),
        };
}

/// <summary>Decides for all, by the shape of the screen, whether to follow width or height.</summary>
public sealed class ScalePreferences : Component
{
    /// <summary>Height to width; a screen that is no higher than this is flat.</summary>
    public float SwitchRatio { get; init; } = .56f;

    /// <summary>The shape of <see cref="Pref"/> takes the place of that ratio.</summary>
    public bool SimpleCompare { get; init; }
    public Vector2 Pref { get; init; } = Vector2.One;
    public float LessMatchValue { get; init; }

    /// <summary>For a flat screen.</summary>
    public float GreaterMatchValue { get; init; } = 1;

    public float MatchWidthOrHeight =>
        Screen.Size.Y / Screen.Size.X > (SimpleCompare ? Pref.Y / Pref.X : SwitchRatio)
            ? LessMatchValue
            : GreaterMatchValue;
}

/// <summary>Lets the scaler on its object follow what <see cref="ScalePreferences"/> have decided.</summary>
public sealed class ScaleSetup : Component
{
    /// <summary>A window may change its shape at any time.</summary>
    protected override void Update()
    {
        if (Node.Find<ScalePreferences>() is { } preferences)
            Node.Need<OrthographicScaler>().MatchWidthOrHeight = preferences.MatchWidthOrHeight;
    }
}
