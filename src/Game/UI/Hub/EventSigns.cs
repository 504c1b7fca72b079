using R3;
using Vendral.Game.Meta;
using Vendral.Game.Seasonal;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Roulette.Views;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The sign of an event that time alone may end and begin anew while the player looks at the main menu.</summary>
public abstract class EventSign : HangingSign, IHubEntry
{
    readonly LazyInject<LiveEvents> events = new();

    public bool IsPresent { get; private set; }

    protected LiveEvents Events => events.Value;
    protected abstract ICountable Waiting { get; }

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var ticked = VNGC.Features.Need<ChronometerFeature>().Ticked.AsUnitObservable();
        IsPresent = Advance();
        ticked.Subscribe(_ => IsPresent = Advance()).AddTo(disp);
        Init(disp, Waiting, ticked);
        OnClick.Subscribe(_ => Open()).AddTo(disp);
    }

    /// <summary>Starts what is due and writes the caption. Answers whether the event runs.</summary>
    protected abstract bool Advance();

    protected abstract void Open();
}

public sealed class CalendarSign : EventSign
{
    protected override ICountable Waiting => Events.Calendar;

    protected override bool Advance()
    {
        Events.Calendar.Advance();
        if (Events.Calendar.Day is { } day)
            caption.Localize("DAILY_LOGIN_DAY", data: $"{day}");
        else
            caption.Localize("DAILY_LOGIN_ENCORE");
        return Events.Calendar.IsActive;
    }

    protected override void Open() => Events.Calendar.Open();
}

public sealed class CarouselSign : EventSign
{
    protected override ICountable Waiting => Events.Carousel;

    protected override bool Advance()
    {
        Events.Carousel.CheckSeasons();
        caption.Localize("ROULETTE_SIGN");
        return Events.Carousel.IsActive;
    }

    protected override void Open() => LiveEvents.Screens.OpenRoulettePanel();
}
