using System.Reflection;

namespace Vendral.Engine;

/// <summary>How the way passed follows the time passed, both as shares.</summary>
public sealed class Ease(Func<float, float> at)
{
    public static readonly Ease Linear = new(x => x);
    public static readonly Ease InQuad = new(x => x * x);
    public static readonly Ease OutQuad = Mirror(InQuad);
    public static readonly Ease InOutQuad = Both(InQuad);
    public static readonly Ease InQuint = new(x => x * x * x * x * x);
    public static readonly Ease OutQuint = Mirror(InQuint);
    public static readonly Ease InOutQuint = Both(InQuint);
    public static readonly Ease InSine = new(x => 1 - MathF.Cos(x * MathF.PI / 2));
    public static readonly Ease OutSine = Mirror(InSine);
    public static readonly Ease InOutSine = Both(InSine);
    public static readonly Ease OutQuart = Mirror(new(x => x * x * x * x));
    public static readonly Ease InExpo = new(x => x <= 0 ? 0 : MathF.Pow(2, 10 * (x - 1)));

    /// <summary>Shoots a tenth of the way beyond the end and comes back.</summary>
    public static readonly Ease OutBack = Mirror(new(x => x * x * (2.70158f * x - 1.70158f)));

    /// <summary>Falls to the end and hops there twice.</summary>
    public static readonly Ease OutBounce = new(x =>
        1 - MathF.Abs(MathF.Cos(x * x * 2.5f * MathF.PI)) * (1 - x) * (1 - x * x)
    );

    /// <summary>The way passed; 0 and 1 are met exactly.</summary>
    public float At(float time) => time is 0 or 1 ? time : at(time);

    /// <summary>Reads a name like "OutQuad", or the points of a curve.</summary>
    public static Ease Parse(string text) =>
        typeof(Ease).GetField(text.Trim(), BindingFlags.Public | BindingFlags.Static) is { } named
            ? (Ease)named.GetValue(null)!
            : new(Curve.Parse(text).At);

    static Ease Mirror(Ease ease) => new(x => 1 - ease.At(1 - x));

    static Ease Both(Ease ease) => new(x => x < .5f ? ease.At(2 * x) / 2 : 1 - ease.At(2 - 2 * x) / 2);
}
