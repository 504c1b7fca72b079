using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Vibration;

/// <summary>Shakes the device, if it can and the player allows it.</summary>
public sealed class VibrationFeature(IVibrator? vibrator = null)
    : SaveableFeature<VibrationState>(FeatureDependencyType.Vibration, "vbr", "Vibration Feature")
{
    /// <summary>The device has what it takes.</summary>
    public bool IsPossible => vibrator != null;

    /// <summary>Off until the player wants it.</summary>
    public bool Enable
    {
        get => State.Enable;
        set => State.Enable = value;
    }

    public void SimpleVibrate(long milliseconds) => Allowed?.Vibrate([0, milliseconds], -1);

    public void Vibrate(long[] pattern, int repeat) => Allowed?.Vibrate(pattern, repeat);

    public void Cancel() => Allowed?.Cancel();

    IVibrator? Allowed => Enable ? vibrator : null;
}

/// <summary>What shakes the device; a desktop has none.</summary>
public interface IVibrator
{
    /// <param name="pattern">Milliseconds of rest and of shaking in turn, rest first.</param>
    /// <param name="repeat">Where in the pattern to go on after its end; -1 ends with it.</param>
    void Vibrate(long[] pattern, int repeat);

    void Cancel();
}

public sealed class VibrationState
{
    [JsonPropertyName("enbl")]
    public bool Enable { get; set; }
}

public static class VibrationFeatureExtensions
{
    public static VibrationFeature? Vibration(this IFeatureStorage features) => features.GetFeature<VibrationFeature>();
}
