using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Shows artists how figures look: a row for each, a column for each pose.</summary>
public static class Sheet
{
    /// <summary>Draws a sheet. A pose is an animation with a time, like "attack_1@.3".</summary>
    /// <param name="looks">The names of looks, with a skin if need be: "guard" or "castle:2".</param>
    /// <param name="size">Pixels to a cell; a negative size shows figures that look to the left.</param>
    public static SKImage Draw(IReadOnlyList<string> looks, IReadOnlyList<string> poses, int size = 260)
    {
        var width = Math.Abs(size);
        var shown = looks
            .Select(look => look.Split(':'))
            .Select(l => (Look: Find(l[0]), Skin: l.ElementAtOrDefault(1)));
        var figures = shown.ToList();
        var scale = width / figures.Max(f => Math.Max(240, Math.Max(f.Look.Frame.Width, f.Look.Frame.Height))) * .92f;
        using var surface = SKSurface.Create(new SKImageInfo(width * poses.Count, width * looks.Count));
        surface.Canvas.Clear(new SKColor(0xFF8DBB62));
        var pen = new Pen();
        pen.Begin(surface.Canvas, waits: true);
        Matrix3x2.Invert(Screen.ToWindow, out var toScreen);
        var view = new SkeletonView();
        view.Skeleton.Flip = Math.Sign(size);
        for (var row = 0; row < looks.Count; row++)
        for (var column = 0; column < poses.Count; column++)
        {
            var (animation, time) = poses[column].Split('@') is [var a, var t] ? (a, t) : (poses[column], "0");
            view.Skeleton.Set(figures[row].Look, figures[row].Skin);
            view.Skeleton.Clear();
            view.Skeleton.Play(animation, loop: false);
            view.Skeleton.Update(float.Parse(time, CultureInfo.InvariantCulture));
            pen.To =
                Matrix3x2.CreateScale(scale, -scale)
                * Matrix3x2.CreateTranslation((column + .5f) * width, (row + .92f) * width)
                * toScreen;
            view.Draw(pen);
        }
        pen.End();
        return surface.Snapshot();
    }

    static Look Find(string name) =>
        Assets.Load<Look>(Look.Folder + name) ?? throw new ArgumentException($"There is no look \"{name}\".");
}
