/*
 * Exercises entities, components, filters and systems against a fresh World, since xUnit builds a
 * new instance of the class for each test. Filters follow what is done to entities: completing or
 * breaking a component set raises Entered or Left, at once or, during a walk, when the outermost
 * walk ends. Systems run Step objects, whose delegates let each test script a pass. Listeners and
 * steps write to the shared log, so its order shows the order of calls.
 */
namespace Vendral.Engine.Tests;

public sealed class EntityTests : IDisposable
{
    readonly Context game = new();
    readonly World world = new();
    readonly List<string> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_handle_dies_with_its_entity_although_the_number_lives_on()
    {
        var old = world.New();
        old.Set(new Health { Value = 5 });
        old.Destroy();
        var heir = world.New();
        heir.Set(new Health { Value = 7 });

        // The number is reused but Age has gone from 1 to 2, which is how the old handle is told
        // from the heir.
        Assert.Equal((old.Id, 2), (heir.Id, heir.Age));
        // Passes only if every operand is false, so Try must also hand back a zeroed component,
        // not the heir's 7.
        Assert.False(old.Exists || old.Has<Health>() || old.Try<Health>(out var none) || none.Value != 0);
        Assert.False(default(Entity).Exists || default(Entity).Has<Health>());
        Assert.Throws<InvalidOperationException>(() => old.Get<Health>());
        // Destroying through a dead handle must do nothing, or it would take the heir with it.
        old.Destroy();
        Assert.True(heir.Exists);
    }

    [Fact]
    public void A_component_begins_and_ends_with_its_reset()
    {
        var entity = world.New();
        // Get adds the missing component and resets it, which creates the list. Remove resets it
        // again, and the reference kept here sees the list emptied.
        var list = entity.Get<Names>().List;
        list.Add("a");

        Assert.Equal(["a"], entity.Get<Names>().List);
        entity.Remove<Names>();
        Assert.Empty(list);
    }

    [Fact]
    public void A_reference_survives_thousands_of_additions()
    {
        // The reference points into the component storage. If growth copied the components to a
        // new array, the write of 9 below would land in the abandoned one.
        ref var health = ref world.New().Get<Health>();
        var first = world.Having<Health>().First();
        for (var i = 0; i < 3000; i++)
            world.New().Set(new Health());

        health.Value = 9;

        Assert.Equal(9, first.Get<Health>().Value);
    }

    [Fact]
    public void Rows_hold_the_components_in_their_places()
    {
        var filter = world.Filter([typeof(Health), typeof(Tag)]);
        var all = Enumerable.Range(0, 500).Select(_ => world.New()).ToArray();
        // Added from the highest number down, so that a component's place in storage differs from
        // its entity's number.
        foreach (var entity in all.Where(e => e.Id % 3 == 0).Reverse())
        {
            entity.Set(new Health { Value = entity.Id });
            entity.Get<Tag>();
        }

        // Each value equals its entity's number, so number 9 gives 9 - 8 = 1. A row pairing an
        // entity with another's component would leave something other than 1.
        foreach (var row in filter.Each<Health, Tag>())
            row.One.Value -= row.Entity.Id - 1;

        Assert.All(all, e => Assert.Equal(e.Id % 3 == 0 ? 1 : 0, e.Try<Health>(out var health) ? health.Value : 0));
    }

    [Fact]
    public void A_filter_keeps_the_order_of_entry()
    {
        var filter = world.Filter([typeof(Health), typeof(Tag)], typeof(Dead));
        var all = Enumerable.Range(0, 5).Select(_ => world.New()).ToArray();
        foreach (var i in new[] { 3, 1, 4, 0, 2 })
        {
            // The entity enters when Health completes the set; the second Get finds the component
            // there and must not enter it twice.
            all[i].Get<Tag>();
            all[i].Get<Health>();
            all[i].Get<Health>();
        }

        all[1].Get<Dead>();
        all[4].Destroy();
        Assert.Equal([all[3], all[0], all[2]], filter);
        // Losing Dead makes the entity match again, and it re-enters at the end instead of at its
        // former place.
        all[1].Remove<Dead>();

        Assert.Equal([all[3], all[0], all[2], all[1]], filter);
        Assert.Equal((4, all[3]), (filter.Count, filter.First));
        // The same types in another order give the same filter object, not a second one to keep up
        // to date.
        Assert.Same(filter, world.Filter([typeof(Tag), typeof(Health)], typeof(Dead)));
    }

