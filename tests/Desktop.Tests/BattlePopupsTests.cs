/*
 * Checks that the banners, offers and lessons of a battle never talk over each other and come in a
 * fixed order once a restless player stops clicking. The test enters a late battle, clicks on for
 * 17 seconds while things pile up, adds one last event, and then listens frame by frame. Whatever
 * speaks is noted by name and answered, until 30 seconds have passed or the end screen appears.
 */
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests;

public sealed class BattlePopupsTests
{
    /// <summary>
    /// Maps the place of each speaker on the stage to the name used in the expected order. A
    /// speaker counts as talking while Find returns a node for its path.
    /// </summary>
    static readonly Dictionary<string, string> speakers = new()
    {
        ["bossContainer/banner"] = "boss",
        ["timer/manaRush"] = "mana rush",
        ["bonusContainer/content"] = "Encore!",
        ["newEnemyAlert/nextButton"] = "new enemies",
        ["canvasRoot/speech"] = "lesson",
    };

    /// <param name="last">What happens at the last of his clicks.</param>
    [Theory]
    [InlineData("", "new enemies|Encore!|lesson")]
    [InlineData("boss", "boss|new enemies|Encore!|lesson")]
    [InlineData("mana rush", "mana rush|new enemies|Encore!|lesson")]
    [InlineData("drop", "lesson|new enemies|Encore!")]
    [InlineData("upgrades", "new enemies|Encore!|lesson")]
    [InlineData("last castle", "")]
    public void What_has_waited_for_a_player_who_clicks_without_rest_comes_one_after_another(
        string last,
        string expected
    )
    {
        using var visit = new Visit { SeesBonuses = true, SeesNewEnemies = true };
        HintTour.OpenHub(visit);
        var storyline = visit.State.ActivitiesState.Storyline;
        storyline.BattleCount = 20;
        // the first offer would explain itself, which is the lesson of its battle
        visit.State.TutorialState.LearnByDoing(TutorialTriggerKey.PickBonus);
        foreach (var act in new[] { 0, 1 })
            storyline.SetPassedLocation(act, false);
        // With two acts passed and 20 battles fought, the player stands at the start of the third
        // act.
        storyline.SetLocationState(2, 0);
        visit.EnterArena();
        visit.Stage.Click("attackButton");
        visit.Stage.Until(ClickOn(() => visit.IsAt(RoutKeys.Battle.main)), 30);
        var table = new CardTable(visit);
        var chances = Visit.Get<BattleRewardConfig>().TapChances;
        // One drop is kept for the "drop" case before the list is emptied, so that the restless
        // clicks bring no drops by chance.
        var drop = chances[1];
        chances.Clear();
        var start = Loop.Real.Now;
        visit.Stage.Until(ClickOn(() => Loop.Real.Now > start + 17), 30);
        // Makes the first bonus offer affordable, which is why "Encore!" is expected in every row
        // but the last.
        Visit.Get<CurrencyMultiplyManager>().SetCurrency(CurrencyType.Battle, BattleExtrasTour.FirstOffer);
        switch (last)
        {
            case "boss":
                var boss = visit.State.BattleState.CreateStepUnit(ClassType.Boss);
                CardTable.World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(boss, 1, null, 1));
                break;
            case "mana rush":
                table.Clock.ElapsedTime = Visit.Get<MapsDataConfig>().ManaRushTime;
                break;
            case "drop":
                Visit.Get<ITapRewardContainer>().CreateTapItem(drop, new(25, 17));
                break;
            case "upgrades":
                visit.Stage.Click("upgradesButton");
                break;
            case "last castle":
                // The battle ends at once, so nothing that waited may still speak.
                table.HurtOpponent(0);
                break;
        }

        var heard = new List<string>();
        for (var end = Loop.Real.Now + 30; Loop.Real.Now < end && !visit.IsAt(RoutKeys.Battle.endBattle); )
        {
            Loop.Frame();
            var speaking = speakers.Where(speaker => visit.Stage.Find(speaker.Key) != null).ToList();
            Assert.True(speaking.Count < 2, string.Join(" over ", speaking.Select(speaker => speaker.Value)));
            // Matches a list of exactly one speaker. With none there is nothing to note or answer
            // in this frame.
            if (speaking is not [var (_, name)])
                continue;
            // A speaker stays for many frames, so only its first appearance sets its place in the
            // order.
            if (!heard.Contains(name))
                heard.Add(name);
            // a banner goes by itself
            if (name is "boss" or "mana rush")
                continue;
            visit.Stage.Run(1);
            BattleTour.AnswerInterruption(visit);
        }

        Assert.Equal(expected, string.Join("|", heard));
        Assert.Empty(visit.Stage.Errors);

        // Wraps a condition so that each poll may also click. The clicks are spaced by Input.Rest,
        // and they go on until the condition holds.
        Func<bool> ClickOn(Func<bool> condition) =>
            () =>
            {
                if (Input.Rest > .3f)
                    visit.Stage.ClickAt(new(20, 20));
                return condition();
            };
    }
}
