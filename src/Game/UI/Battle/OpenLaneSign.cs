using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;

namespace Vendral.Game.UI.Battle;

/// <summary>Calls for help at the player's gate while an enemy comes near it and no figure stands in his way.</summary>
public sealed class OpenLaneSign : FieldMark
{
    const float PopTime = .25f;
    const float Bob = 4;

    /// <summary>From the upper one down.</summary>
    readonly int line;

    readonly Fade sign = null!;
    readonly LazyInject<LocationsController> locations = new();

    protected override void Created() =>
        sign.Node.MoveY(sign.Node.Place.Y + Bob, .4f).Ease(Ease.InOutSine).Loop(-1, Loops.Back);

    protected override void LateUpdate()
    {
        var lane = locations.Value.Lines[line];
        Point = lane.EnemyCastlePoint.World;
        if (sign.Node.Active == lane.IsOpen)
            return;
        sign.Node.Active = lane.IsOpen;
        if (lane.IsOpen)
            sign.PopIn(PopTime);
    }
}
