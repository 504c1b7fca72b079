using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Mine;

/// <summary>The mine in the main menu: how full it is, and the way into it.</summary>
public sealed class MiningBuildContainer : Component, IHubEntry, ITutorialTarget
{
    /// <summary>The main menu stays in sight until the mine is drawn. Off: it opens at once, and its hill comes later.</summary>
    readonly bool opensWhole;

    readonly UIButton openMine = null!;
    readonly GoldProgressContainer container = null!;

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => openMine;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var mine = new MineContainerViewModel(DI.Need<IMineManager>()).AddTo(disp);
        mine.CurrentSoft.Subscribe(gold => container.SetValueProgress(gold, mine.CurrentSoftCapacity)).AddTo(disp);
        openMine
            .OnClick.Subscribe(_ =>
                router.GoTo(
                    RoutKeys.Hub.mining,
                    opensWhole ? LoadingScreenKeys.loading : null,
                    routArgs: (RoutArgKeys.Hub.Mining.viewModel, mine)
                )
            )
            .AddTo(disp);
    }
}
