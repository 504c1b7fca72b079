/*
 * Plays short clips on a shared source for the interface, on one for the world or on a source of
 * the caller's, and sets the mixer's levels. A key leads to its FXConfig preset, the preset to a
 * random asset, and the asset to a clip rented from the pool; with sounds off nothing is rented.
 * AudioMixerController works beside this from the same settings and moves the levels of sounds and
 * music.
 */
using Vendral.Game.Data;
using Vendral.Game.Pools;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Settings;

namespace Vendral.Game.Battle.Views;

public enum SfxSource
{
    UI = 0,
    World = 1,
}

public interface ISfxManager
{
    /// <summary>A sound of the interface.</summary>
    void Play(SfxKey sfxKey);

    /// <summary>One that its owner can hold or end.</summary>
    void Play(SfxKey sfxKey, Source source);

    /// <param name="asset">The key of a clip; null is silent.</param>
    void Play(SfxSource sourceType, string? asset);

    bool IsSfxSourcePlaying(SfxSource sourceType);
}

/// <summary>Plays short sounds, any number at once.</summary>
public sealed class SfxManager : Component, ISfxManager
{
    readonly Source uiSource = null!;
    readonly Source worldSource = null!;
    readonly PoolContainer hub = new(asset => new AudioAssetPool(asset, useFlyweight: true));
    /// <summary>
    /// The Loop.Count at which each asset was last begun; the lookup answers -1 for one that has
    /// not been heard yet.
    /// </summary>
    readonly Dictionary<string, long> lastBegun = [];
    Dictionary<string, SFXPreset> oneShotDict = [];
    SettingsFeature? settings;

    public void Play(SfxKey sfxKey)
    {
        // An unknown key is silent. The overload that takes an asset checks the setting.
        if (oneShotDict.TryGetValue(sfxKey.ToString() ?? "", out var preset))
            Play(SfxSource.UI, preset.RandomAsset);
    }

    public void Play(SfxKey sfxKey, Source source)
    {
        if (
            settings is { SfxEnabled: false }
            || oneShotDict.GetValueOrDefault(sfxKey.ToString() ?? "")?.RandomAsset is not { } asset
        )
            return;
        // Replaces the clip that the source held. The once-a-frame rule does not apply here, so
        // the same asset can begin on several owners' sources together.
        source.Clip = hub.Rent<Clip>(asset);
        source.Play();
    }

    public void Play(SfxSource sourceType, string? asset)
    {
        if (settings is { SfxEnabled: false } || asset == null)
            return;
        // three castles that fall in one frame would be one sound, three times as loud
        if (sourceType == SfxSource.World && lastBegun.GetValueOrDefault(asset, -1) == Loop.Count)
            return;
        // Interface sounds are noted too, but not held back: after one of them a world sound of
        // the same asset is dropped in that frame, while two interface sounds both play.
        lastBegun[asset] = Loop.Count;
        if (hub.Rent<Clip>(asset) is { } clip)
            GetSource(sourceType).Once(clip);
    }

    public bool IsSfxSourcePlaying(SfxSource sourceType) => GetSource(sourceType).Playing;

    protected override void Created()
    {
        Own(hub);
        settings = VNGC.Features.Settings();
        // Two presets with the same Id would make ToDictionary throw.
        oneShotDict = DI.Need<IConfigsProvider>()
            .GetConfig<FXConfig>()
            .Needed()
            .GetOneShotSfxPresets()
            .ToDictionary(p => p.Id);
        DI.Add<ISfxManager>(this, "core");
        Control.AnyPressed += Tap;
    }

    protected override void Destroyed() => Control.AnyPressed -= Tap;

    /// <summary>For the plain controls of settings and popups; the game's own buttons choose their sound.</summary>
    void Tap(Control control)
    {
        if (control is not UIButton)
            Play(SfxKeys.tap);
    }

    Source GetSource(SfxSource type) => type == SfxSource.World ? worldSource : uiSource;
}

/// <summary>Mutes sounds and music as the player wishes.</summary>
public sealed class AudioMixerController : Component
{
    const float NormalVolume = 0;
    /// <summary>
    /// Music lies 10 below the sounds on the mixer's scale.
    /// </summary>
    const float NormalMusicVolume = -10;

    SettingsFeature? settings;

    protected override void Created()
    {
        settings = VNGC.Features.Settings();
        settings?.OnSfxChanged += SetSounds;
        settings?.OnMusicChanged += SetMusic;
        // The events tell only of changes, so the present state is set once here. Without settings
        // both count as on.
        SetSounds(settings?.SfxEnabled ?? true);
        SetMusic(settings?.MusicEnabled ?? true);
    }

    protected override void Destroyed()
    {
        settings?.OnSfxChanged -= SetSounds;
        settings?.OnMusicChanged -= SetMusic;
    }

    static void SetSounds(bool isOn) => Mixer.Set(Mixer.Sounds, isOn ? NormalVolume : Mixer.Silence);

    static void SetMusic(bool isOn) => Mixer.Set(Mixer.Music, isOn ? NormalMusicVolume : Mixer.Silence);
}
