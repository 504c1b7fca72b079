using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>All that lies over the battlefield while the player fights.</summary>
public sealed class BattleCanvas : UICanvas
{
    readonly CameraPositionContainer castlePositionContainer = null!;

    public override async Task Init()
    {
        await base.Init();
        castlePositionContainer.Init();
    }
}
