using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.Events;

/// <summary>The heading of a day in the calendar, with its events below.</summary>
public sealed class EventsDateContainerController : Component
{
    readonly Label dateText = null!;
    readonly Label countText = null!;
    readonly Node itemsContainer = null!;

    public Node ItemsContainer => itemsContainer;
    public EventsDateData EventsDateData { get; private set; } = null!;

    public void SetData(EventsDateData data)
    {
        EventsDateData = data;
        UpdateViews();
    }

    public void AddEvent()
    {
        EventsDateData.AddEvent();
        UpdateViews();
    }

    void UpdateViews()
    {
        dateText.Text = EventsDateData.IsHistory
            ? VNGC.Localization.Get("EVENTS_ENDED")
            : Write(EventsDateData.DateTime);
        countText.Text = VNGC.Localization.Get("EVENTS_PLURAL", EventsDateData.EventsCount);
    }

    static string Write(DateTime date)
    {
        var texts = VNGC.Localization;
        var day =
            date.Date == Device.Clock.GetLocalNow().Date
                ? texts.Get("EVENTS_TODAY")
                : texts.Get($"DAYS_OF_WEEK_{(int)date.DayOfWeek}", Modificator.ToUpper);
        return $"{day}, {date.Day} {texts.Get($"MONTH_{date.Month}", Modificator.ToUpper)}";
    }
}
