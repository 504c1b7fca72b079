using R3;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>Leads to the calendar of events.</summary>
public sealed class EventsSign : HangingSign, IHubEntry
{
    public bool IsPresent { get; private set; }

    public void Init(IRouter router, CompositeDisposable disp)
    {
        IsPresent = VNGC.Features.Events() != null;
        caption.Localize("EVENTS_TITLE");
        Init(disp);
        OnClick.Subscribe(EventRoutes.OpenCalendar).AddTo(disp);
    }
}
