using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shared;

/// <summary>Turns the camera so that its target stands where an object of the interface marks the place.</summary>
public sealed class CameraPositionContainer : Component
{
    readonly VirtualType type;
    readonly Node? uiTarget;

    public void Init()
    {
        if (uiTarget == null)
            return;
        var share = uiTarget.World / Screen.Size;
        DI.Need<CamerasController>().SetVirtualCamera(type, new(share.X, 1 - share.Y));
    }
}
