using System.Numerics;

namespace Vendral.Game.Scenery;

/// <summary>The layers of a stage, back to front.</summary>
public enum Sheets
{
    All,
    Sky,
    Clouds,
    Far,
    Near,
    Weather,
}

/// <summary>
/// A stage behind the figures, large enough for any window, centred on its object, with the lower edge of the usual
/// screen at its lower edge. Its clouds sway on their strings.
/// </summary>
public sealed class SceneryView : Graphic
{
    Backdrop? backdrop;

    public SceneryView() => Touchable = false;

    /// <summary>
    /// The stage's palette by its id, and the wave of the act, from 0, which brings its hour. It is painted when it is first
    /// seen or prepared.
    /// </summary>
    public (string Location, int Wave) Scene
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Release();
        }
    } = ("", 0);

    /// <summary>For templates.</summary>
    public string Location
    {
        set => Scene = Scene with { Location = value };
    }

    /// <summary>That falls on what is far away, and colours it.</summary>
    public Colour Light => Backdrop.Hour.Light.FirstOrDefault(Colour.White);

    /// <summary>Is the stage of a battle, with its three lanes. Set it before it is seen.</summary>
    public bool Lanes { get; set; } = true;

    public Sheets Sheets { get; set; }

    Backdrop Backdrop => backdrop ??= new(Scene.Location, Scene.Wave, Lanes);

    /// <summary>Paints it for where one of its units is so many virtual pixels, and ends when that is done.</summary>
    public Task Prepare(float scale = Canvas.Scale) => Backdrop.Prepare(scale);

    /// <summary>Gives its pictures back until it is seen again.</summary>
    public void Release()
    {
        backdrop?.Dispose();
        backdrop = null;
    }

    public override void Draw(Pen pen)
    {
        if (Scene.Location == "")
            return;
        if (Shows(Sheets.Sky))
            Paint(pen, Backdrop.Sky);
        if (Shows(Sheets.Clouds))
            foreach (var (x, y, size) in Landscape.Clouds)
                Cloud(pen, x, y, size);
        if (Shows(Sheets.Far))
            Paint(pen, Backdrop.Far);
        if (Shows(Sheets.Near))
            Paint(pen, Backdrop.Near);
        if (Shows(Sheets.Weather) && Backdrop.Hour.Weather is { } weather)
            for (var i = 0; i < weather.Count; i++)
                Fall(pen, weather, i);
    }

    protected override void Destroyed() => Release();

    bool Shows(Sheets sheet) => Sheets == Sheets.All || Sheets == sheet;

    void Paint(Pen pen, Backdrop.Strip strip) =>
        pen.Quad(
            strip.Sprite,
            Matrix3x2.CreateScale(strip.Sprite.Size) * Matrix3x2.CreateTranslation(Place(0, strip.Bottom)),
            Colour
        );

    void Cloud(Pen pen, float x, float y, float size)
    {
        // hung high above, so that it hardly turns
        var sway = .022f * MathF.Sin((float)Loop.Real.Now * .5f + x);
        pen.Quad(
            Backdrop.Cloud,
            Matrix3x2.CreateScale(Backdrop.Cloud.Size * size)
                * Matrix3x2.CreateTranslation(Backdrop.CloudFoot * -size)
                * Matrix3x2.CreateRotation(sway, new(0, 160))
                * Matrix3x2.CreateTranslation(Place(x, y)),
            Colour
        );
    }

    /// <summary>One piece, from above the stage to its place on the meadow, where it fades, and again.</summary>
    void Fall(Pen pen, Weather weather, int piece)
    {
        // spread without clusters and the same each time
        var (across, deep) = (piece * .618034f % 1, piece * .754878f % 1);
        var ground = float.Lerp(Landscape.NearTop, Landscape.Height, deep);
        var size = float.Lerp(.6f, 1, deep);
        var way = ground + Landscape.Margin;
        var fallen = (float)((Loop.Real.Now * weather.Speed * size + piece * 97) % way);
        var swing = MathF.Sin(fallen * .05f + piece);
        var width = weather.Size * size;
        pen.Quad(
            weather.Sprite,
            Matrix3x2.CreateTranslation(-.5f, -.5f)
                * Matrix3x2.CreateScale(width, width * weather.Sprite.Size.Y / weather.Sprite.Size.X)
                * Matrix3x2.CreateRotation(float.DegreesToRadians(swing * weather.Turn))
                * Matrix3x2.CreateTranslation(
                    Place(across * Landscape.Width + swing * weather.Sway, fallen - Landscape.Margin)
                ),
            weather.Colours[piece % weather.Colours.Length].Fade(Math.Min(1, (way - fallen) / 12)) * Colour
        );
    }

    /// <summary>From a place of the landscape to the object's own units.</summary>
    Vector2 Place(float x, float y) => new(x - Landscape.Width / 2, Node.Rect.Bottom + Landscape.Height - y);
}
