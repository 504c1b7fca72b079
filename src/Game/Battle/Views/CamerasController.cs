using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

public enum VirtualType
{
    Battle = 0,
    Hub = 1,
    Castle = 2,
}

/// <summary>One way to look at the stage.</summary>
public sealed class VirtualCamera
{
    public VirtualType Type { get; set; }

    /// <summary>Half the width that is seen at least, in the world's units.</summary>
    public float Size { get; set; }
}

/// <summary>Turns the one camera to what each screen shows.</summary>
public sealed class CamerasController : BaseController
{
    /// <summary>Height to width. Flatter windows show more scenery beside the stage, or it would be cut off.</summary>
    public const float FlattestStage = 9 / 16f;

    readonly VirtualCamera[] virtualCameras = [];
    readonly WorldCamera main = null!;

    public WorldCamera Main => main;

    public IReadOnlyList<VirtualCamera> VirtualCameras => virtualCameras;
    public VirtualCamera Current { get; private set; } = null!;

    /// <summary>Virtual pixels to a unit of the world.</summary>
    public float PixelsPerUnit => Screen.Size.X / main.Seen.Width;

    public override void Init()
    {
        DI.Add(this, "core");
        SetVirtualCamera(VirtualType.Battle, new(0.5f));
    }

    public Vector2 WorldToScreenPoint(Vector2 position) => main.ToScreen(position);

    public void SetTarget(Node? target) => main.Follow = target;

    /// <param name="offset">Where the target is seen, as a share of the screen from its upper left corner.</param>
    public void SetVirtualCamera(VirtualType type, Vector2 offset)
    {
        // asked for in every frame of a battle
        if (Current?.Type != type)
            Current = Find(type);
        main.Framing = offset;
        main.HalfWidth = Current.Size;
        main.HalfHeight = Current.Size * FlattestStage;
    }

    VirtualCamera Find(VirtualType type) =>
        VirtualCameras.FirstOrDefault(c => c.Type == type) ?? throw new ArgumentException($"No camera for {type}.");
}
