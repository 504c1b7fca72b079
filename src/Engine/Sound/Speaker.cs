/*
 * Opens a mono float playback stream through SDL and feeds it from a callback. Open passes a
 * GCHandle of the new instance through SDL as user data, by which the static Ask finds that
 * instance again. Ask has the delegate write each part into one reused buffer, then hands it to
 * the stream.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vendral.Engine;

/// <summary>The computer's sound device. It asks for samples from a thread of its own.</summary>
sealed unsafe class Speaker : IDisposable
{
    public delegate void Fill(Span<float> buffer);

    readonly Fill fill;
    readonly float[] buffer = new float[1024];
    GCHandle self;
    SDL_AudioStream* stream;

    Speaker(Fill fill)
    {
        this.fill = fill;
        self = GCHandle.Alloc(this);
    }

    /// <summary>Null where there is no device; the game goes on in silence.</summary>
    public static Speaker? Open(Fill fill)
    {
        var speaker = new Speaker(fill);
        var form = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 1,
            freq = Clip.Rate,
        };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            speaker.stream = SDL_OpenAudioDeviceStream(
                SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK,
                &form,
                &Ask,
                GCHandle.ToIntPtr(speaker.self)
            );
        // SDL opens such a stream paused, so nothing would be asked for without the resume.
        if (speaker.stream != null && SDL_ResumeAudioStreamDevice(speaker.stream))
            return speaker;
        Log.Warn("Sound", $"No sound: {SDL_GetError()}");
        speaker.Dispose();
        return null;
    }

    public void Pause() => SDL_PauseAudioStreamDevice(stream);

    public void Resume() => SDL_ResumeAudioStreamDevice(stream);

    public void Dispose()
    {
        if (!self.IsAllocated)
            return;
        // waits for a call that is under way
        if (stream != null)
            SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        // Freed only after the stream is destroyed, since Ask resolves this handle while the
        // stream lives. IsAllocated is false from here on, so a second Dispose returns at once.
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ask(nint self, SDL_AudioStream* stream, int more, int total)
    {
        var speaker = (Speaker)GCHandle.FromIntPtr(self).Target!;
        // SDL counts in bytes: 6000 are 1500 samples, sent as 1024 and then 476.
        for (var left = more / sizeof(float); left > 0; left -= speaker.buffer.Length)
        {
            var part = speaker.buffer.AsSpan(0, Math.Min(left, speaker.buffer.Length));
            speaker.fill(part);
            fixed (float* samples = part)
                if (!SDL_PutAudioStreamData(stream, (nint)samples, part.Length * sizeof(float)))
                    return;
        }
    }
}
