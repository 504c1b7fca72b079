using System.Numerics;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// Throws small pictures: sparks, smoke, confetti. It follows the battle's time and moves them only while it is drawn;
/// how long it plays does not depend on that. Pairs of numbers are the least and the most, drawn for each particle.
/// </summary>
public sealed class Emitter : Graphic
{
    const double Step = 1 / 60.0;

    public Sprite? Sprite;
    public Blend Blend;

    /// <summary>Begins whenever its object is switched on.</summary>
    public bool Auto = true;

    /// <summary>Seconds in which particles come.</summary>
    public float Length = 1;

    /// <summary>Begins again after its length, until it is stopped.</summary>
    public bool Loops;

    /// <summary>Particles a second.</summary>
    public float Rate;

    /// <summary>Particles that come at once, at the start.</summary>
    public int Count;

    /// <summary>Multiplies <see cref="Count"/>.</summary>
    public float Burst = 1;

    /// <summary>The size of the field in which they appear.</summary>
    public Vector2 Area;

    /// <summary>Seconds that a particle lasts.</summary>
    public Vector2 Lasts = new(.5f, 1);

    /// <summary>Units a second.</summary>
    public Vector2 Pace;

    /// <summary>The middle of where they fly, in degrees: 90 is up.</summary>
    public float Direction = 90;

    /// <summary>The whole angle that they spread over.</summary>
    public float Spread = 360;

    /// <summary>What pulls them, in units a second, each second.</summary>
    public Vector2 Pull;

    /// <summary>The share of its pace that one loses in a second.</summary>
    public float Drag;

    /// <summary>The height of a particle's picture.</summary>
    public Vector2 Tall = new(1);

    /// <summary>The picture's angle at the start, and how many degrees a second it turns.</summary>
    public Vector2 Tilt;
    public Vector2 Spin;

    /// <summary>Points its picture's right side to where it flies.</summary>
    public bool Aimed;

    /// <summary>Particles stay behind when the object moves.</summary>
    public bool Free;

    /// <summary>What becomes of the size over a life.</summary>
    public Curve Growth = new(Vector2.One);

    /// <summary>What becomes of the colour over a life.</summary>
    public Gradient Colours = new();

    /// <summary>Fades all of it.</summary>
    public float Alpha = 1;

    struct Particle
    {
        public Vector2 Place;
        public Vector2 Velocity;
        public float Age;
        public float Life;
        public float Tall;
        public float Angle;
        public float Spin;
    }

    readonly List<Particle> particles = [];
    double passed = double.PositiveInfinity;
    double read;
    double shown;
    double end;
    float owed;

    /// <summary>Until the last particle is gone.</summary>
    public bool Playing => Now < end + Lasts.Y;

    /// <summary>How fast its time passes.</summary>
    public float Speed
    {
        get;
        set
        {
            passed = Now;
            read = Loop.Scaled.Now;
            field = Math.Max(0, value);
        }
    } = 1;

    /// <summary>Particles in the air, as last drawn.</summary>
    internal int Flying => particles.Count;

    double Now => passed + (Loop.Scaled.Now - read) * Speed;

    /// <summary>Starts it and all emitters below.</summary>
    public void Play()
    {
        foreach (var emitter in Node.Below<Emitter>())
            emitter.Begin();
    }

    /// <summary>No more particles come, from it or below; cleared ones vanish at once.</summary>
    public void Stop(bool clear = false)
    {
        foreach (var emitter in Node.Below<Emitter>(true))
        {
            emitter.end = Math.Min(emitter.end, emitter.Now);
            if (!clear)
                continue;
            emitter.particles.Clear();
            emitter.passed = double.PositiveInfinity;
        }
    }

    public override void Draw(Pen pen)
    {
        Simulate();
        if (Sprite == null || Alpha <= 0)
            return;
        var shape = new Vector2(Sprite.Size.X / Sprite.Size.Y, 1);
        if (Free && Matrix3x2.Invert(Node.ToWorld, out var back))
            pen.To = back * pen.To;
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
        {
            var share = particle.Age / particle.Life;
            var size = shape * (particle.Tall * Growth.At(share));
            var angle = Aimed ? MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) : particle.Angle;
            var (sin, cos) = MathF.SinCos(angle);
            var right = new Vector2(cos, sin) * size.X;
            var up = new Vector2(-sin, cos) * size.Y;
            var corner = particle.Place - (right + up) / 2;
            pen.Quad(
                Sprite,
                new Matrix3x2(right.X, right.Y, up.X, up.Y, corner.X, corner.Y),
                (Colour * Colours.At(share)).Fade(Alpha),
                Blend
            );
        }
    }

    /// <summary>Brings the particles to the present, from no further back than any of them lives.</summary>
    internal void Simulate()
    {
        var now = Now;
        if (double.IsInfinity(now))
            return;
        if (now - shown > Lasts.Y)
        {
            particles.Clear();
            shown = Math.Max(shown, now - Lasts.Y);
        }
        while (shown < now - 1e-6)
        {
            var step = Math.Min(Step, now - shown);
            Move((float)step);
            Emit(shown, step);
            shown += step;
        }
    }

    protected override void Enabled()
    {
        if (Auto)
            Begin();
    }

    protected override void Disabled()
    {
        particles.Clear();
        passed = double.PositiveInfinity;
    }

    void Begin()
    {
        passed = shown = owed = 0;
        read = Loop.Scaled.Now;
        end = Loops ? double.PositiveInfinity : Length;
    }

    void Move(float time)
    {
        var flying = CollectionsMarshal.AsSpan(particles);
        var kept = 0;
        foreach (ref var particle in flying)
        {
            particle.Age += time;
            if (particle.Age >= particle.Life)
                continue;
            particle.Velocity += Pull * time;
            particle.Velocity *= MathF.Max(0, 1 - Drag * time);
            particle.Place += particle.Velocity * time;
            particle.Angle += particle.Spin * time;
            flying[kept++] = particle;
        }
        particles.RemoveRange(kept, particles.Count - kept);
    }

    void Emit(double from, double time)
    {
        if (from >= end)
            return;
        // a new round begins within this step
        if (from == 0 || Loops && Math.Floor((from + time) / Length) > Math.Floor(from / Length))
            owed += MathF.Round(Count * Burst);
        for (owed += Rate * (float)time; owed >= 1; owed--)
            particles.Add(New(Rng.Looks));
    }

    Particle New(Rng chance)
    {
        const float degree = MathF.PI / 180;
        var place = new Vector2(chance.Range(-.5f, .5f), chance.Range(-.5f, .5f)) * Area;
        var way = (Direction + chance.Range(-.5f, .5f) * Spread) * degree;
        var velocity = new Vector2(MathF.Cos(way), MathF.Sin(way)) * Range(Pace);
        var tall = Range(Tall);
        if (Free)
        {
            var to = Node.ToWorld;
            place = Vector2.Transform(place, to);
            velocity = Vector2.TransformNormal(velocity, to);
            tall *= MathF.Sqrt(MathF.Abs(to.GetDeterminant()));
        }
        return new()
        {
            Place = place,
            Velocity = velocity,
            Life = Math.Max(.001f, Range(Lasts)),
            Tall = tall,
            Angle = Range(Tilt) * degree,
            Spin = Range(Spin) * degree,
        };

        float Range(Vector2 ends) => chance.Range(ends.X, ends.Y);
    }
}
