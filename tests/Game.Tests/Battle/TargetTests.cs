/*
 * Tests how skills find targets: filters, reach, ordering, holding on to a target, areas of effect
 * and the final selection. Unit builds entities from words such as "foe dead", and most tests run
 * a single filter, ordering or action on them without any battle frames. Several compare against
 * the order in which units were created, so that order matters.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class TargetTests : IDisposable
{
    readonly Context game = new();
    readonly World world = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("friend", true, false, true, false, true)]
    [InlineData("foe", false, true, true, false, true)]
    [InlineData("foe dead", false, true, false, true, true)]
    [InlineData("foe dead gone", false, true, false, false, true)]
    [InlineData("foe castle", false, true, true, false, false)]
    [InlineData("nobody", false, true, true, false, true)]
    public void Filters_tell_sides_the_living_and_castles(
        string target,
        bool allied,
        bool enemy,
        bool alive,
        bool dead,
        bool noCastle
    )
    {
        var invoker = Unit("friend");
        var entity = Unit(target);

        bool Passes(TargetFilter filter) => filter.Create(null).Check(entity, default, invoker);

        // The sides are told by tags, and a unit with neither tag counts as an enemy of the
        // friend. One that is marked for destruction is neither living nor dead to these filters.
        Assert.Equal(
            (allied, enemy, alive, dead, noCastle),
            (
                Passes(new SquadFilter { ConflictSide = ConflictSideType.Allied }),
                Passes(new SquadFilter { ConflictSide = ConflictSideType.Enemy }),
                Passes(new LivingStatusFilter()),
                Passes(new LivingStatusFilter { TargetLivingStatus = LivingStatusType.OnlyDead }),
                Passes(new ExcludeShipFilter())
            )
        );
    }

    /// <summary>A shared filter may look at nothing that does not tell parties apart.</summary>
    [Fact]
    public void One_of_each_party_answers_for_all_of_it()
    {
        string[] kinds = ["friend", "foe", "foe castle", "foe dead", "foe dead gone", "nobody", "friend castle dead"];
        var units = Enumerable.Range(0, 3 * kinds.Length).Select(i => Unit(kinds[i % kinds.Length])).ToList();
        // The number of kinds is odd, so the three units of a kind alternate between the lines and
        // every kind occurs on both.
        for (var i = 0; i < units.Count; i++)
            units[i].Set(new AssignedLine(i % 2));
        var muster = new Muster();
        muster.Add(world.Filter([typeof(Position)]));
        TargetFilter[] shared =
        [
            new SquadFilter { ConflictSide = ConflictSideType.Allied },
            new SquadFilter { ConflictSide = ConflictSideType.Enemy },
            new LivingStatusFilter(),
            new LineFilter(),
            new ExcludeShipFilter(),
        ];
        foreach (var invoker in units)
        foreach (var filter in shared)
        {
            var filters = new TargetFilterTasksContainer { filter.Create(null) };
            var found = new Candidates([]);
            muster.Select(filters, default, invoker, found);
            var list = new List<Entity>();
            found.CopyTo(list);
            // The muster must find the same units in the same order as asking the filter about
            // every unit in turn.
            Assert.Equal(units.Where(unit => filters[0].Check(unit, default, invoker)), list);
        }
    }

    [Theory]
    [InlineData(9, 0, true)]
    [InlineData(-9, 0, true)]
    [InlineData(10, 0, false)]
    [InlineData(0, 3.9, true)]
    [InlineData(0, -4.5, false)]
    [InlineData(4.8, 4.8, true)] // the reach at 45 degrees is 7
    [InlineData(5, 5, false)]
    public void The_reach_is_an_ellipse(float x, float y, bool isIn) =>
        Assert.Equal(isIn, PositionUtils.InRangeEllipsoid(default, new(x, y), 10, 4));

    [Fact]
    public void Later_orderings_only_break_ties_and_the_rest_keeps_its_order()
    {
        var invoker = Unit("friend");
        var units = new (float Health, float X)[] { (5, 3), (2, 2), (2, -1), (5, 3), (2, 1) }
            .Select(u =>
            {
                var unit = Unit("foe", u.X);
                unit.Set(new Health(u.Health));
                return unit;
            })
            .ToArray();
        var byHealth = new OrderByHealth { OrderingType = OrderingType.Descending };

        // Health puts 0 and 3 in front. Among the units with 2, distance gives 1, 1 and 2, so
        // units 2 and 4 tie and keep their order before unit 1.
        Assert.Equal([0, 3, 2, 4, 1], Order(byHealth, new OrderByDistance()));
        Assert.Equal([0, 3, 1, 2, 4], Order(byHealth));
        Assert.Equal([0, 1, 2, 3, 4], Order());

        int[] Order(params TargetOrdering[] orderings)
        {
            var container = new TargetOrderingTasksContainer();
            foreach (var ordering in orderings)
                container.Add(ordering.Create(null));
            // Ordering changes the list in place, so each call works on a copy.
            var list = units.ToList();
            container.ApplyFilter(list, invoker);
            return [.. list.Select(u => Array.IndexOf(units, u))];
        }
    }

    [Fact]
    public void A_skill_holds_on_to_its_target_while_the_best_stands_right_beside_it()
    {
        var (a, near, far) = (Unit("foe", 0), Unit("foe", 0.3f), Unit("foe", 1));
        var targets = new Targets();
        Assert.Equal(default, targets.GetTarget());

        targets.SetTargets([a, near, far]);
        Assert.Equal(a, targets.GetTarget());
        // The new best is 0.3 away from the held target, which is too close to be worth a change.
        // The next one is 1 away and takes over.
        targets.SetTargets([near, a]);
        Assert.Equal(a, targets.GetTarget());
        targets.SetTargets([far, a]);
        Assert.Equal(far, targets.GetTarget());
        far.Destroy();
        // A destroyed target gives way to the next one in the list without a new search, and an
        // empty or used-up list yields the default entity.
        Assert.Equal(a, targets.GetTarget());
        a.Destroy();
        Assert.Equal(default, targets.GetTarget());
    }

    [Fact]
    public void Those_behind_the_nearest_are_sorted_late_as_they_stood_at_the_search()
    {
        List<Entity> units = [Unit("foe", 3), Unit("foe", -1), Unit("foe", 2), Unit("foe", 1)];
        var spare = new Stack<Candidates>();
        var candidates = new Candidates(spare);
        foreach (var unit in units)
            candidates.Add(unit, unit.Get<Position>());
        var (left, right) = (world.New(), world.New());
        left.Get<Targets>().SetByDistance(candidates, default);
        right.Get<Targets>().SetByDistance(candidates, new(9, 0));
        // Units 1 and 3 are both at distance 1 from the origin, and the one added first wins.
        Assert.Equal((4, units[1]), (left.Get<Targets>().Count, left.Get<Targets>().GetTarget()));

        units[0].Set(new Position(default));
        units[1].Destroy();

        Assert.Equal(units[3], left.Get<Targets>().GetTarget());
        // Sorted by the stored places, unit 0 stays last though it now stands at the origin. This
        // list still contains the destroyed unit, while GetTarget passes over it.
        Assert.Equal([units[1], units[3], units[2], units[0]], left.Get<Targets>().All.ToArray());
        // Both Targets share the candidates, which return to the spare stack once and not before
        // the last user has let go. Left has sorted its own list by now, so the destruction of
        // right frees them.
        Assert.Empty(spare);
        right.Destroy();
        Assert.Equal([candidates], spare);
    }

    /// <summary>Of targets at these places, the first one straight ahead, with the invoker at the origin.</summary>
    [Theory]
    [InlineData("circle", "2,0 0,2")]
    [InlineData("cone", "2,0")]
    [InlineData("square", "2,0 -2,1")]
    [InlineData("behind", "")]
    [InlineData("behind, facing left", "2,0 -2,1")]
    [InlineData("around", "2,0 3,0 0,2")]
    [InlineData("cast", "-2,1 -4,0")]
    public void Areas(string area, string selected)
    {
        var skill = world.New();
        var invoker = Unit(area.EndsWith("left") ? "foe" : "friend");
        // Attached to the invoker before the action runs.
        _ = new Puppet(invoker);
        var places = new Vector2[] { new(2, 0), new(3, 0), new(0, 2), new(-2, 1), new(-4, 0) };
        skill
            .Get<Targets>()
            .SetTargets([
                .. places.Select(p =>
                {
                    var unit = Unit("foe");
                    unit.Set<Position>(p);
                    return unit;
                }),
            ]);
        new SkillBlueprint(SkillType.Base, new(), null).SetupEntity(skill, world);
        // A cast position becomes the centre in place of the first target: (-2, 1) and (-4, 0) lie
        // within 2.9 of (-3, 0).
        if (area == "cast")
            skill.Get<ManualActivation>().SetPositionToActivate(new(-3, 0), 0);
        // The square is centred on the invoker and reaches 2.5 to either side and 1.5 up and down,
        // so (2, 0) and (-2, 1) are in. The circle leaves out (-2, 1), whose distance is 2.24.
        ActionComponent action = area switch
        {
            "circle" => new RangeAreaSelectTargetsAction { Range = 2.1f },
            "cone" => new ConeAreaSelectTargetsAction { Range = 3, Angle = 180 },
            "square" => new SquareAreaSelectTargetsAction { Width = 5, Range = 3 },
            "behind" or "behind, facing left" => new SquareAreaSelectTargetsAction
            {
                Width = 5,
                Range = 3,
                DirectionType = TargetDirectionType.Back,
            },
            _ => new RangeAreaSelectAroundTargetAction { Range = 2.9f },
        };
        // An action that selects nobody answers false, which for a skill means it is not done yet.
        Assert.Equal(selected != "", action.Create(null).Execute(invoker, skill, world));
        var found = new List<string>();
        foreach (var target in skill.Get<SelectedTargets>())
            found.Add($"{target.Get<Position>().Value.X},{target.Get<Position>().Value.Y}");
        Assert.Equal(selected, string.Join(' ', found));
    }

    [Fact]
    public void A_selection_passes_over_those_that_are_gone()
    {
        var units = Enumerable.Range(0, 3).Select(i => Unit("foe", i)).ToArray();
        var selected = new SelectedTargets();
        selected.Init(units);
        // Destroyed after Init, so it is the walk that has to leave it out.
        units[1].Destroy();

        var seen = new List<Entity>();
        foreach (var unit in selected)
            seen.Add(unit);

        Assert.Equal([units[0], units[2]], seen);
    }

    /// <summary>
    /// Turns each word into a tag, and a word it does not know, such as "nobody", adds none.
    /// Destroy is added as a plain tag here, so the entity stays in the world for the filters to
    /// judge.
    /// </summary>
    Entity Unit(string what, float x = 0)
    {
        var unit = world.New();
        unit.Set(new Position(new(x, 0)));
        foreach (var word in what.Split(' '))
            _ = word switch
            {
                "friend" => Tag<PlayerTag>(),
                "foe" => Tag<AITag>(),
                "dead" => Tag<DeadTag>(),
                "gone" => Tag<Destroy>(),
                "castle" => Tag<CastleTag>(),
                _ => false,
            };
        return unit;

        bool Tag<T>()
            where T : struct
        {
            // Getting a component that is missing adds it, so the call alone sets the tag. The
            // returned value just gives the switch arms a common type.
            unit.Get<T>();
            return true;
        }
    }
}
