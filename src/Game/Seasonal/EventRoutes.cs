/*
 * Gives the framework's calendar of events one route for each type of event, made of a type, a
 * test and an action. The routes to clans and arena leave the framework's pages, so they wait
 * until no panel is open; those to the pass and the quests open over the calendar and lead back to
 * it. LiveEvents calls AddTo once it has made the passes, which the pass route asks for the
 * present one. The other public methods open the same places from elsewhere.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using Vendral.Clans.Versus;
using Vendral.Clans.Wire;
using Vendral.Game.Arena;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass.Views;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Quests.Views;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Game.Seasonal;

/// <summary>The ways from the calendar of events to the game's own events.</summary>
public static class EventRoutes
{
    // the types of events
    const int ClansType = 0;
    const int ArenaType = 1;
    const int PassType = 2;
    const int ProgrammeType = 3;

    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    /// <summary>
    /// The clans route is added only if the clans' core exists at this moment. Its test lets in
    /// whoever has no clan as a member, and a member only while a versus reward is due.
    /// </summary>
    public static void AddTo(EventsFeature events, Passes passes)
    {
        // members have a way of their own while the event runs, but not before they have taken the last one's chest
        if (VNGC.Features.Clans()?.Core is { } clans)
            events.AddHandler(
                new EventRoute(
                    ClansType,
                    () => clans.ClanWhere(ClanRole.Member) == null || VersusEvent.Current is { IsRewardDue: true },
                    () => WhenPageHasClosed(clans.Show)
                )
            );
        events.AddHandler(new EventRoute(ArenaType, () => true, () => WhenPageHasClosed(OpenArena)));
        // Present is read at each test and again on opening, so the route follows passes that
        // start or end after this call.
        events.AddHandler(
            new EventRoute(
                PassType,
                () => passes.Present != null,
                () =>
                    OpenOverCalendar(
                        CoreFragmentKind.BattlePass,
                        new BattlePassFragmentOptions { BattlePassInstance = passes.Present.Needed() }
                    ),
                leadsBack: true
            )
        );
        // The block id leads to the quests of events, while OpenProgramme opens the same kind of
        // page without naming a block.
        events.AddHandler(
            new EventRoute(
                ProgrammeType,
                () => VNGC.Features.Quests() != null,
                () =>
                    OpenOverCalendar(
                        CoreFragmentKind.Quests,
                        new QuestsFragmentOptions { BlockId = DefaultQuestsConfigKeys.EventQuestsKey }
                    ),
                leadsBack: true
            )
        );
    }

    /// <summary>Of the framework.</summary>
    public static void WhenPageHasClosed(Action open)
    {
        // Returns at once, and the action runs later, so nothing after a call may count on its
        // being done.
        OpenLater().Forget();

        async Task OpenLater()
        {
            // The condition covers all of the framework's panels, not only the page that the call
            // came from.
            await Wait.Until(() => !Screens.HasOpenedPanels);
            open();
        }
    }

    public static void OpenArena() => WayToBattle.Go().Forget();

    public static void OpenProgramme() => Screens.OpenFragment(CoreFragmentKind.Quests);

    public static void OpenCalendar() => Screens.OpenFragment(CoreFragmentKind.Events);

    /// <summary>
    /// Does not wait for the calendar to close, and so both routes that use it set leadsBack.
    /// </summary>
    static void OpenOverCalendar(CoreFragmentKind kind, FragmentOptions options) =>
        Screens.OpenFragment(ShownFlag.Set, pages => pages.ShowFragment(kind, options));
}

/// <summary>Leads to the events of one type.</summary>
sealed class EventRoute(int eventTypeId, Func<bool> isAvailable, Action open, bool leadsBack = false)
    : IEventRouteHandler
{
    public int EventTypeId => eventTypeId;
    /// <summary>
    /// Runs the test on each read and keeps no answer, so it can change while the calendar is open.
    /// </summary>
    public bool IsRouteAvailable => isAvailable();
    public bool LeadsBack => leadsBack;

    /// <summary>
    /// The data is not passed on: the action alone decides what opens, such as the present pass
    /// whichever event of that type was chosen.
    /// </summary>
    public void OpenEvent(EventsItemData data) => open();
}
