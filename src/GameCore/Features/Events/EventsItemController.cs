using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Events;

/// <summary>The row of one event. A tap leads to it, where there is a way.</summary>
public sealed class EventsItemController : Component
{
    readonly AddressableSpriteView picture = null!;
    readonly Label nameText = null!;
    readonly Node rareMark = null!;
    readonly Node wayMark = null!;
    readonly Countdown untilStart = null!;
    readonly Countdown untilEnd = null!;
    readonly Label resultText = null!;
    readonly Button takeButton = null!;
    EventsFeature events = null!;
    EventsItemData item = null!;
    IEventRewardHandler? reward;
    IEventDatesHandler? dates;

    /// <summary>The event's own screen is on its way, and the calendar in its way.</summary>
    public event Action? Left;

    static long Now => Device.Clock.GetUtcNow().ToUnixTimeSeconds();

    public void SetData(EventsFeature events, EventsItemData item)
    {
        (this.events, this.item) = (events, item);
        (reward, dates) = (events.GetHandler<IEventRewardHandler>(item), events.GetHandler<IEventDatesHandler>(item));
        var look = events.GetContainer(item).Needed();
        Node.Name = $"event_{item.EventId}";
        picture.SetSprite(look.Sprite);
        nameText.Localize(look.NameLoc);
        rareMark.Active = look.IsRare;
        UpdateView();
    }

    protected override void Created()
    {
        Node.Need<Button>().Clicked += Open;
        takeButton.Clicked += Take;
        untilStart.Ended += UpdateView;
        untilEnd.Ended += UpdateView;
    }

    /// <summary>The result, and with it the reward, comes some time after the end.</summary>
    protected override void Update()
    {
        if (dates == null || Now < item.EndDate || item.Place > 0 && !item.CanTakeReward)
            return;
        dates.KeepFresh();
        if (dates.PresentEvent is not { } known)
            return;
        var present = new EventsItemData(known);
        if (present.EndDate > item.EndDate)
            // the next one has begun, and with that this one's chest is gone
            (dates, item.CanTakeReward) = (null, false);
        else if (present.EndDate == item.EndDate && item.Place == 0 && present.Place > 0)
            item = present;
        else
            return;
        UpdateView();
    }

    void UpdateView()
    {
        untilStart.Node.Active = Now < item.StartDate;
        untilEnd.Node.Active = Now >= item.StartDate && Now < item.EndDate;
        resultText.Node.Active = Now >= item.EndDate;
        if (untilStart.Node.Active)
            untilStart.Run(() => item.StartDate - Now);
        else if (untilEnd.Node.Active)
            untilEnd.Run(() => item.EndDate - Now);
        else
            resultText.Localize(item.Place > 0 ? "EVENTS_PLACE" : "EVENTS_ENDED", data: $"{item.Place}");
        takeButton.Node.Active = item.CanTakeReward && reward != null;
        var hasWay = events.GetRoute(item) != null;
        wayMark.Active = !takeButton.Node.Active && hasWay;
        Node.Need<Button>().Interactable = hasWay;
    }

    void Open()
    {
        if (events.GetRoute(item) is not { } route)
            return;
        route.OpenEvent(item);
        if (!route.LeadsBack)
            Left?.Invoke();
    }

    void Take() =>
        reward
            .Needed()
            .TakeEventReward(
                item,
                () =>
                {
                    item.CanTakeReward = false;
                    if (!Gone)
                        UpdateView();
                }
            );
}
