using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle;

/// <summary>Stops the battle until the player goes on or gives up.</summary>
public sealed class PauseCanvas : UICanvas
{
    readonly UIButton continueButton = null!;
    readonly UIButton backButton = null!;
    readonly Button bgButton = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    IDisposable? pause;

    public override async Task Init()
    {
        await base.Init();
        continueButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
        backButton.OnClick.Subscribe(_ => Back()).AddTo(disp);
    }

    protected override void Created()
    {
        base.Created();
        bgButton.Clicked += GoBack;
    }

    protected override void Enabled() => pause = battleManager.Value.HoldPause();

    protected override void Disabled() => pause?.Dispose();

    void Back()
    {
        GoBack();
        battleManager.Value.GiveUp();
    }
}
