using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Speed;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Acts;

/// <summary>What is left of the bought double speed, and the way to more.</summary>
public sealed class BattleHubTimerController : UIButton
{
    readonly WordTimerController timerController = null!;
    readonly Node offerText = null!;
    readonly LazyInject<GameState> state = new();

    public void Init(IRouter router, CompositeDisposable disp)
    {
        Node.Active =
            DI.Need<BattleRewardConfig>().UseSpeedX2Timer
            && DI.Need<ICommonConditionManager>().IsVisibleSpeedButton
            && !SpeedLesson.IsDue
            && !state.Value.ShopState.HasSubscription;
        OnClick.Subscribe(_ => router.GoTo(RoutKeys.Battle.speedAlert)).AddTo(disp);
        router.OnBack.Subscribe(_ => UpdateTimer()).AddTo(disp);
        UpdateTimer();
    }

    void UpdateTimer()
    {
        var seconds = state.Value.MetaState.BattleSpeedInfo.Timer;
        (timerController.Node.Active, offerText.Active) = (seconds > 0, seconds <= 0);
        timerController.SetTime(seconds);
    }
}
