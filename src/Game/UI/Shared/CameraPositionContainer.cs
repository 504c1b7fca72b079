using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shared;

/// <summary>Turns the camera so that its target stands where an object of the interface marks the place.</summary>
public sealed class CameraPositionContainer : Component
{
    readonly VirtualType type;
    readonly Node? uiTarget;

    /// <summary>Squarer windows show more above and below the stage; it stands higher by so much of that.</summary>
    readonly float rise;

    public void Init()
    {
        if (uiTarget == null)
            return;
        var spare = Math.Max(0, Screen.Size.Y - Screen.Size.X * CamerasController.FlattestStage);
        var share = (uiTarget.World + new Vector2(0, rise * spare)) / Screen.Size;
        DI.Need<CamerasController>().SetVirtualCamera(type, new(share.X, 1 - share.Y));
    }
}
