using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.End;

/// <summary>Tells how a battle ended and what it earned.</summary>
public sealed class EndBattleCanvas : UICanvas
{
    readonly UIButton continueButton = null!;
    readonly LazyInject<BattleManager> battleManager = new();

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(_ => battleManager.Value.EndBattle()).AddTo(disp);
    }
}
