/*
 * Runs whole battles with their views, frame by frame, and checks that what is seen never bends
 * what is fought. The first test drops twelve guards on one spot, lets them spread and compares
 * the drawn places of the figures with the positions of their entities. The second plays one
 * battle twice, with the crowding of figures and the warm-up on and off, and compares the two
 * logs. Frames advance through Loop.Frame in the first and through the trial's own Run in the
 * second.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Tests.Battle;

public sealed class CrowdTests
{
    [Theory]
    [InlineData(22)]
    [InlineData(14)]
    public void A_dozen_on_one_spot_are_seen_apart_with_one_bar_and_keep_their_places(float x)
    {
        using var battle = new BattleTrial(new() { Player = PlayerKind.Nobody });
        // Without the enemy spawners nobody comes to fight, so the dozen has the field to itself.
        foreach (var opponent in battle.World.Having<SpawnEnemyCycle>())
            opponent.Destroy();
        var guard = new DataSet("config", "blueprints").Get<UnitBlueprintData>("units/guard").Needed();
        for (var i = 0; i < 12; i++)
            battle
                .World.CreateEntity(EntityType.Battle)
                .Set(new SpawnPlayerUnit(battle.State.CreateUnit(guard, true), 1, new Vector2(x, 13.75f)));
        Run(30);
        var figures = Scenes
            .All.SelectMany(scene => scene.Below<UnitMoveController>())
            .Select(walker => walker.Node.Need<UnitViewController>())
            .Where(figure => figure.Status != null && figure.Entity.Has<PlayerTag>())
            .ToList();
        // All get the same health, so the single bar counted below cannot come from a difference
        // in health.
        foreach (var figure in figures)
            figure.Entity.Get<Health>().SetValue(100);
        Run(120);

        Assert.Equal(12, figures.Count);
        // The entities stay within 1.05 of the row 13.75 they were put on, although their figures
        // are drawn apart.
        Assert.All(figures, figure => Assert.InRange(figure.Entity.Get<Position>().Value.Y, 12.7f, 14.8f));
        foreach (var (a, b) in from a in figures from b in figures where a != b select (a, b))
        {
            // Both axes count: 0.5 across and 0.7 up is apart enough, 1.0 across and 0.3 up is
            // not, and beyond 1.3 across the height no longer matters.
            var apart = Vector2.Abs(a.GetSize().Centre - b.GetSize().Centre);
            Assert.True(apart.X > 1.3f || apart is { X: > .45f, Y: > .6f }, $"Two figures are {apart} apart.");
        }
        Assert.Single(figures, figure => figure.Status!.Below<UnitHealthController>().Single().IsShown);

        // they march on and jostle, but nobody leaps, and all together change rows only a few times
        var sideways = 0f;
        for (var frame = 0; frame < 180; frame++)
        {
            var before = figures.ConvertAll(figure => figure.GetSize().Centre);
            Run(1);
            var steps = figures.Zip(before, (figure, place) => figure.GetSize().Centre - place).ToList();
            Assert.All(steps, step => Assert.InRange(step.Length(), 0, .1f));
            // Adds up the vertical steps of all figures over 180 frames, so a lasting jitter
            // between rows would break the limit of 4 even if each step were tiny.
            sideways += steps.Sum(step => Math.Abs(step.Y));
        }
        Assert.InRange(sideways, 0, 4);
    }

    [Fact]
    public void A_battle_owes_nothing_to_where_its_figures_are_seen_nor_to_a_warm_up()
    {
        Assert.Equal(Tell(isStaged: false), Tell(isStaged: true));

        static List<string> Tell(bool isStaged)
        {
            using var battle = new BattleTrial(new() { Points = 130, Deck = ["ember", "tumblers", "dune", "finch"] });
            var lines = new List<string>();
            _ = new BattleLog(battle.World, lines.Add);
            Scenes.All.SelectMany(scene => scene.Below<CrowdController>()).Single().On = isStaged;
            var units = DI.Need<IConfigsProvider>().GetConfig<BlueprintsConfig>().Needed();
            // An empty list is done at once, while the full one must still be loading when the
            // battle starts; otherwise the two runs would not differ in what is compared.
            var warmUp = new BlueprintsPreloader(units).Preload(
                isStaged ? units.InGameUnits.Select(unit => new UnitInfo(unit.Id, unit)) : []
            );
            Assert.Equal(!isStaged, warmUp.IsCompleted);
            battle.Run();
            Assert.True(warmUp.IsCompletedSuccessfully, $"{warmUp.Exception}");
            // A view whose entity is gone would be one that a late load had put on the stage after
            // its unit's end.
            Assert.DoesNotContain(Scenes.All.SelectMany(scene => scene.Below<UnitView>()), view => !view.Entity.Exists);
            return lines;
        }
    }

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame();
    }
}
