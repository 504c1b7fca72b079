using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Vibration;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Whether the player wants sounds, music and vibration. Who plays them follows the events.</summary>
public sealed class SettingsFeature : SaveableFeature<SettingsState>
{
    public SettingsFeature()
        : base(FeatureDependencyType.Settings, "snd", "Settings Feature") =>
        State.SfxEnabled = State.MusicEnabled = true;

    public event Block<bool>? OnSfxChanged;
    public event Block<bool>? OnMusicChanged;
    public event Block<bool>? OnVibrationChanged;

    public bool SfxEnabled
    {
        get => State.SfxEnabled;
        set
        {
            State.SfxEnabled = value;
            Keep();
            OnSfxChanged?.Invoke(value);
        }
    }

    public bool MusicEnabled
    {
        get => State.MusicEnabled;
        set
        {
            State.MusicEnabled = value;
            Keep();
            OnMusicChanged?.Invoke(value);
        }
    }

    public bool VibrationEnabled
    {
        get => Vibration?.Enable ?? false;
        set
        {
            Vibration?.Enable = value;
            Keep();
            OnVibrationChanged?.Invoke(value);
        }
    }

    static VibrationFeature? Vibration => VNGC.Features.Vibration();

    /// <summary>Whoever changes a setting and then sees the program killed finds it changed all the same.</summary>
    static void Keep() => VNGC.Features.GetFeature<SaveFeature>()?.SaveManager?.Save(SavePriority.Important);

    protected override void Saving() => State.VibrationEnabled = VibrationEnabled;
}

/// <summary>A switch that a save lacks is off.</summary>
public sealed class SettingsState
{
    [JsonPropertyName("ssfx")]
    public bool SfxEnabled { get; set; }

    [JsonPropertyName("smsc")]
    public bool MusicEnabled { get; set; }

    [JsonPropertyName("svibr")]
    public bool VibrationEnabled { get; set; }
}

public static class SettingsFeatureExtensions
{
    public static SettingsFeature? Settings(this IFeatureStorage features) => features.GetFeature<SettingsFeature>();
}
