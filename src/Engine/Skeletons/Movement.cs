namespace Vendral.Engine;

/// <summary>How far a bone is from its place in the drawing: degrees against the clock, an offset and a size.</summary>
readonly record struct Pose(float Angle, float X, float Y, float Width, float Height)
{
    public static readonly Pose None = new(0, 0, 0, 1, 1);

    public static Pose operator +(Pose a, Pose b) =>
        new(a.Angle + b.Angle, a.X + b.X, a.Y + b.Y, a.Width + b.Width, a.Height + b.Height);

    public static Pose operator -(Pose a, Pose b) => a + b * -1;

    public static Pose operator *(Pose a, float f) => new(a.Angle * f, a.X * f, a.Y * f, a.Width * f, a.Height * f);

    /// <summary>Joins each pair of numbers on its own.</summary>
    public static Pose Join(Pose a, Pose b, Func<float, float, float> join) =>
        new(join(a.Angle, b.Angle), join(a.X, b.X), join(a.Y, b.Y), join(a.Width, b.Width), join(a.Height, b.Height));
}

/// <summary>
/// The poses of one bone over time. It flows through keys that lie on its way and slows down only where it turns, so
/// it neither stutters nor swings beyond a key.
/// </summary>
sealed class Gesture
{
    readonly (float At, Pose Pose, Pose Speed)[] keys;

    /// <param name="round">The outer keys repeat the last but one and the second: a round goes from there to there.</param>
    public Gesture(IReadOnlyList<(float At, Pose Pose)> poses, bool round)
    {
        keys = [.. poses.Select(p => (p.At, p.Pose, default(Pose)))];
        for (var i = 1; i < keys.Length - 1; i++)
            keys[i].Speed = Pose.Join(Speed(i), Speed(i + 1), Through);
        if (round)
            (keys[0].Speed, keys[^1].Speed) = (keys[^2].Speed, keys[1].Speed);

        // on the way to a key
        Pose Speed(int i) => (poses[i].Pose - poses[i - 1].Pose) * (1 / (poses[i].At - poses[i - 1].At));
    }

    public Pose At(float time)
    {
        if (time <= keys[0].At)
            return keys[0].Pose;
        var i = 1;
        while (i < keys.Length && keys[i].At < time)
            i++;
        if (i == keys.Length)
            return keys[^1].Pose;
        var (a, b) = (keys[i - 1], keys[i]);
        var span = b.At - a.At;
        var t = (time - a.At) / span;
        var (t2, t3) = (t * t, t * t * t);
        return a.Pose * (2 * t3 - 3 * t2 + 1)
            + a.Speed * ((t3 - 2 * t2 + t) * span)
            + b.Pose * (3 * t2 - 2 * t3)
            + b.Speed * ((t3 - t2) * span);
    }

    /// <summary>The speed at a key between two stretches: none where it turns, else nearer to the slower one.</summary>
    static float Through(float before, float after) => before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

/// <summary>A named piece of motion of a rig, with the moments at which something happens in it.</summary>
public sealed record Movement(float Length, IReadOnlyList<(float At, string Name)> Events)
{
    /// <summary>By the bone that makes it.</summary>
    internal Gesture?[] Gestures { get; init; } = [];
}
