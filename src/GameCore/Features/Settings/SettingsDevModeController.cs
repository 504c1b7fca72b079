using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Some quick taps open the developers' page.</summary>
public sealed class SettingsDevModeController : Component
{
    readonly Button devModeButton = null!;
    readonly int tapsToActivateDevMode = 3;
    readonly float maxDelayBetweenTaps = 1;
    FragmentsSystem? fragmentsSystem;
    int tapCount;
    double lastTapTime;

    public void Inject(FragmentsSystem fragmentsSystem) => this.fragmentsSystem = fragmentsSystem;

    protected override void Created() => devModeButton.Clicked += TryActivateDevMode;

    void TryActivateDevMode()
    {
        var now = Loop.Real.Now;
        tapCount = now - lastTapTime > maxDelayBetweenTaps ? 1 : tapCount + 1;
        lastTapTime = now;
        if (tapCount < tapsToActivateDevMode)
            return;
        tapCount = 0;
        if (VNGC.Features.DebugMode() is { CanOpenDebugScreen: true })
            fragmentsSystem?.ShowDevMode();
    }
}