    [Fact]
    public void Changes_to_a_walked_filter_wait_for_the_outermost_walk_also_when_it_throws()
    {
        var filter = world.Filter([typeof(Health)]);
        filter.Entered += e => log.Add($"+{e.Id}");
        filter.Left += e => log.Add($"-{e.Id}");
        var (a, b) = (world.New(), world.New());
        a.Get<Health>();
        b.Get<Health>();
        // Drops the entries logged when a and b entered, leaving only what the walk causes.
        log.Clear();
        var seen = new List<int>();

        Assert.Throws<TimeoutException>(() =>
        {
            foreach (var entity in filter)
            {
                seen.Add(entity.Id);
                if (entity == a)
                {
                    world.New().Get<Health>();
                    b.Destroy();
                    world.New().Get<Health>(); // takes over b's number
                    // The guest comes and goes within the walk, so it must appear neither in the
                    // log nor in the filter.
                    var guest = world.New();
                    guest.Get<Health>();
                    guest.Destroy();
                    // The end of this inner walk must not release the waiting changes, as the
                    // outer one is still going: Count stays 2 and no listener has run.
                    foreach (var _ in filter) { }
                    Assert.Equal((2, 0), (filter.Count, log.Count));
                    continue;
                }
                // The destroyed b is still visited, so code that walks a filter may meet dead
                // handles after destroying others.
                Assert.False(entity.Exists);
                // Leaving the foreach by an exception still disposes its enumerator, which is what
                // lets the waiting changes through.
                throw new TimeoutException();
            }
        });

        Assert.Equal([0, 1], seen);
        // Applied in the order they were made: number 2 enters, b leaves, and the new holder of
        // number 1 enters.
        Assert.Equal(["+2", "-1", "+1"], log);
        Assert.Equal([0, 2, 1], filter.Select(e => e.Id));
    }

    [Fact]
    public void Listeners_run_inside_the_call_and_see_the_component_filled()
    {
        Log.Written += line => log.Add(line.Text);
        var filter = world.Filter([typeof(Health)]);
        filter.Entered += e => log.Add($"+{e.Get<Health>().Value}");
        filter.Entered += _ => throw new InvalidOperationException("oh");
        filter.Left += e => log.Add($"-{e.Get<Health>().Value}");
        var entity = world.New();

        // Both listeners run before Set returns, hence "+3" and "oh" before "set". The value is
        // already stored when Entered is raised.
        entity.Set(new Health { Value = 3 });
        log.Add("set");
        // Overwriting raises no Entered. Left still reads the 4, so it is raised before the
        // component is reset.
        entity.Set(new Health { Value = 4 });
        entity.Remove<Health>();

        Assert.Equal(["+3", "oh", "set", "-4"], log);
        Assert.Equal(0, filter.Count);
    }

    [Fact]
    public void Groups_switch_at_their_turn_and_a_fault_stops_nothing()
    {
        Log.Written += line => log.Add(line.Text);
        var root = new Systems(world);
        var one = new Systems(world, "one");
        var two = new Systems(world, "two");
        var units = new Step(s =>
        {
            log.Add($"{s.Service}{s.Units.Count}");
            // Group one is already in its turn and finishes its steps, while two is off before its
            // turn comes. The second Run therefore logs nothing.
            root["one"].On = root["two"].On = false;
        });
        one.Add(units).Add(new Step(_ => throw new InvalidOperationException("oh"))).Add(new Step(_ => log.Add("c")));
        two.Add(new Step(_ => log.Add("never")));
        root.Add(one).Add(two).RemoveEach<Tag>();
        // Called once the groups are nested, so it also reaches the steps inside them. No Step
        // field takes the List<int>, and that is allowed.
        root.Inject(new Dictionary<Type, object> { [typeof(string)] = "a", [typeof(List<int>)] = new List<int>() });
        root.Init();
        var entity = world.New();
        entity.Get<Health>();
        entity.Get<Tag>();

        root.Run();
        root.Run();

        Assert.Equal(["a1", "oh", "c"], log);
        Assert.Equal((true, false), (entity.Has<Health>(), entity.Has<Tag>()));
    }

    [Fact]
    public void What_a_pass_completes_goes_on_in_the_next_frame()
    {
        var done = new Completion<bool>();
        // Runs up to the await at once, so the follower is already waiting when the pass sets the
        // completion.
        Follow().Forget();
        var root = new Systems(world).Add(new Step(_ => done.Set(true)));

        root.Run();
        Assert.Empty(log);
        Loop.Frame();

        Assert.Equal(["on"], log);

        async Task Follow()
        {
            await done;
            log.Add("on");
        }
    }

    [Fact]
    public void A_steady_pass_makes_no_garbage()
    {
        var living = world.Filter([typeof(Health)], typeof(Dead));
        var root = new Systems(world)
            .Add(
                new Step(_ =>
                {
                    foreach (var entity in living)
                    {
                        entity.Get<Health>().Value++;
                        entity.Get<Tag>();
                        if (entity.Id % 7 == 0)
                            entity.Destroy();
                    }
                    // Must stay outside the foreach: during a walk Count does not change, and this
                    // loop would never end.
                    while (living.Count < 1000)
                        world.New().Set(new Health());
                })
            )
            .RemoveEach<Tag>();
        // Warms up first, so that growing storage and other one-time allocations are over before
        // measuring.
        for (var i = 0; i < 100; i++)
            root.Run();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            root.Run();

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    struct Health
    {
        public int Value;
    }

    struct Tag;

    struct Dead;

    struct Names : IReset<Names>
    {
        public List<string> List;

        /// <summary>
        /// Called on a zeroed component, whose list is null, and again at removal; clearing keeps
        /// the list for reuse.
        /// </summary>
        public static void Reset(ref Names names)
        {
            if (names.List == null)
                names.List = [];
            else
                names.List.Clear();
        }
    }

    sealed class Step(Action<Step> run) : ISystem
    {
        /// <summary>
        /// Both fields stay null until the systems are injected and initialised, so only steps
        /// prepared that way may read them.
        /// </summary>
        [With(typeof(Health)), Without(typeof(Dead))]
        public readonly Filter Units = null!;
        public readonly string Service = null!;

        public void Run() => run(this);
    }
}
