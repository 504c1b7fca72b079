using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class ModelTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    sealed class RouteKey(string? key = "") : BaseKey(key);

    sealed class TextKey(string? key = "") : BaseKey(key);

    sealed class Record : ScriptableEntity
    {
        public List<int> Shared = [1];
    }

    [Fact]
    public void Keys_are_equal_by_text_unless_it_is_empty()
    {
        var empty = new RouteKey();
        Assert.True(new RouteKey("hub") == new TextKey("hub"));
        Assert.True((RouteKey?)null == null);
        Assert.False(empty == new TextKey());
        Assert.False(new RouteKey("hub") == null);
        Assert.False(empty.Equals(empty));
        Assert.Equal("hub", (string?)new RouteKey("hub"));
    }

    [Fact]
    public void A_copied_record_gets_an_id_of_its_own()
    {
        var record = ScriptableEntity.Create<Record>();
        record.SetTitle("Guard");
        var copy = (Record)((Record)record.Clone()).Clone();
        Assert.Matches("^[0-9a-f]{32}$", copy.Id);
        Assert.NotEqual<ScriptableEntity>(record, copy);
        Assert.Same(record.Shared, copy.Shared);
        Assert.Equal("Guard (Clone) (Clone)", copy.Title);
        copy.RemoveCloneSuffix();
        Assert.Equal("Guard", copy.Title);
        copy.SetId(record.Id);
        Assert.Equal<ScriptableEntity>(record, copy);
    }

    [Fact]
    public void A_timer_tells_its_end_once()
    {
        var told = 0;
        var timer = new SimpleTimer(2);
        timer.SubscribeToComplete(() => told++);
        timer.SetTimescale(2);
        timer.Tick(.5f);
        Assert.Equal(.5f, timer.Percent);
        timer.SetTotalTime(.5f);
        timer.Tick(.5f);
        timer.Tick(.5f);
        Assert.Equal((1, true), (told, timer.IsCompleted));
        timer.Restart();
        Assert.Equal(.5f, timer.TimeLeft);
    }

    [Fact]
    public void Cleaning_waits_until_nobody_holds_it_back()
    {
        var cleaned = 0;
        var loading = new Node();
        ResourceUnloadManager.Unloaded += () => cleaned++;
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.BlockUnload(this);
        ResourceUnloadManager.BlockUnload(this);
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        Assert.Equal(1, cleaned);
        ResourceUnloadManager.UnblockUnload(this);
        Assert.Equal(2, cleaned);

        ResourceUnloadManager.BlockUnload(loading);
        loading.Destroy();
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        Assert.Equal(3, cleaned);
    }
}
