using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Collections.Enemies;

namespace Vendral.Desktop.Tests;

/// <summary>What the player is told about his enemies.</summary>
public sealed class AlmanacTests : IDisposable
{
    readonly Visit visit = new() { SeesNewEnemies = true };

    Stage Stage => visit.Stage;

    public void Dispose()
    {
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void The_almanac_lists_who_has_come_and_marks_who_comes_next()
    {
        visit.OpenHub();
        var storyline = visit.State.ActivitiesState.Storyline;
        (int Act, int Wave, string Races)[] table =
        [
            (0, 0, "snatchers! crook! | | | "),
            (0, 1, "snatchers crook | | | "),
            (0, 4, "snatchers crook baron! squib! | tusker thud | rattlers | "),
            (1, 3, "snatchers crook baron squib | tusker thud hag! | rattlers | blade bramble"),
            (
                3,
                0,
                "snatchers crook baron squib | tusker thud hag stomp | rattlers count wraith! | blade bramble drummer dawn ember"
            ),
        ];
        foreach (var (act, wave, races) in table)
        {
            storyline.LastPassedLocation = act - 1;
            storyline.CurrentLocation.SetCurrentWave(wave);
            visit.Router.GoTo(RoutKeys.Hub.almanac);

            Assert.Equal(races.Split('|', StringSplitOptions.TrimEntries), Enumerable.Range(0, 4).Select(Race));
            visit.Router.GoBack();
        }

        string Race(int tab)
        {
            Stage.Click($"almanac/buttons[{tab}]");
            var items = Stage["availableContent"].Below<EnemyCollectionItem>().ToList();
            foreach (var item in items)
            {
                Stage.Click($"availableContent/{item.Node.Name}");
                Assert.Equal(visit.Texts($"{item.Node.Name}/title")[0], visit.Texts("titleText")[0]);
                Assert.NotEmpty(visit.Texts("statContainer"));
            }
            Assert.Equal(items.Count > 0, Stage.Find("enemyInfo") != null);
            if (items.Count > 0)
            {
                var chosen = visit.Texts("titleText");
                Stage.Click($"almanac/buttons[{tab}]");
                Assert.Equal(chosen, visit.Texts("titleText"));
            }
            return string.Join(
                ' ',
                items.Select(item => CardKeys.NameOf(item.Enemy.Key) + (item.Enemy.IsNew ? "!" : ""))
            );
        }
    }

    [Fact]
    public void An_enemy_whom_nobody_has_graded_has_the_grades_of_his_class()
    {
        visit.OpenHub();
        var newcomer = Visit.Get<CardsConfig>().Cards[0].Key;
        Visit.Get<MapsDataConfig>().Locations[0].Skins.Find(skin => skin.ViewId == "snatchers")!.ViewId = newcomer;

        visit.Router.GoTo(RoutKeys.Hub.almanac);
        Stage.Run(1);

        Assert.Equal(
            [newcomer, "crook"],
            Stage["availableContent"].Below<EnemyCollectionItem>().Select(item => item.Enemy.Key)
        );
        Assert.NotEmpty(visit.Texts("statContainer"));
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void New_enemies_are_announced_once_while_the_battle_waits(bool escapes)
    {
        visit.OpenHub(state => state.ActivitiesState.Storyline.LastPassedLocation = 3);
        Visit.Get<MapsDataConfig>().Locations[4].Waves[0].Steps.Add(new() { Type = ClassType.ProtectiveTower });
        visit.EnterBattle();
        visit.WaitFor(RoutKeys.Alerts.newEnemyAlert);
        Stage.Run(.5f);
        var first = visit.Texts("titleText");
        Stage.Click("nextButton");
        Assert.NotEqual(first, visit.Texts("titleText"));
        Assert.Equal(0, Loop.TimeScale);

        if (escapes)
            Stage.Press(Key.Escape);
        else
            Stage.Click("nextButton");
        Stage.Run(.5f);

        Assert.Equal((true, 1), (visit.IsAt(RoutKeys.Battle.main), Loop.TimeScale));
        Assert.Empty(Visit.Get<BattleManager>().CheckNewEnemies());
    }

    [Theory]
    [InlineData(-1, 0, "guard")]
    [InlineData(2, 5000, "guard")]
    [InlineData(3, 3000, "guard")]
    [InlineData(0, 0, "blade")]
    [InlineData(2, 5000, "guard", "mortar", 20)]
    public void Neither_the_first_act_nor_one_whose_enemies_are_known_by_their_cards_announces_anybody(
        int won,
        int points,
        string own,
        string tower = "post",
        int wave = 0
    )
    {
        visit.OpenHub(state =>
        {
            state.ActivitiesState.Storyline.LastPassedLocation = won;
            state.PlayerState.ArenaPoints = points;
            state.HeroesState.OpenHero(own);
            state.BuildingsState.OpenBuilding(tower);
            state.ActivitiesState.Storyline.SetLocationState(won + 1, wave);
        });
        visit.EnterBattle();
        Stage.Run(.5f);

        Assert.Contains(visit.State.ActivitiesState.Storyline.GetKnownEnemies(), enemy => enemy.IsNew);
        Assert.True(visit.IsAt(RoutKeys.Battle.main));
    }
}
