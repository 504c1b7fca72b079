/*
 * Cross-fades between pieces of music over a ring of sources and follows the player's music
 * setting. Play looks a key up among the FXConfig presets and hands its asset to Change, which
 * loads the clip, fades the current source out and begins it on the next one. Created has to fill
 * the presets before Play can find a piece, and the last key asked for is kept so that the setting
 * can start it again.
 */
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

    /// <summary>The key of the clip that each source holds.</summary>
    readonly Dictionary<Source, string> assets = [];
    Dictionary<string, MusicPreset> musicDict = [];
    SettingsFeature? settings;
    MusicKey lastMusicKey = new();
    int currentSourceIndex;
    Tween? start;

    public void Play(MusicKey musicKey)
    {
        // Kept before the early returns, so a key asked for while music is off is the one that
        // begins when it is turned on.
        lastMusicKey = musicKey;
        start?.Stop();
        if (settings is { MusicEnabled: false })
        {
            foreach (var source in sources)
                Release(source);
            return;
        }
        if (!musicDict.TryGetValue(musicKey.ToString() ?? "", out var preset) || preset.Asset is not { } asset)
            return;
        var old = sources[currentSourceIndex];
        // Waits for the end of the bar, then cuts without a fade: with bars of 2 seconds and 5.5
        // seconds played, 5.5 % 2 is 1.5, so the change comes after 0.5.
        if (preset.OnBar && old is { Playing: true, Clip.Bar: > 0 and var bar })
            start = Tween.Later(this, bar - old.Time % bar, () => Change(asset, preset.Volume, 0)).On(Loop.Real);
        else
            Change(asset, preset.Volume, FadeDuration);
    }

    public void Pause()
    {
        start?.Stop();
        var source = sources[currentSourceIndex];
        FadeOut(source, FadeDuration).OnEnd(source.Pause);
    }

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

    /// <summary>
    /// Play reads the setting itself, and either releases the sources or begins the last key again.
    /// </summary>
    void UpdateMusicState(bool isOn) => Play(lastMusicKey);

    void Change(string asset, float volume, float seconds)
    {
        // Loaded before anything is touched, so a clip that cannot be had leaves the present piece
        // on.
        if (Assets.Load<Clip>(asset) is not { } clip)
            return;
        var old = sources[currentSourceIndex];
        FadeOut(old, seconds).OnEnd(() => Release(old));
        currentSourceIndex = (currentSourceIndex + 1) % sources.Length;
        var source = sources[currentSourceIndex];
        // it may still be fading out from the last change
        Release(source);
        (source.Clip, assets[source]) = (clip, asset);
        source.Volume = 0;
        source.Play();
        Fade(source, volume, seconds);
    }

    void Release(Source source)
    {
        Tween.Stop(source);
        source.Clip = null;
        // The entry goes with the first release, so releasing the same source again does not give
        // its asset back twice.
        if (assets.Remove(source, out var asset))
            Assets.Release(asset);
    }

    static Tween FadeOut(Source source, float seconds)
    {
        // An older fade would go on writing the volume against the new one.
        Tween.Stop(source);
        return Fade(source, 0, seconds);
    }

    static Tween Fade(Source source, float volume, float seconds) =>
        Tween.To(source, () => source.Volume, v => source.Volume = v, volume, seconds).On(Loop.Real);
}
