/*
 * Checks the two ways in which pools let go of what they hold: by number and by time. A container
 * makes a pool for an asset through the function that it is given, and lends and takes back by
 * asset name. Home supplies the clock that the tests move by hand and the list of errors.
 */
using Vendral.Game.Checks;
using Vendral.Game.Pools;
using Vendral.Game.Tests.Meta;
using Vendral.Toolkit.AssetPools;

namespace Vendral.Game.Tests.App;

public sealed class AssetPoolTests : IDisposable
{
    const string Template = "views/effects/explosion";

    readonly Home home = new();

    public void Dispose() => home.Dispose();

    [Fact]
    public void Any_number_is_lent_but_only_so_many_are_kept()
    {
        Templates.Know(typeof(GameChecks).Assembly);
        var root = new Node();
        var pools = new PoolContainer(asset => new ParticleEffectsPool(asset, root, maxPoolCount: 2));
        var lent = Enumerable.Range(0, 3).Select(_ => pools.Rent<Node>(Template)!).ToList();
        Assert.All(lent, node => Assert.True(node.Below<Emitter>().First().Playing));

        foreach (var node in lent)
            pools.Return(node.Get<IPoolItem>()!.AssetGuid, node);

        // With room for two, the third node to come back is destroyed and reported as an error.
        Assert.Equal(lent[..2], root.Children);
        Assert.True(lent[2].Gone);
        Assert.Contains("Reached Max PoolSize", Assert.Single(home.Errors));
        Assert.Same(lent[0], pools.Rent<Node>(Template));
        Assert.Null(pools.Rent<Node>("no such template"));
        pools.Dispose();
        // Disposing also destroys the node that is lent out at that moment.
        Assert.All(lent, node => Assert.True(node.Gone));
    }

    [Fact]
    public void A_pool_that_nobody_asks_for_ends_in_its_time()
    {
        var pools = new ExpiringPoolContainer(asset => new AudioAssetPool(asset), new(1));
        var (wanted, forgotten) = ("sounds/tap", "sounds/coin");
        var clip = pools.Rent<Clip>(wanted);
        Assert.NotNull(pools.Rent<Clip>(forgotten));

        pools.MarkPoolsExpired(10, 20);
        home.Clock.Pass(9);
        Assert.True(pools.HasPool(forgotten));
        // This rent at 9 puts off the end of the wanted pool. At 19 only the forgotten one is
        // gone.
        Assert.Same(clip, pools.Rent<Clip>(wanted));
        home.Clock.Pass(10);

        Assert.Equal((true, false), (pools.HasPool(wanted), pools.HasPool(forgotten)));
    }
}
