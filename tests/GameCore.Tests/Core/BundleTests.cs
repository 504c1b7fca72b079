/*
 * Tests asset bundles read from content folders, from opening one directly, through requests for a
 * single asset and shared loading, up to caching passes and the atlas cache built on them. A fresh
 * Stage and one BundlerManager on its own node serve each test. The loading tests start their work
 * first and then let stage.Until run the stage until the answer has arrived, so asserting before
 * that call would look at unfinished state.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Scaling;

namespace Vendral.GameCore.Tests.Core;

public sealed class BundleTests : IDisposable
{
    readonly Stage stage = new();
    readonly BundlerManager bundler;

    /// <summary>
    /// The field initializer has already made the stage when this body runs, so the manager's node
    /// is created while a stage exists.
    /// </summary>
    public BundleTests() => bundler = new Node().Add<BundlerManager>();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_bundle_gives_what_lies_in_its_folder_and_nothing_else()
    {
        var bundle = AssetBundleProxy.Open("art/units")!;

        Assert.Contains("guard", bundle.GetAllAssetNames());
        Assert.NotNull(bundle.LoadAsset<Sprite>("guard"));
        Assert.Null(bundle.LoadAsset<Sprite>("nobody"));
        // Climbing out with ".." gives null, both for an asset name and for a bundle path. The
        // misses here also write no log line, which the last assertion checks.
        Assert.Null(bundle.LoadAsset<string>("../icons"));
        Assert.Null(AssetBundleProxy.Open("../../outside"));
        Assert.Empty(stage.Lines);
    }

    /// <summary>
    /// A missing name still counts as loaded and only leaves Asset null, while a missing folder
    /// makes the request fail. "Guard" finds the asset listed as "guard", so case does not matter.
    /// </summary>
    [Theory]
    [InlineData("art/units", "Guard", true, true)]
    [InlineData("art/units", "nobody", true, false)]
    [InlineData("nowhere", "guard", false, false)]
    public void One_thing_can_be_taken_out_of_a_bundle(string path, string name, bool isLoaded, bool isThere)
    {
        var request = new LoadAssetRequest<Sprite>(Local(path), name);
        var load = request.Load();
        stage.Until(() => load.IsCompleted);
        Assert.Equal((isLoaded, !isLoaded, isThere), (request.IsLoaded, request.IsFailed, request.Asset != null));
    }

    [Fact]
    public void A_bundle_is_shared_until_its_last_user_gives_it_back()
    {
        var (info, got) = (Local("art/units"), new List<IBundleProxy?>());
        // Both loads are asked for before either is awaited, and both answers must carry the same
        // proxy, so Distinct leaves one.
        bundler.LoadAssetBundle(info, answer => got.Add(answer.Bundle));
        bundler.LoadAssetBundle(info, answer => got.Add(answer.Bundle));
        stage.Until(() => got.Count == 2);
        var bundle = Assert.Single(got.Distinct())!;

        // Two loads need two unloads: after the first, one user remains and the bundle stays open.
        bundler.UnloadAssetBundle(bundle);
        Assert.False(bundle.Unloaded);
        bundler.UnloadAssetBundle(bundle);
        Assert.True(bundle.Unloaded);
    }

    [Fact]
    public void Who_tries_again_from_a_failure_is_answered()
    {
        var (info, answers) = (Local("nowhere"), new List<bool>());
        bundler.LoadAssetBundle(
            info,
            first =>
            {
                answers.Add(first.Success);
                // The retry starts inside the failure callback and reuses the same info object.
                // The manager must therefore be ready for a new load of it by then, or the second
                // answer would never come.
                info.LocalPath = "art/units";
                bundler.LoadAssetBundle(info, second => answers.Add(second.Success));
            }
        );
        stage.Until(() => answers.Count == 2);
        Assert.Equal([false, true], answers);
    }

    [Fact]
    public void A_caching_pass_that_failed_works_once_its_list_is_patched()
    {
        var bundles = new BundleConfiguration();
        bundler.Configuration = new(bundles);
        var told = new List<string>();
        // Trim drops the blank left behind when there is no error, so a good pass reads "ended".
        bundler.OnCachingStateChanged += e => told.Add(e.IsStarted ? "begun" : $"ended {e.Error}".Trim());

        foreach (var path in new[] { "nowhere", "art/units", "nowhere" })
        {
            // The entry with id 0 is left out, and id 7 is updated in place each round, so one
            // bundle remains after three patches.
            bundles.ApplyPatch(
                Json.Parse(
                    $$"""{"data": [{"id": 0}, {"id": 7, "name": "Units", "is_local": true, "local_path": "{{path}}", "is_force_cached": true}]}"""
                )
            );
            var pass = bundler.PrepareCache();
            stage.Until(() => pass.IsCompleted);
        }

        // Three passes give only four entries: after the successful second pass, the third
        // completes without raising an event, although its path is wrong again.
        Assert.Equal(["begun", "ended Caching failed", "begun", "ended"], told);
        Assert.Same(Assert.Single(bundles.AllBundleInfo), bundles.TryGetBundle("UNITS"));
    }

    [Fact]
    public void A_caching_pass_tells_of_each_bundle_and_a_patch_changes_the_first_of_an_id()
    {
        var bundles = new BundleConfiguration
        {
            AllBundleInfo = [new() { Id = 7 }, new() { Id = 7 }, Local("art/stickers/troupe")],
        };
        bundles.ApplyPatch(
            Json.Parse(
                """{"data": [{"id": 7, "is_local": true, "local_path": "art/units", "is_force_cached": true}]}"""
            )
        );
        // Two records share id 7. The patch reaches the first, and the second keeps its empty
        // path.
        Assert.Equal(["art/units", "", "art/stickers/troupe"], bundles.AllBundleInfo.Select(b => b.LocalPath));

        bundles.AllBundleInfo.RemoveAt(1);
        bundles.AllBundleInfo[1].IsForceCached = true;
        bundler.Configuration = new(bundles);
        var told = new List<int>();
        bundler.OnCachingItemStatusChanged += e => told.Add(e.ItemIndex);
        var pass = bundler.PrepareCache();
        stage.Until(() => pass.IsCompleted);
        // A bundle may report several status changes, so only the distinct indices are compared.
        Assert.Equal([0, 1], told.Distinct());
    }

    [Fact]
    public void A_cache_always_ends_and_tries_again_after_a_failure()
    {
        var info = Local("nowhere");
        var cache = new Node().Add(
            new GameCache
            {
                Storage = new() { Items = [new() { Scale = Scale.x5, Info = info }] },
                AtlasPathTemplate = "Guard",
            }
        );
        // The failure is visible at once, without running the stage.
        cache.Initialize();
        Assert.Equal(CacheState.InitializeFailed, cache.State);

        // The storage holds this same info object, so changing its path is enough for the second
        // Initialize to succeed.
        info.LocalPath = "art/units";
        cache.Initialize();
        stage.Until(() => cache.Initialized);

        Assert.NotNull(UICache.TakeAtlas("game")!.Get("guard"));
        Assert.Null(UICache.TakeAtlas("game")!.Get("finch"));
        cache.Node.Destroy();
        // The stage has to run after Destroy before the atlas is checked to be gone.
        stage.Run(.1f);
        Assert.Null(UICache.TakeAtlas("game"));
    }

    static BundleInfo Local(string path) => new() { IsLocal = true, LocalPath = path };
}
