using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Shakes the stage whenever its effect begins.</summary>
public sealed class CameraShake : Component
{
    readonly LazyInject<CamerasController> cameras = new();

    /// <summary>In units of the world.</summary>
    public float Reach { get; set; }

    protected override void Enabled() => cameras.OrNull?.Main.Shake(Reach);
}
