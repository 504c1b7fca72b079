/*
 * Measures the entity store in two ways. First it adds speeds to places in two plain arrays and
 * through a filter, and compares the best times. Then it adds and removes a component on 100,000
 * entities, before and after a hundred unrelated filters are registered, to show whether filters
 * that don't concern a component slow its changes.
 */
namespace Vendral.Benchmarks;

/// <summary>Walking a filter against a loop over plain arrays, and what it costs to add and remove components.</summary>
sealed class Entities : IMeasurement
{
    const int Count = 100_000;

    record struct Place(Vector2 Value);

    record struct Speed(Vector2 Value);

    struct Stunned;

    struct Other<T>;

    public void Run(Report report)
    {
        using var world = new World();
        var moving = world.Filter([typeof(Place), typeof(Speed)]);
        var all = Enumerable.Range(0, Count).Select(_ => world.New()).ToArray();
        foreach (var entity in all)
        {
            entity.Set(new Place());
            entity.Set(new Speed(Vector2.One));
        }
        var (places, speeds) = (new Place[Count], new Speed[Count]);

        var plain = Cost.OfEach(5000, () => Move(places, speeds));
        var walk = Cost.OfEach(5000, () => Move(moving));
        report.Note("two plain arrays of 100,000", plain.Best, "ms");
        report.AtMost("a filter of two components, against that", walk.Best / plain.Best, 4, "times");
        report.AtMost("garbage of the walk", walk.Garbage, 0, "bytes");

        // One filter that does know Stunned exists before both timings, so each of them includes
        // the upkeep of a filter that is concerned.
        world.Filter([typeof(Place), typeof(Stunned)]);
        var few = Cost.OfEach(100, () => StunAndWake(all));
        // Each turn wraps the last type once more, Other<int>, then Other<Other<int>>, and so on,
        // which yields a hundred distinct component types.
        for (var (i, other) = (0, typeof(int)); i < 100; i++)
            world.Filter([typeof(Place), other = typeof(Other<>).MakeGenericType(other)]);
        var many = Cost.OfEach(100, () => StunAndWake(all));
        // Milliseconds for all entities become nanoseconds for one: 2 ms would be 2e6 / 100,000 =
        // 20 ns for adding and removing together.
        report.Note("adding and removing a component", few.Best * 1e6 / Count, "ns");
        report.AtMost("the same beside 100 filters that do not know it", many.Best / few.Best, 1.5, "times");
        report.AtMost("garbage of adding and removing", many.Garbage, 0, "bytes");
    }

    static void Move(Place[] places, Speed[] speeds)
    {
        for (var i = 0; i < places.Length; i++)
            places[i].Value += speeds[i].Value;
    }

    static void Move(Filter moving)
    {
        foreach (var row in moving.Each<Place, Speed>())
            row.One.Value += row.Two.Value;
    }

    static void StunAndWake(Entity[] all)
    {
        foreach (var entity in all)
            entity.Set(new Stunned());
        foreach (var entity in all)
            entity.Remove<Stunned>();
    }
}
