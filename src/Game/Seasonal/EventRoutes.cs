using Vendral.Game.Arena;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass.Views;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Game.Seasonal;

/// <summary>The ways from the calendar of events to the game's own events.</summary>
public static class EventRoutes
{
    // the types of events; 0 belongs to the clans
    const int ArenaType = 1;
    const int PassType = 2;
    const int ProgrammeType = 3;

    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    public static void AddTo(EventsFeature events, Passes passes)
    {
        events.AddHandler(new Route(ArenaType, () => true, OpenArena));
        events.AddHandler(new Route(PassType, () => passes.Present != null, () => OpenPass(passes)));
        events.AddHandler(new Route(ProgrammeType, () => VNGC.Features.Quests() != null, OpenProgramme));
    }

    /// <summary>One page of the framework does not open over another.</summary>
    public static void WhenPageHasClosed(Action open)
    {
        OpenLater().Forget();

        async Task OpenLater()
        {
            await Wait.Until(() => !Screens.HasOpenedPanels);
            open();
        }
    }

    public static void OpenArena() => WayToBattle.Go().Forget();

    public static void OpenProgramme() => Screens.OpenFragment(CoreFragmentKind.Quests);

    public static void OpenCalendar() => Screens.OpenFragment(CoreFragmentKind.Events);

    static void OpenPass(Passes passes)
    {
        if (passes.Present is { } pass)
            Screens.OpenFragment(
                CoreFragmentKind.BattlePass,
                new BattlePassFragmentOptions { BattlePassInstance = pass }
            );
    }

    sealed class Route(int eventTypeId, Func<bool> isAvailable, Action open) : IEventRouteHandler
    {
        public int EventTypeId => eventTypeId;
        public bool IsRouteAvailable => isAvailable();

        public void OpenEvent(EventsItemData data) => WhenPageHasClosed(open);
    }
}
