namespace Vendral.Engine;

/// <summary>How the samples of a clip are made. It is read from a file and asked by workers, so it never changes.</summary>
[Kind]
abstract class Recipe
{
    /// <summary>Many clips sound at once: none is louder than 9 dB below full scale.</summary>
    const float Peak = .355f;

    const float Longest = 600;

    public string Id { get; init; } = "";

    /// <summary>Seconds.</summary>
    public abstract float Length { get; }

    /// <summary>What it would need to be played; null when it has all.</summary>
    public virtual string? Lacks =>
        Length is not (>= .001f and <= Longest) ? $"a length of up to {Longest} s"
        : Drive <= 0 ? "a drive above 0"
        : Volume is < 0 or > 1 ? "a volume from 0 to 1"
        : null;

    /// <summary>How far the loudest moments are pressed down, which lifts all others.</summary>
    public float Drive { get; init; } = .1f;

    /// <summary>Beside other clips; 1 is as loud as any may be.</summary>
    public float Volume { get; init; } = 1;

    public short[] Render()
    {
        using var room = new Scratch<float>((int)MathF.Round(Length * Clip.Rate));
        var sound = room.Span;
        Fill(sound);
        var loudest = 1e-6f;
        foreach (var sample in sound)
            loudest = Math.Max(loudest, Math.Abs(sample));
        var full = Volume * Peak * short.MaxValue / MathF.Tanh(Drive);
        var samples = new short[sound.Length];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)MathF.Round(MathF.Tanh(sound[i] / loudest * Drive) * full);
        return samples;
    }

    protected abstract void Fill(Span<float> sound);
}
