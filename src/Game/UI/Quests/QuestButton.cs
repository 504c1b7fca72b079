using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Quests;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Quests;

/// <summary>Leads from the main menu to the quests, and tells how many rewards wait there.</summary>
public sealed class QuestButton : Component, IHubEntry
{
    readonly HubButton questsButton = null!;
    readonly LazyInject<QuestsState> state = new();

    public bool IsPresent => state.Value.IsOpenByLocation.Value;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var manager = DI.Need<QuestsManager>();
        // the battle that has just ended may have opened them
        manager.ExecuteQuests(null);
        questsButton.Init(disp, new QuestsCounter(), manager.OnRewardsChanged);
        questsButton.OnClick.Subscribe(_ => router.GoTo(RoutKeys.Hub.quests, LoadingScreenKeys.loading)).AddTo(disp);
    }

    sealed class QuestsCounter : ICountable
    {
        /// <summary>The badge has room for one digit.</summary>
        const int Most = 9;

        public int GetCount() =>
            Math.Min(Most, DI.Need<QuestsState>().AllQuests().Count(q => q.IsAvailableTakeRewards));
    }
}
