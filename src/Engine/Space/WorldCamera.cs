using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// Which part of the world the screen shows: at least as wide and as high as it is told, however the window is shaped,
/// with the followed object at a fixed place of the picture. It glides to whatever else it is told to show.
/// </summary>
public sealed class WorldCamera : Component
{
    const float Glide = .6f;
    const float ShakeTime = .35f;

    readonly record struct View(Vector2 Centre, float HalfWidth);

    View from;
    double since = double.NegativeInfinity;
    long shown = -1;
    (double Since, float Reach) shake;

    public Node? Follow
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the followed object is seen, as a share of the screen from its upper left corner.</summary>
    public Vector2 Framing
    {
        get;
        set => Change(ref field, value);
    } = new(.5f);

    /// <summary>Half the width that is seen, in the world's units.</summary>
    public float HalfWidth
    {
        get;
        set => Change(ref field, value);
    } = 10;

    /// <summary>Half the height that is seen at least: a window that is too flat for it shows more to the sides.</summary>
    public float HalfHeight
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>What is seen, in the world's units.</summary>
    public Rect Seen
    {
        get
        {
            var view = Now;
            return Rect.Around(view.Centre, new Vector2(1, Shape) * (2 * view.HalfWidth));
        }
    }

    static float Shape => Screen.Size.Y / Screen.Size.X;

    float Trembling => shake.Reach * Math.Max(0, 1 - (float)(Loop.Real.Now - shake.Since) / ShakeTime);

    View Now
    {
        get
        {
            var half = Math.Max(HalfWidth, HalfHeight / Shape);
            var off = new Vector2(Framing.X - .5f, .5f - Framing.Y) * new Vector2(1, Shape) * (2 * half);
            var to = new View((Follow?.World ?? default) - off, half);
            var time = (float)(Loop.Real.Now - since) / Glide;
            if (time >= 1)
                return to;
            var share = Ease.InOutSine.At(time);
            return new(
                Vector2.Lerp(from.Centre, to.Centre, share),
                from.HalfWidth + (to.HalfWidth - from.HalfWidth) * share
            );
        }
    }

    Matrix3x2 Matrix
    {
        get
        {
            var seen = Seen;
            return Matrix3x2.CreateTranslation(-seen.Low) * Matrix3x2.CreateScale(Screen.Size.X / seen.Width);
        }
    }

    /// <summary>A point of the world in virtual pixels.</summary>
    public Vector2 ToScreen(Vector2 point) => Vector2.Transform(point, Matrix);

    public Rect ToScreen(Rect area) => Rect.Between(ToScreen(area.Low), ToScreen(area.High));

    public Vector2 ToWorld(Vector2 pixel) =>
        Matrix3x2.Invert(Matrix, out var back) ? Vector2.Transform(pixel, back) : default;

    public bool Sees(Rect rect) => Seen.Overlaps(rect);

    /// <summary>Lets the picture tremble up and down by so many units. Places on the screen stay where they are.</summary>
    public void Shake(float reach) => shake = (Loop.Real.Now, Math.Max(reach, Trembling));

    protected override void LateUpdate()
    {
        var up = Trembling * MathF.Cos((float)(Loop.Real.Now - shake.Since) * 70);
        Screen.World = Matrix3x2.CreateTranslation(0, up) * Matrix;
    }

    /// <summary>The camera glides to a new value, but begins with what it is told before its first picture.</summary>
    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        var now = Now;
        if (Follow == null || shown == Loop.Count)
            shown = Loop.Count;
        else
            (from, since) = (now, Loop.Real.Now);
        field = value;
    }
}
