using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Keeps an object of the interface over a point of the battlefield, and as large as things are there.</summary>
public class FieldMark : Component
{
    /// <summary>Of the mark's own units, so many make one of the world.</summary>
    public const float PerWorldUnit = 20;

    readonly LazyInject<CamerasController> cameras = new();

    public Vector2 Point
    {
        get;
        set
        {
            field = value;
            Follow();
        }
    }

    protected WorldCamera Camera => cameras.Value.Main;

    protected override void LateUpdate() => Follow();

    void Follow()
    {
        Node.World = Camera.ToScreen(Point);
        Node.Scale = new(Screen.Size.X / Camera.Seen.Width / (PerWorldUnit * Canvas.Scale));
    }
}
