/*
 * Checks which counter a dropped reward flies to, how many icons fly and when they arrive. The
 * constructor starts a feature storage with only the drop item feature and a canvas layer as root,
 * then runs the stage briefly so that the system exists before it is read. Counter hangs receivers
 * into that layer, and each arrival adds a name to the delivered list, which the tests compare
 * after running the stage.
 */
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.GameCore.Tests;

public sealed class DropItemTests : IDisposable
{
    readonly Stage stage = new();
    readonly DropItemSystem system;
    readonly Sprite coin = Sprite.Parse("art/icons#gold");
    readonly List<string> delivered = [];
    readonly Node layer = new("layer");

    public DropItemTests()
    {
        layer.Add<Canvas>();
        var features = new FeatureStorage(new DropItemSystemFeature(new()));
        VNGC.InternalInit(features);
        features.Initialize(new() { DropItemSystemsRoot = layer }).Forget();
        stage.Run(.1f);
        system = features.DropItemSystem()!;
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Icons_arrive_one_by_one_at_the_counter_wherever_it_is_by_then()
    {
        var counter = Counter("gold", new(300, 0));
        system.DropItem(new("gold", coin, new(500, 400), 5, 5) { PauseBetweenItems = -1 }, maxItemsAmount: -1);
        Loop.TimeScale = 0;

        // At 1.55 s nothing has arrived, at 1.65 s one icon has and at 2.05 s all five, though the
        // time scale is 0. The counter moves just before the first arrival, so an icon still
        // aiming at the old place would miss the range below.
        stage.Run(1.55f);
        Assert.Empty(delivered);
        counter.Node.Place = new(-300, 100);
        stage.Run(.03f);
        Assert.InRange(Vector2.Distance(layer.Children[^5].World, counter.Node.World), 0, 100);
        stage.Run(.07f);
        Assert.Single(delivered);
        stage.Run(.4f);
        Assert.Equal(5, delivered.Count);
        Assert.DoesNotContain(layer.Children, c => c.Name == "DropItem");
        Assert.Empty(stage.Errors);
    }

    /// <summary>
    /// Of 20 icons 15 fly, and the 5 of a second drop add nothing while those are under way; an
    /// override of 20 passes that limit.
    /// </summary>
    [Theory]
    [InlineData(20, 0, 15)]
    [InlineData(3, 0, 3)]
    [InlineData(3, 20, 20)]
    public void Only_so_many_are_in_the_air(int count, int overrideCount, int flying)
    {
        Counter("gold", default);
        system.DropItem(new("gold", coin, default, count, count), overrideItemsCount: overrideCount);
        if (flying >= 15)
            system.DropItem(new("gold", coin, default, 5, 5));

        stage.Run(5);

        Assert.Equal(flying, delivered.Count);
    }

    [Fact]
    public void The_frameworks_drops_find_the_counter_of_their_kind()
    {
        foreach (var kind in new[] { "Soft", "Hard" })
            new Node(kind, layer).Add(new CoreDropItemReceiver { Kind = kind }).OnItemDelivered += () =>
                delivered.Add(kind);

        system.DropItem(new CoreDropItemData("Soft", coin, default, 2, 2));
        stage.Run(2);

        Assert.Equal(["Soft", "Soft"], delivered);
    }

    [Fact]
    public void The_newest_counter_that_is_shown_gets_the_reward()
    {
        Counter("gold", default);
        var page = Counter("gold", default, "page");
        // The latest counter has another tag, so it must not win over the page.
        Counter("key", default);
        system.DropItem(new("gold", coin, default));
        stage.Run(2);
        page.Node.Active = false;
        system.DropItem(new("gold", coin, default));
        stage.Run(2);

        Assert.Equal(["page", "gold"], delivered);
    }

    DropItemReceiver Counter(string tag, Vector2 place, string? name = null)
    {
        var receiver = new Node(name ?? tag, layer) { Place = place }.Add(new DropItemReceiver { DropTag = tag });
        // Two counters may share a tag, so the node's name tells them apart.
        receiver.OnItemDelivered += () => delivered.Add(receiver.Node.Name);
        return receiver;
    }
}
