/*
 * Keeps whether debug mode and its console are on, saves both and tells listeners about changes.
 * The constructor settles how the mode may be activated, Connect turns it on at once for Initial,
 * and otherwise it waits for ActivateDebugMode. Every change of either flag passes through
 * UpdateDebugConsole, which builds or destroys the console to match. Restored calls it too,
 * because a loaded state arrives without passing through Switch or the setter.
 */
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.DebugMode;

/// <summary>Unlocks the developers' tools in a game that players run.</summary>
public sealed class DebugModeFeature : SaveableFeature<DebugModeState>
{
    readonly DebugModeFeatureConfig config;
    /// <summary>
    /// The type in force. It can differ from config.ActivationType after the fallback, so decisions
    /// must read this field.
    /// </summary>
    readonly DebugModeActivationType activationType;
    Node? spawnedConsole;
    SaveFeature? save;

    public DebugModeFeature(DebugModeFeatureConfig config)
        : base(FeatureDependencyType.DebugMode, "dvm", "Debug Mode Feature")
    {
        this.config = config;
        activationType = config.ActivationType;
        // Only the first number of the version counts: "1.4.2" is released, "0.9" is not, and a
        // text that does not start with a whole number before the first dot counts as not
        // released.
        if (!config.FallbackToManualAfterRelease || !IsReleased(Device.Version))
            return;
        activationType = DebugModeActivationType.Manual;
        Logger.Log(
            Name,
            $"App is released and can't be used with activation type {config.ActivationType}, falling back to Manual"
        );
    }

    public event Block<bool>? DebugModeStatusChanged;
    public event Block<bool>? DebugConsoleEnabledChanged;

    public bool ModeEnabled => State.Enabled;
    /// <summary>
    /// With OnScreenOpen the page must be reachable while the mode is still off, as opening it is
    /// what switches the mode on.
    /// </summary>
    public bool CanOpenDebugScreen => ModeEnabled || activationType == DebugModeActivationType.OnScreenOpen;

    /// <summary>The template of the game's own tools.</summary>
    public string? DebugModePanel => config.DebugModePanel;

    public bool DebugConsoleEnabled
    {
        get => State.DebugConsoleEnabled;
        set
        {
            // Setting the same value again raises no event.
            if (State.DebugConsoleEnabled == value)
                return;
            // The state changes before the event, so listeners that read the property see the new
            // value. Unlike Switch, this asks for no save.
            State.DebugConsoleEnabled = value;
            UpdateDebugConsole();
            DebugConsoleEnabledChanged?.Invoke(value);
        }
    }

    public void ActivateDebugMode() => Switch(true);

    public void DeactivateDebugMode() => Switch(false);

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        // Fetched before the activation below, because Switch uses it to save; it may be null, and
        // then Switch saves nothing.
        save = featureStorage.GetFeature<SaveFeature>();
        if (activationType == DebugModeActivationType.Initial)
            ActivateDebugMode();
    }

    protected override void Restored() => UpdateDebugConsole();

    void Switch(bool on)
    {
        // A repeated call does nothing, so opening the developers' page again neither notifies nor
        // saves.
        if (ModeEnabled == on)
            return;
        State.Enabled = on;
        UpdateDebugConsole();
        DebugModeStatusChanged?.Invoke(on);
        save?.SaveManager?.TryToSave();
    }

    /// <summary>
    /// Can be called at any time and in any state. The console exists only while the configuration,
    /// the mode and the player's choice all allow it, and there is never more than one, since an
    /// existing console is kept.
    /// </summary>
    void UpdateDebugConsole()
    {
        if (!config.EnableInGameConsole || !ModeEnabled || !DebugConsoleEnabled)
        {
            spawnedConsole?.Destroy();
            spawnedConsole = null;
        }
        else
        {
            spawnedConsole ??= Templates.Build("ui/settings/DebugConsole", Scenes.Persistent);
        }
    }

    /// <summary>From version 1 on.</summary>
    static bool IsReleased(string version) => int.TryParse(version.Split('.')[0], out var first) && first >= 1;
}

public sealed class DebugModeFeatureConfig : FeatureConfig
{
    [Optional]
    public string? DebugModePanel { get; init; }
    public DebugModeActivationType ActivationType { get; init; }

    /// <summary>Players of a released version get the tools only when the game allows it.</summary>
    public bool FallbackToManualAfterRelease { get; init; } = true;
    public bool EnableInGameConsole { get; init; } = true;

    public override Feature CreateFeature(IAppEvents appEvents) => new DebugModeFeature(this);
}

public enum DebugModeActivationType
{
    /// <summary>Only when the game asks for it.</summary>
    Manual,

    /// <summary>At every start.</summary>
    Initial,

    /// <summary>Whoever finds the developers' page switches it on.</summary>
    OnScreenOpen,
}

public sealed class DebugModeState
{
    [JsonPropertyName("status")]
    public bool Enabled { get; set; }

    /// <summary>
    /// On by default, also for a save without this key, so the console appears as soon as debug
    /// mode is on.
    /// </summary>
    [JsonPropertyName("cnsl_enbld")]
    public bool DebugConsoleEnabled { get; set; } = true;
}

public static class DebugModeFeatureExtensions
{
    public static DebugModeFeature? DebugMode(this IFeatureStorage features) => features.GetFeature<DebugModeFeature>();
}
