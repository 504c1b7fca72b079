using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Offline;
using Vendral.Game.Meta.Time;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Takings;

/// <summary>The till in the main menu, with the hours that it has counted. Who comes back after long is shown it at once.</summary>
public sealed class TakingsEntry : Component, IHubEntry
{
    const int WorthShowing = 2 * DateUtils.SecondsInHour;

    readonly UIButton openTakings = null!;
    readonly GoldProgressContainer container = null!;
    OfflineManager? offline;
    long shownMinutes = -1;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var (takings, time, popups) = (DI.Need<OfflineManager>(), DI.Need<ITimeManager>(), DI.Need<HubPopups>());
        offline = takings;
        openTakings.OnClick.Subscribe(_ => router.GoTo(RoutKeys.Alerts.offlineAlert)).AddTo(disp);
        popups.Set(HubPopup.Takings, IsDue, () => router.GoToAsync(RoutKeys.Alerts.offlineAlert));
        Update();

        // a till that is full sooner counts no two hours by itself
        bool IsDue() =>
            popups.IsAfterStart && !takings.IsFirstTick && Math.Max(takings.GetTime, time.OfflineTime) >= WorthShowing;
    }

    protected override void Update()
    {
        if (offline == null || offline.GetTime / 60 == shownMinutes)
            return;
        shownMinutes = offline.GetTime / 60;
        container.Text = DateUtils.SecondsToHHMM(offline.GetTime);
        container.SetProgress((double)shownMinutes / Math.Max(1, offline.MaxTime / 60));
    }
}
