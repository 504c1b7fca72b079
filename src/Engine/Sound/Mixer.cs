namespace Vendral.Engine;

/// <summary>The loudness of each bus in decibels; -80 is silence.</summary>
public static class Mixer
{
    public const string Sounds = "SoundsVolume";
    public const string Music = "MusicVolume";
    public const float Silence = -80;

    static MixerState State => Context.Current.Part<MixerState>();

    public static float Get(string bus) => State.Get(bus);

    public static void Set(string bus, float decibels) => State.Set(bus, decibels);

    /// <summary>
    /// Lets the game be heard. Without a device, or a call of this, everything lasts as long but nothing is rendered.
    /// </summary>
    public static void Open() => State.Open();
}

/// <summary>Adds up what plays. The device asks for samples from a thread of its own, so the list is only touched locked.</summary>
sealed class MixerState : IDisposable
{
    const int Most = 32;

    readonly Dictionary<string, float> buses = new() { [Mixer.Sounds] = 0, [Mixer.Music] = -10 };
    readonly List<Playing> playing = [];
    Speaker? speaker;

    public MixerState() => Loop.At(FrameStep.Fixed, Skip);

    public bool IsHeard => speaker != null;

    public float Get(string bus) => buses.GetValueOrDefault(bus);

    public void Set(string bus, float decibels)
    {
        lock (playing)
            buses[bus] = decibels;
    }

    public void Open()
    {
        speaker ??= Speaker.Open(Fill);
        if (speaker == null)
            return;
        Loop.Paused += speaker.Pause;
        Loop.Resumed += speaker.Resume;
    }

    public void Add(Playing sound)
    {
        if (IsHeard)
            sound.Clip.Samples.Forget();
        lock (playing)
        {
            if (playing.Count == Most)
            {
                var oldest = Math.Max(0, playing.FindIndex(p => !p.Clip.Loops));
                playing[oldest].Ended = true;
                playing.RemoveAt(oldest);
            }
            playing.Add(sound);
        }
    }

    public void Dispose() => speaker?.Dispose();

    /// <summary>Writes the next part of what is heard.</summary>
    internal void Fill(Span<float> buffer)
    {
        buffer.Clear();
        lock (playing)
        {
            foreach (var sound in playing)
            {
                var decibels = Get(sound.Bus);
                sound.Mix(buffer, decibels <= Mixer.Silence ? 0 : MathF.Pow(10, decibels / 20));
            }
            playing.RemoveAll(static p => p.Ended);
        }
        foreach (ref var sample in buffer)
            sample = Soften(sample);
    }

    /// <summary>Bends what is too loud instead of cutting it off.</summary>
    static float Soften(float sample)
    {
        const float straight = .7f;
        var over = Math.Abs(sample) - straight;
        return over <= 0
            ? sample
            : MathF.CopySign(straight + (1 - straight) * MathF.Tanh(over / (1 - straight)), sample);
    }

    /// <summary>Without a device the frames count the time.</summary>
    void Skip()
    {
        if (IsHeard || playing.Count == 0)
            return;
        foreach (var sound in playing)
            sound.Skip(Loop.Real.Delta * Clip.Rate);
        playing.RemoveAll(static p => p.Ended);
    }
}
