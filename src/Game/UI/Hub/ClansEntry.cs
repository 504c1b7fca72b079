using R3;
using Vendral.Clans.Core;
using Vendral.Clans.Donations;
using Vendral.Clans.Events;
using Vendral.Clans.Landing;
using Vendral.Game.Meta;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The way from the main menu to the clans. It tells of gifts and prizes that wait there.</summary>
public sealed class ClansEntry : Component, IHubEntry, ICountable
{
    readonly HubButton clansButton = null!;
    ClanCore? core;
    long shownTime;

    public bool IsPresent => core != null;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        core = VNGC.Features.Clans()?.Core;
        clansButton.Init(disp, this);
        clansButton.OnClick.Subscribe(_ => core?.Show()).AddTo(disp);
    }

    public int GetCount() =>
        core?.State is { } state ? (state.Warehouse?.State.GiftsToTake ?? 0) + (state.EventsCore?.PrizeCount ?? 0) : 0;

    /// <summary>Once a second: some of it comes and goes with the time.</summary>
    protected override void Update()
    {
        if (core == null || shownTime == TimeModule.ActualTime)
            return;
        shownTime = TimeModule.ActualTime;
        clansButton.UpdateView();
        // there the pages ask for themselves
        if (!core.IsClansShowed)
            core.KeepFresh();
    }
}
