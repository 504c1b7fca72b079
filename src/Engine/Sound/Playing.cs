namespace Vendral.Engine;

/// <summary>One clip on its way through the mixer.</summary>
sealed class Playing(Clip clip, string bus, float pitch = 1)
{
    float heard;

    public Clip Clip => clip;
    public string Bus => bus;

    /// <summary>Samples of the clip that are over.</summary>
    public double At { get; set; }
    public float Volume { get; set; } = 1;
    public bool Stands { get; set; }

    /// <summary>Shall end as soon as that makes no click.</summary>
    public bool Stops { get; set; }
    public bool Ended { get; set; }

    /// <summary>Lets the time pass unheard.</summary>
    public void Skip(double samples)
    {
        Ended |= Stops;
        if (!Stands)
            Move(samples);
    }

    /// <summary>Adds itself to a buffer. Loudness changes within one, since a jump would click.</summary>
    public void Mix(Span<float> buffer, float gain)
    {
        var rendered = clip.Samples;
        var isQuiet = Stands || Stops;
        Ended |= rendered.IsFaulted || Stops && heard == 0;
        if (Ended || !rendered.IsCompletedSuccessfully || isQuiet && heard == 0)
            return;
        var samples = rendered.Result;
        var to = isQuiet ? 0 : gain * Volume;
        // a clip begins in silence by itself, and rising to it would dull its stroke
        var from = At == 0 ? to : heard;
        for (var i = 0; i < buffer.Length && !Ended; i++)
        {
            var index = Math.Min((int)At, samples.Length - 1);
            var next = index + 1 < samples.Length ? samples[index + 1] : samples[0];
            var sample = samples[index] + (next - samples[index]) * (float)(At - index);
            buffer[i] += sample * (from + (to - from) * i / buffer.Length) / short.MaxValue;
            Move(1);
        }
        heard = to;
    }

    void Move(double samples)
    {
        At += samples * pitch;
        var length = Math.Max(1, Math.Round((double)clip.Length * Clip.Rate));
        if (At < length)
            return;
        Ended = !clip.Loops;
        At = Ended ? length : At % length;
    }
}
