using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Debug;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>Lets the player go on with the battle or give it up.</summary>
public sealed class PauseCanvas : WindowCanvas
{
    readonly UIButton continueButton = null!;
    readonly UIButton backButton = null!;
    readonly UIButton debugButton = null!;

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        backButton.OnClick.Subscribe(_ => Back()).AddTo(disp);
        debugButton.Node.Active = DebugTools.AreOn;
        debugButton.OnClick.Subscribe(_ => router.GoTo(RoutKeys.Battle.debug)).AddTo(disp);
    }

    void Back()
    {
        GoBack();
        DI.Need<BattleManager>().GiveUp();
    }
}
