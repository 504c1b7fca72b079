/*
 * Checks the object pools and the handles of loaded templates on a Stage whose content is a
 * temporary folder. The constructor writes one template, views/spark, whose node carries a
 * PoolSpark; the tests build it, rent copies and give them back. PoolSpark counts the calls it
 * receives, which shows whether a pool woke or told an object as often as it should.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class PoolTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;

    public PoolTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "views"));
        File.WriteAllText(Path.Combine(folder, "views/spark.xml"), """<Node name="spark" is="PoolSpark"/>""");
        stage = new(content: folder);
        // The template names its component only as text, so the assembly that holds PoolSpark must
        // be made known before a test builds the template.
        Templates.Know(typeof(PoolTests).Assembly);
    }

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The template is inactive, yet a rented copy is enabled exactly once. The position is in
    /// world units: under a parent at (10, 0) the copy still stands at (3, 4). Giving it back
    /// undoes parent, place, angle and scale, and a second release returns false, so one object
    /// cannot lie in the pool twice.
    /// </summary>
    [Fact]
    public void A_rented_object_comes_back_as_new()
    {
        var pools = new PoolManager();
        var template = Templates.Build("views/spark");
        var field = new Node("field") { Place = new(10, 0) };
        template.Active = false;
        pools.WarmPool(template, 1);
        Assert.Throws<InvalidOperationException>(() => pools.WarmPool(template, 1));

        var spark = pools.SpawnObject(template, new(3, 4), 90, field);
        Assert.Equal((field, new Vector2(3, 4), 1), (spark.Parent, spark.World, spark.Get<PoolSpark>()!.Enablings));
        spark.Scale = new(2);
        // The count covers rented objects too: the warmed one, which is out, and a second made
        // because none was left.
        Assert.Equal(2, Count(pools, template, pools.SpawnObject(template, false)));

        Assert.True(pools.ReleaseObject(spark));
        Assert.False(pools.ReleaseObject(spark));
        Assert.Equal(
            (pools.Root, default, 0, Vector2.One, false),
            (spark.Parent, spark.World, spark.Angle, spark.Scale, spark.Active)
        );
        Assert.Same(spark, pools.SpawnObject(template));
        Assert.Equal(0, pools.GetCountSize(field));
    }

    /// <summary>
    /// A pooled object may be destroyed from outside; the pool must then log it and hand out a
    /// living one.
    /// </summary>
    [Fact]
    public void A_pool_survives_what_happens_to_its_objects()
    {
        var pools = new PoolManager();
        var template = Templates.Build("views/spark");
        var lost = pools.SpawnObject(template);
        var kept = pools.SpawnObject(template);
        pools.ReleaseObject(lost);
        lost.Destroy();
        var next = pools.SpawnObject(template);
        Assert.False(next.Gone);
        Assert.Contains(stage.Lines, l => l.Text == "из пула был уничтожен объект, созданный от spark!!!");

        Scenes.Load("next");
        // Takes a rented copy instead of the template and clears the whole pool that copy came
        // from, so next is gone as well.
        pools.ClearObjects(kept);
        Assert.True(next.Gone);
        Assert.Equal(0, pools.GetAllCountSize());
        Assert.Equal(1, Count(pools, template, pools.SpawnObject(template)));
        pools.ClearAllObjectsFromPool();
        Assert.Empty(pools.Root.Children);
    }

    /// <summary>
    /// The object put back last is taken first, hence b. Dispose destroys only what lies in the
    /// pool: a goes, while b is out and survives, and putting it back afterwards leaves it
    /// untouched and active.
    /// </summary>
    [Fact]
    public void A_pool_of_views_tells_them_when_they_come_and_go()
    {
        var template = Templates.Build<PoolSpark>("views/spark");
        var pool = new ComponentActivityPool<PoolSpark>(template, 2);
        var list = new Node("list");
        var (a, b) = (pool.TakeItem(list), pool.TakeItem());
        Assert.Equal((list, 1, 1), (a.Node.Parent, a.Activities, a.Enablings));
        pool.PutItems([a, b]);
        Assert.Equal((0, false), (a.Activities, a.Node.Active));
        Assert.Same(b, pool.TakeItem());
        pool.Dispose();
        pool.PutItem(b);
        Assert.Equal((true, false, true), (a.Node.Gone, b.Node.Gone, b.Node.Active));
    }

    [Fact]
    public void A_handle_lets_go_what_it_took()
    {
        var spark = new AddressableGameObject("views/spark");
        var built = spark.Load()!;
        Assert.Same(built, spark.Load());
        spark.Dispose();
        Assert.True(built.Gone);
        Assert.NotSame(built, spark.Load());
        Assert.Null(new AddressableGameObject("").Load());
        Assert.Null(new AddressableGameObject("views/none").Load());

        var (old, same) = (spark, new AddressableGameObject("views/spark"));
        // A handle with the same address keeps the old object and what it has loaded; only a
        // different address replaces it.
        AddressablesUtils.CreateOrUpdateAsset(ref spark!, same);
        Assert.Same(old, spark);
        AddressablesUtils.CreateOrUpdateAsset(ref spark!, new("views/other"));
        Assert.NotSame(old, spark);
    }

    /// <summary>
    /// The unused last parameter lets a caller spawn inside the argument list, so that the spawn
    /// happens before the count.
    /// </summary>
    static int Count(PoolManager pools, Node template, Node _) => pools.GetCountSize(template);
}

public sealed class PoolSpark : Component, IPoolActivityItem
{
    /// <summary>
    /// Goes up and down, so 0 means that arrivals and departures balance, while Enablings only
    /// grows.
    /// </summary>
    public int Activities;
    public int Enablings;

    public void Activate() => Activities++;

    public void Deactivate() => Activities--;

    protected override void Enabled() => Enablings++;
}
