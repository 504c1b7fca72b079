/*
 * Tests the small model types: keys, records with ids, anchor presets, timers and the manager that
 * holds back resource cleaning. Keys compare by text and records by id, and each has exceptions
 * that the tests pin down. The timer and cleaning tests are sequences, in which every step builds
 * on the state left by the one before.
 */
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
        // Keys of different classes are equal when their text is. An empty key equals nothing, not
        // even itself.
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
        // Cloning twice adds two suffixes, which RemoveCloneSuffix takes off together.
        var copy = (Record)((Record)record.Clone()).Clone();
        Assert.Matches("^[0-9a-f]{32}$", copy.Id);
        Assert.NotEqual<ScriptableEntity>(record, copy);
        // The copy is shallow: both records hold the same list, so a change through one shows in
        // the other.
        Assert.Same(record.Shared, copy.Shared);
        Assert.Equal("Guard (Clone) (Clone)", copy.Title);
        copy.RemoveCloneSuffix();
        Assert.Equal("Guard", copy.Title);
        // Equality follows the id alone, so giving the copy the record's id makes them equal.
        copy.SetId(record.Id);
        Assert.Equal<ScriptableEntity>(record, copy);
    }

    sealed class Step(int number) : Vendral.Toolkit.Model.Entity
    {
        public int Number => number;
    }

    [Fact]
    public void Records_are_made_by_their_class_and_are_equal_within_their_family()
    {
        var step = Step.Create<Step>(typeof(Step), 7);
        var record = ScriptableEntity.Create<Record>();
        record.SetId(step.Id);

        // With equal ids, the comparison as IEntity says yes across families, while the one as
        // object says no.
        Assert.Equal((7, true, false), (step.Number, step.Equals((IEntity)record), step.Equals((object)record)));
        Assert.Throws<InvalidCastException>(() => ScriptableEntity.Create<Record>(typeof(Step), 7));
    }

    /// <summary>
    /// The parent is 100 by 60 around the origin, so it reaches from -50 to 50 and from -30 to 30.
    /// At the upper left, the bottom edge is 30 - 10 = 20. At the lower right, the left edge is 50
    /// - 20 = 30.
    /// </summary>
    [Theory]
    [InlineData(Align.UpperLeft, -50, 20)]
    [InlineData(Align.Centre, -10, -5)]
    [InlineData(Align.LowerRight, 30, -30)]
    public void A_preset_hangs_a_rectangle_at_its_point_in_the_size_that_it_has(Align preset, float left, float bottom)
    {
        var parent = new Node { Size = new(100, 60) };
        var rect = new Node("rect", parent)
        {
            AnchorLow = default,
            AnchorHigh = Vector2.One,
            Size = new(20, 10),
        };

        rect.ApplyAnchorPreset(preset, alsoSetPivot: true, alsoSetPosition: true);

        Assert.Equal((new Rect(left, bottom, 20, 10), Vector2.Zero), (rect.WorldRect, rect.Place));
        // The parent has no parent of its own to be placed against, so the call throws.
        Assert.Throws<InvalidOperationException>(() => parent.PositionRelativeToParent(default));
    }

    [Fact]
    public void A_timer_tells_its_end_once()
    {
        var told = 0;
        var timer = new SimpleTimer(2);
        timer.SubscribeToComplete(() => told++);
        timer.SetTimescale(2);
        // At double speed, half a second counts as one of the two seconds, hence .5.
        timer.Tick(.5f);
        Assert.Equal(.5f, timer.Percent);
        // The new total is shorter than the time already passed. The next tick completes the
        // timer, and the one after must not tell again.
        timer.SetTotalTime(.5f);
        timer.Tick(.5f);
        timer.Tick(.5f);
        Assert.Equal((1, true), (told, timer.IsCompleted));
        timer.Restart();
        // Restart uses the changed total of .5, not the 2 given at first.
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
        // Blocking twice with the same holder needs only one release. The two requests made
        // meanwhile become a single cleaning when it comes.
        ResourceUnloadManager.BlockUnload(this);
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        Assert.Equal(1, cleaned);
        ResourceUnloadManager.UnblockUnload(this);
        Assert.Equal(2, cleaned);

        ResourceUnloadManager.BlockUnload(loading);
        // A destroyed node no longer holds cleaning back, even though it was never unblocked. The
        // three requests that follow add just one cleaning.
        loading.Destroy();
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        ResourceUnloadManager.RequestUnload();
        Assert.Equal(3, cleaned);
    }
}
