using Vendral.Game.Data;

namespace Vendral.Desktop.Tours;

/// <summary>A newcomer's first minutes: he does what the hints say, and fights the rest of his battle himself.</summary>
sealed class TutorialTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["tutorial"] = Walk };

    public static void Walk(Visit visit)
    {
        visit.Start();
        visit.WaitForGame();
        Follow(visit, "applyButton", "fakeTarget", "fakeTarget");
        BattleTour.Fight(visit);
        BattleTour.Leave(visit, "tutorial-1-result");
        LearnTheHub(visit);
    }

    /// <summary>From the first victory to the last hint.</summary>
    public static void LearnTheHub(Visit visit)
    {
        Follow(visit, "fakeTarget", "fakeTarget");
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        foreach (var button in new[] { "openChestButton", "openAllCardsButton", "openAllCardsButton" })
        {
            visit.Stage.Run(3);
            visit.Stage.Click(button);
        }
        Follow(visit, "fakeTarget", "fakeTarget", "fakeTarget", "fakeTarget", "continueButton");
    }

    /// <summary>Waits for each of these buttons of hints, and clicks it.</summary>
    public static void Follow(Visit visit, params string[] buttons)
    {
        foreach (var button in buttons.Select(name => $"canvasRoot/{name}"))
        {
            visit.Stage.Until(() => visit.Stage.Find(button) != null, 30, $"A hint with {button}");
            visit.Stage.Run(.6f);
            var episode = visit.State.TutorialState.CurrentEpisode.Needed();
            visit.Shoot($"tutorial-{episode.Index + 1}-{episode.CurrentStep.Needed().Index + 1}");
            visit.Stage.Click(button);
        }
    }
}
