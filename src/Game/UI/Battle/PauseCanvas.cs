using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Lets the player go on with the battle or give it up.</summary>
public sealed class PauseCanvas : WindowCanvas
{
    readonly UIButton continueButton = null!;
    readonly UIButton backButton = null!;

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        backButton.OnClick.Subscribe(_ => Back()).AddTo(disp);
    }

    void Back()
    {
        GoBack();
        DI.Need<BattleManager>().GiveUp();
    }
}
