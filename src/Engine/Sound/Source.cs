namespace Vendral.Engine;

/// <summary>
/// Plays one clip that it holds, and any number of short ones over it. It follows the real time, whatever the battle's
/// speed is.
/// </summary>
public sealed class Source : Component
{
    readonly List<Playing> once = [];
    Playing? begun;
    double at;

    Playing? Current => begun is { Ended: false } ? begun : null;

    /// <summary>A new one begins with the next <see cref="Play"/>.</summary>
    public Clip? Clip
    {
        get;
        set
        {
            if (field == value)
                return;
            Stop();
            field = value;
        }
    }

    public string Bus { get; set; } = Mixer.Sounds;

    /// <summary>Seconds of the clip that are over.</summary>
    public float Time
    {
        get => (float)((Current?.At ?? at) / Clip.Rate);
        set
        {
            var samples = Math.Max(0, value) * Clip.Rate;
            if (Current is { } playing)
                playing.At = samples;
            else
                at = samples;
        }
    }

    /// <summary>A share of the clip's own loudness.</summary>
    public float Volume
    {
        get;
        set
        {
            field = Math.Max(0, value);
            begun?.Volume = field;
        }
    } = 1;

    /// <summary>Whether anything of it is heard, or would be.</summary>
    public bool Playing
    {
        get
        {
            once.RemoveAll(static p => p.Ended);
            return once.Count > 0 || Current is { Stands: false };
        }
    }

    /// <summary>Begins the clip, or goes on where it was paused.</summary>
    public void Play()
    {
        if (Clip == null)
            return;
        if (Current is { } paused)
        {
            paused.Stands = false;
            return;
        }
        begun = new(Clip, Bus) { At = at, Volume = Volume };
        at = 0;
        Context.Current.Part<MixerState>().Add(begun);
    }

    public void Pause() => begun?.Stands = true;

    public void Stop()
    {
        begun?.Stops = true;
        begun = null;
        at = 0;
    }

    /// <summary>Plays a clip over all else. Without a pitch it sounds a little different each time.</summary>
    public void Once(Clip clip, float? pitch = null)
    {
        once.RemoveAll(static p => p.Ended);
        once.Add(new(clip, Bus, pitch ?? Rng.Looks.Range(.96f, 1.04f)) { Volume = Volume });
        Context.Current.Part<MixerState>().Add(once[^1]);
    }

    protected override void Disabled() => Stop();
}
