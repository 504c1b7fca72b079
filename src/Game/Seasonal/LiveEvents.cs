using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Events;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Screens;

namespace Vendral.Game.Seasonal;

/// <summary>Decides when the framework's events run in this game. Found in the root "core".</summary>
public sealed class LiveEvents
{
    /// <summary>Before the store opens, since events sell things.</summary>
    public LiveEvents(GameState state)
    {
        Passes = new(state);
        Calendar = new(state.LiveState);
        Carousel = new(state.LiveState);
        if (VNGC.Features.Quests() is { } quests)
            Programme.Follow(quests, state.LiveState);
        if (VNGC.Features.Events() is { } events)
            EventRoutes.AddTo(events, Passes);
        DI.Add(this, "core");
    }

    public Passes Passes { get; }
    public Calendar Calendar { get; }
    public Carousel Carousel { get; }

    public static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    /// <summary>An event must not begin anew under the eyes of who still looks at the old one.</summary>
    public static bool IsLooking => VNGC.Features.Screens()?.CoreScreensSystem.HasOpenedPanels == true;

    /// <summary>Starts what is due. Called whenever the main menu shows.</summary>
    public void Advance()
    {
        Passes.Advance();
        Calendar.Advance();
        Carousel.CheckSeasons();
    }
}
