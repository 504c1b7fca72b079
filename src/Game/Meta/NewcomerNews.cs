using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppUpdate;

namespace Vendral.Game.Meta;

/// <summary>The news of an update would cover a newcomer's first battle and its hints, so it waits for the tutorial's end.</summary>
public sealed class NewcomerNews
{
    bool isHeld;

    public NewcomerNews(HubPopups popups, TutorialState tutorial)
    {
        isHeld = IsDue(tutorial);
        popups.Set(HubPopup.News, () => isHeld && tutorial.IsComplete, Release);
    }

    /// <summary>Before the game connects, which is when the news comes.</summary>
    public static void Hold(TutorialState tutorial)
    {
        if (IsDue(tutorial))
            VNGC.Features.Alerts().AddBlocker(typeof(NewcomerNews), AlertKinds.News);
    }

    static bool IsDue(TutorialState tutorial) =>
        !tutorial.IsComplete && VNGC.Features.GetFeature<AppUpdateFeature>() != null;

    Task Release()
    {
        isHeld = false;
        VNGC.Features.Alerts().RemoveBlocker(typeof(NewcomerNews));
        return Task.CompletedTask;
    }
}
