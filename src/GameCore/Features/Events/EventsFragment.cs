using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Events;

/// <summary>The events by the day on which they begin, and last those that are over.</summary>
public sealed class EventsFragment : CoreFragment
{
    readonly AddressableSpriteView background = null!;
    readonly AddressableSpriteView gameImage = null!;
    readonly Node dateTemplate = null!;
    readonly Node itemTemplate = null!;
    readonly Node emptyNote = null!;
    EventsFeature events = null!;
    DateTime shownOn;

    public override CoreFragmentKind Kind => CoreFragmentKind.Events;
    public bool IsLandscape => ApplicationSettings.Current.Screen.TargetOrientation.IsLandscape();

    static DateTime Today => Device.Clock.GetLocalNow().Date;

    Node List => scroll.Needed().Content;

    protected override void Started()
    {
        base.Started();
        events = VNGC.Features.Need<EventsFeature>();
        background.SetSprite(events.Config.BgSprite);
        gameImage.SetSprite(events.Config.GameSprite);
        gameImage.Node.Active = IsLandscape;
        Fill();
    }

    /// <summary>It may be open when a new day begins. A row that is pressed stays until it is let go.</summary>
    protected override void Update()
    {
        if (shownOn != Today && !Input.AnyHeld)
            Fill();
    }

    void Fill()
    {
        shownOn = Today;
        foreach (var group in List.Children.ToList())
            group.Destroy();
        var data = events.GetEvents();
        var dated = Known(data.CurrentEvents.Concat(data.FutureEvents)).OrderBy(item => item.StartDate);
        foreach (var day in dated.GroupBy(item => DateUtils.LocalTime(item.StartDate).Date))
            AddGroup(new(day.Key, day.Max(item => item.EndDate)), [.. day]);
        if (Known(data.History) is { Count: > 0 } history)
            AddGroup(new(isHistory: true), history);
        emptyNote.Active = List.Children.Count == 0;
    }

    /// <summary>One that is newer than the game has neither name nor picture.</summary>
    List<EventsItemData> Known(IEnumerable<EventsItemData> items) =>
        [.. items.Where(item => events.GetContainer(item) != null)];

    void AddGroup(EventsDateData date, List<EventsItemData> items)
    {
        var group = dateTemplate.Copy(List).Need<EventsDateContainerController>();
        date.EventsCount = 0;
        group.SetData(date);
        foreach (var item in items)
        {
            var row = itemTemplate.Copy(group.ItemsContainer).Need<EventsItemController>();
            row.SetData(events, item);
            row.Left += CloseRequest;
            group.AddEvent();
        }
    }
}

sealed class EventsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Fragment<EventsFragment>(
            CoreFragmentKind.Events,
            "ui/events/Events",
            opensByKind: _ => VNGC.Features.Events() != null
        );
}
