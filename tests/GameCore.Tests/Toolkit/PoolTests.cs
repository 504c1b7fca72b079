/*
 * Checks the pools of nodes, components and plain items, and the handles that load templates,
 * pictures and scenes. The constructor writes a small template into a temporary folder and starts
 * the stage on it, so that tests load real content from disk. PoolSpark and Coin record what a
 * pool does to them, and the tests compare these records with the state of the objects after
 * taking, returning, destroying and disposing.
 */
using Vendral.GameCore.Core;
using Vendral.Toolkit.Pools;

namespace Vendral.GameCore.Tests.Core;

public sealed class PoolTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;

    public PoolTests()
    {
        // The template has to lie in the folder that the stage gets as its content, and Know makes
        // the classes of this assembly available, so that PoolSpark in the markup can be found.
        Directory.CreateDirectory(Path.Combine(folder, "views"));
        File.WriteAllText(Path.Combine(folder, "views/spark.xml"), """<Node name="spark" is="PoolSpark"/>""");
        stage = new(content: folder);
        Templates.Know(typeof(PoolTests).Assembly);
    }

    public void Dispose()
    {
        // The stage goes first, since it works on the folder that is deleted next.
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_rented_object_comes_back_as_new()
    {
        var pools = new PoolManager();
        var template = Templates.Build("views/spark");
        var field = new Node("field") { Place = new(10, 0) };
        // With the template switched off, the stocked copy is first enabled by SpawnObject, which
        // the count of 1 below shows.
        template.Active = false;
        pools.WarmPool(template, 1);
        Assert.Throws<InvalidOperationException>(() => pools.WarmPool(template, 1));

        // The position is meant in world space: the parent stands at (10, 0), yet World is (3, 4).
        var spark = pools.SpawnObject(template, new(3, 4), 90, field);
        Assert.Equal((field, new Vector2(3, 4), 1), (spark.Parent, spark.World, spark.Get<PoolSpark>()!.Enablings));
        spark.Scale = new(2);
        // The one stocked object is out, so the pool has to make a second.
        pools.SpawnObject(template, false);
        Assert.Equal(2, pools.GetCountSize(template));

        Assert.True(pools.ReleaseObject(spark));
        Assert.False(pools.ReleaseObject(spark));
        // Parent, place, angle and scale must all be back at their defaults, because the next
        // caller gets this very object.
        Assert.Equal(
            (pools.Root, default, 0, Vector2.One, false),
            (spark.Parent, spark.World, spark.Angle, spark.Scale, spark.Active)
        );
        Assert.Same(spark, pools.SpawnObject(template));
        Assert.Equal(0, pools.GetCountSize(field));
    }

    [Fact]
    public void A_pool_survives_what_happens_to_its_objects()
    {
        var pools = new PoolManager();
        var template = Templates.Build("views/spark");
        var lost = pools.SpawnObject(template);
        var kept = pools.SpawnObject(template);
        pools.ReleaseObject(lost);
        // Destroyed while it rests in the pool. The next spawn has to notice that, log it and
        // still hand out a living object.
        lost.Destroy();
        var next = pools.SpawnObject(template);
        Assert.False(next.Gone);
        Assert.Contains(stage.Lines, l => l.Text == "из пула был уничтожен объект, созданный от spark!!!");

        Scenes.Load("next");
        // Takes a spawned object where the template could be expected, and still empties the pool
        // made from that template.
        pools.ClearObjects(kept);
        Assert.True(next.Gone);
        Assert.Equal(0, pools.GetAllCountSize());
        pools.SpawnObject(template);
        Assert.Equal(1, pools.GetCountSize(template));
        pools.ClearAllObjectsFromPool();
        Assert.Empty(pools.Root.Children);
    }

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
        // The items went back in the order a, b and the last one returned is the first to leave.
        Assert.Same(b, pool.TakeItem());
        // Disposing destroys a, which rests in the pool, but not b, which is out. Returning b
        // afterwards neither destroys it nor switches it off.
        pool.Dispose();
        pool.PutItem(b);
        Assert.Equal((true, false, true), (a.Node.Gone, b.Node.Gone, b.Node.Active));
    }

    [Fact]
    public void A_handle_lets_go_what_it_took()
    {
        var spark = new AddressableGameObject("views/spark");
        // The handle keeps what it has loaded until Dispose, so a second Load gives the same
        // object and a Load after Dispose builds a new one.
        var built = spark.Load()!;
        Assert.Same(built, spark.Load());
        spark.Dispose();
        Assert.True(built.Gone);
        Assert.NotSame(built, spark.Load());
        Assert.Null(new AddressableGameObject("").Load());
        Assert.Null(new AddressableGameObject("views/none").Load());

        // The variable changes only when the new handle points elsewhere: the same path keeps the
        // old handle, another path replaces it.
        var (old, same) = (spark, new AddressableGameObject("views/spark"));
        AddressablesUtils.CreateOrUpdateAsset(ref spark!, same);
        Assert.Same(old, spark);
        AddressablesUtils.CreateOrUpdateAsset(ref spark!, new("views/other"));
        Assert.NotSame(old, spark);
    }

    [Fact]
    public void Items_are_handed_out_in_turn_and_a_pool_grows_by_one()
    {
        var made = 0;
        var pool = new ObjectPool<string>(() => $"{++made}", 3);

        // The turn begins behind the first item, so a stock of 1, 2, 3 is handed out as 2, 3, 1.
        // The fourth request finds nothing free and makes 4.
        string[] items = [pool.GetItem(), pool.GetItem(), pool.GetItem(), pool.GetItem()];
        pool.ReleaseItem(items[0]);
        pool.ReleaseItem(items[1]);
        // Item 2 has already been returned, so this only logs a line and leaves the turn as it
        // was: 2 and 3 come next.
        pool.ReleaseItem(items[0]);

        Assert.Equal(["2", "3", "1", "4", "2", "3"], [.. items, pool.GetItem(), pool.GetItem()]);
        Assert.Equal((4, 4), (pool.Count, pool.CountUsedItems));
        Assert.Equal("This object pool does not contain the item provided: 2", Assert.Single(stage.Lines).Text);
    }

    [Fact]
    public void Plain_items_take_after_their_prototype_and_come_back_only_once()
    {
        var pool = new ItemPool<Coin>(new() { Worth = 5 }, 1);
        // The stock is one, so the second item is made on demand. Both get their 5 through
        // ApplyPrototype.
        var (stocked, fresh) = (pool.TakeItem(), pool.TakeItem());
        Assert.Equal((5, 5), (stocked.Worth, fresh.Worth));

        pool.PutItem(stocked);

        Assert.True(stocked.Rests);
        Assert.Throws<InvalidOperationException>(() => pool.PutItem(stocked));
    }

    [Fact]
    public void Handles_of_one_picture_share_it_and_let_go_by_themselves()
    {
        File.WriteAllText(
            Path.Combine(folder, "icons.svg"),
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><g id="gold"><circle r="5"/></g></svg>"""
        );
        var pattern = new AddressableSpriteFromNamedAtlas("icons", "gold");
        var gold = pattern.Load();
        // The new instance holds nothing until it loads for itself, although the pattern has
        // already loaded the same picture.
        var view = pattern.TransientInstance;
        Assert.False(view.AssetExist());

        Sprite? shown = null;
        Show().Forget();
        stage.Until(() => shown != null);
        view.Dispose();
        // A second Dispose must not take away the pattern's share, so the picture loaded
        // afterwards is still the same one.
        view.Dispose();

        Assert.Same(gold, shown);
        Assert.Same(gold, view.Load());
        var lacking = new AddressableSpriteFromNamedAtlas("icons", "lead");
        // Exists is true although the atlas has no such picture; that shows only when Load returns
        // null.
        Assert.Equal((true, null), (lacking.Exists(), lacking.Load()));
        Assert.False(new AddressableSpriteFromNamedAtlas("icons", "").Exists());

        async Task Show() => shown = await view.LoadAsync();
    }

    [Fact]
    public void A_scene_handle_opens_its_scene_alone_or_beside_the_others_and_closes_it()
    {
        var (game, overlay) = (new AddressableSceneAsset("game"), new AddressableSceneAsset("views/spark"));
        // Has to be set before Load for the overlay to open beside the game scene instead of
        // alone.
        overlay.SetLoadSceneMode(LoadSceneMode.Additive);

        game.Load();
        overlay.Load();
        Assert.Equal(["game", "views/spark", "persistent"], Scenes.All.Select(s => s.Name));
        overlay.Release();

        Assert.Equal(["game", "persistent"], Scenes.All.Select(s => s.Name));
    }

    sealed class Coin : IPoolItem
    {
        public int Worth;
        public bool Rests;

        public void ApplyPrototype(IPoolItem prototype) => Worth = ((Coin)prototype).Worth;

        public void Disable() => Rests = true;
    }
}

public sealed class PoolSpark : Component, IPoolActivityItem
{
    /// <summary>
    /// Is 1 while the item is taken and 0 while it rests, whereas Enablings only grows.
    /// </summary>
    public int Activities;
    public int Enablings;

    public void Activate() => Activities++;

    public void Deactivate() => Activities--;

    protected override void Enabled() => Enablings++;
}
