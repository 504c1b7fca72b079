namespace Vendral.Engine;

enum Wave
{
    Sine,
    Triangle,
    Square,
    Saw,

    /// <summary>A sine with its fourth harmonic.</summary>
    Celesta,

    /// <summary>Partials that are no harmonics, the higher ones soon gone.</summary>
    Bell,
    Noise,
}

enum Shape
{
    /// <summary>Struck or plucked.</summary>
    Fade,
    Swell,

    /// <summary>Blown or bowed: as loud as long as it lasts.</summary>
    Hold,
}

/// <summary>One timbre: what swings, how its loudness goes, and what is filtered away.</summary>
class Voice
{
    public Wave Wave { get; init; }
    public Shape Shape { get; init; }

    /// <summary>Milliseconds of a tone.</summary>
    public float Ring { get; init; } = 100;
    public float Gain { get; init; } = 1;

    /// <summary>The share by which a second string is off the first.</summary>
    public float Detune { get; init; }

    /// <summary>The lowest and highest frequency let through; 0 lets all.</summary>
    public Vector2 Band { get; init; }

    /// <summary>How often a second, and by which share, the pitch swings.</summary>
    public Vector2 Vibrato { get; init; }

    /// <summary>The same for the loudness.</summary>
    public Vector2 Shake { get; init; }

    /// <summary>Adds a tone to a sound; what reaches beyond the end goes on at its start. Times are milliseconds.</summary>
    public void Sing(Span<float> sound, float at, float ring, Tone tone, float gain, Rng chance)
    {
        const float second = Clip.Rate;
        var start = (int)(at / 1000 * second);
        var count = (int)(ring / 1000 * second);
        var low = new Filter(Band.Y, true);
        var high = new Filter(Band.X, false);
        if (Wave == Wave.Noise && Band.Y > Band.X)
            gain *= MathF.Sqrt(Clip.Rate / 4f / (Band.Y - Band.X)); // as loud in a narrow band as in a wide one
        var slide = MathF.Pow(tone.To / tone.From, 1f / count);
        var pitch = tone.From / second;
        var (first, other) = (0f, .3f);
        for (var i = 0; i < count; i++)
        {
            var share = i / (float)count;
            var step = pitch * (1 + Swing(Vibrato, i / second));
            var sample = At(first, step, share, chance);
            first = (first + step) % 1;
            if (Detune > 0)
            {
                sample = (sample + At(other, step, share, chance)) / 2;
                other = (other + step * (1 + Detune)) % 1;
            }
            pitch *= slide;
            sample = high.Pass(low.Pass(sample));
            var loudness = gain * Gain * Loudness(i, count) * (1 - Shake.Y / 2 + Swing(Shake, i / second) / 2);
            sound[(start + i) % sound.Length] += sample * loudness;
        }
    }

    static float Swing(Vector2 swing, float seconds) =>
        swing.Y == 0 ? 0 : swing.Y * MathF.Sin(MathF.Tau * swing.X * seconds);

    float At(float phase, float step, float share, Rng chance) =>
        Wave switch
        {
            Wave.Triangle => 1 - 4 * MathF.Abs((phase + .25f) % 1 - .5f),
            Wave.Square => (phase < .5f ? 1 : -1) + Edge(phase, step) - Edge((phase + .5f) % 1, step),
            Wave.Saw => 1 - 2 * phase + Edge(phase, step),
            Wave.Celesta => Sine(phase) + .3f * MathF.Exp(-8 * share) * Sine(4 * phase),
            Wave.Bell => Sine(phase)
                + .45f * MathF.Exp(-6 * share) * Sine(2 * phase)
                + .25f * MathF.Exp(-14 * share) * Sine(5 * phase),
            Wave.Noise => chance.Range(-1f, 1),
            _ => Sine(phase),
        };

    static float Sine(float phase) => MathF.Sin(MathF.Tau * phase);

    /// <summary>Rounds the jump at the start of a period, which would else ring with tones that nobody wrote.</summary>
    static float Edge(float phase, float step)
    {
        if (phase < step)
        {
            var t = phase / step;
            return t + t - t * t - 1;
        }
        if (phase > 1 - step)
        {
            var t = (phase - 1) / step;
            return t * t + t + t + 1;
        }
        return 0;
    }

    /// <summary>It always begins and ends in silence, for a jump is heard as a click.</summary>
    float Loudness(int i, int count)
    {
        var share = i / (float)count;
        var (begin, end) = Shape == Shape.Hold ? (.012f, .04f) : (.003f, .004f);
        var edge = Math.Min(
            1,
            Math.Min(i / Math.Min(begin * Clip.Rate, .03f * count), (count - i) / (end * Clip.Rate))
        );
        return edge
            * Shape switch
            {
                Shape.Fade => MathF.Exp(-5 * share),
                Shape.Swell => share < .75f ? share * share / .5625f : (1 - share) * 4,
                _ => 1,
            };
    }

    /// <summary>Lets frequencies below or above a limit pass, 12 dB an octave.</summary>
    struct Filter
    {
        readonly float b0;
        readonly float b1;
        readonly float a1;
        readonly float a2;
        readonly bool isOff;
        float x1;
        float x2;
        float y1;
        float y2;

        public Filter(float hertz, bool low)
        {
            isOff = hertz <= 0;
            if (isOff)
                return;
            var w = MathF.Tau * hertz / Clip.Rate;
            var cos = MathF.Cos(w);
            var alpha = MathF.Sin(w) / MathF.Sqrt(2);
            b0 = (low ? 1 - cos : 1 + cos) / 2 / (1 + alpha);
            b1 = (low ? 2 : -2) * b0;
            a1 = -2 * cos / (1 + alpha);
            a2 = (1 - alpha) / (1 + alpha);
        }

        public float Pass(float x)
        {
            if (isOff)
                return x;
            var y = b0 * (x + x2) + b1 * x1 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
