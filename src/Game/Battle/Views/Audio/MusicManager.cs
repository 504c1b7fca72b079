using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Settings;

namespace Vendral.Game.Battle.Views;

public interface IMusicManager
{
    /// <summary>Blends to another piece; an unknown one leaves the present piece on.</summary>
    void Play(MusicKey musicKey);

    void Pause();
}

/// <summary>Plays one piece of music at a time, as long as the player wants any.</summary>
public sealed class MusicManager : Component, IMusicManager
{
    const float FadeDuration = 0.5f;

    readonly Source[] sources = [];
    Dictionary<string, MusicPreset> musicDict = [];
    SettingsFeature? settings;
    MusicKey lastMusicKey = new();
    int currentSourceIndex;
    Tween? start;

    public void Play(MusicKey musicKey)
    {
        lastMusicKey = musicKey;
        start?.Stop();
        if (settings is { MusicEnabled: false })
        {
            foreach (var source in sources)
            {
                Tween.Stop(source);
                source.Stop();
            }
            return;
        }
        if (!musicDict.TryGetValue(musicKey.ToString() ?? "", out var preset) || preset.Asset is not { } asset)
            return;
        if (Assets.Load<Clip>(asset) is not { } clip)
            return;
        var old = sources[currentSourceIndex];
        if (preset.OnBar && old is { Playing: true, Clip.Bar: > 0 and var bar })
            start = Tween.Later(this, bar - old.Time % bar, () => Change(clip, preset.Volume, 0)).On(Loop.Real);
        else
            Change(clip, preset.Volume, FadeDuration);
    }

    public void Pause() => FadeOut(sources[currentSourceIndex], FadeDuration);

    protected override void Created()
    {
        var config = DI.Need<IConfigsProvider>().GetConfig<FXConfig>().Needed();
        musicDict = config.GetMusicPresets().ToDictionary(p => p.Id);
        lastMusicKey = config.DefaultMusicKey;
        settings = VNGC.Features.Settings();
        settings?.OnMusicChanged += UpdateMusicState;
        DI.Add<IMusicManager>(this, "core");
        Play(lastMusicKey);
    }

    protected override void Destroyed() => settings?.OnMusicChanged -= UpdateMusicState;

    void UpdateMusicState(bool isOn) => Play(lastMusicKey);

    void Change(Clip clip, float volume, float seconds)
    {
        FadeOut(sources[currentSourceIndex], seconds);
        currentSourceIndex = (currentSourceIndex + 1) % sources.Length;
        var source = sources[currentSourceIndex];
        // it may still be fading out from the last change
        Tween.Stop(source);
        source.Stop();
        source.Clip = clip;
        source.Volume = 0;
        source.Play();
        Fade(source, volume, seconds);
    }

    static void FadeOut(Source source, float seconds)
    {
        Tween.Stop(source);
        Fade(source, 0, seconds).OnEnd(source.Pause);
    }

    static Tween Fade(Source source, float volume, float seconds) =>
        Tween.To(source, () => source.Volume, v => source.Volume = v, volume, seconds).On(Loop.Real);
}
