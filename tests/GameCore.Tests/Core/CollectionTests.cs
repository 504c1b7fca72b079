/*
 * Tests the helpers for weighted random choice, list handling and lenient reading of JSON values.
 * Random results are checked either by a seeded count with a tolerance, or by repeating a draw
 * whose outcome the weights leave no doubt about. Each test runs within its own Context, disposed
 * afterwards.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class CollectionTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Chance_follows_the_weights()
    {
        // A fixed seed makes the counts repeatable. With weights 1 and 3, index 2 should get three
        // quarters of 10,000 draws, about 7,500, and the range allows 200 either way.
        var rng = new Rng(1);
        var counts = new int[4];
        for (var i = 0; i < 10_000; i++)
            counts[RandomUtils.GetRandomIndexFromProbabilityArray([1, 0, 3, 0], rng)]++;
        Assert.Equal((0, 0), (counts[1], counts[3]));
        Assert.InRange(counts[2], 7300, 7700);

        // Weights that are all zero still give index 0, but an empty array gives -1, which a
        // caller must not use as an index.
        Assert.Equal(0, RandomUtils.GetRandomIndexFromProbabilityArray([0, 0]));
        Assert.Equal(-1, RandomUtils.GetRandomIndexFromProbabilityArray([]));
        Assert.Equal(7, RandomUtils.GetRandomKeyFromProbabilityMap(new Dictionary<int, float> { [5] = 0, [7] = 2 }));
        Assert.Null(RandomUtils.GetRandomItem<string>([], _ => 1));
        Assert.True(RandomUtils.GetBoolFromProbability(1));
        Assert.False(RandomUtils.GetBoolFromProbability(0));
        // Sorting the shuffled list checks only that no element was lost or doubled, not that the
        // order changed.
        Assert.Equal([1, 2, 3, 4], ListExtensions.Shuffle([1, 2, 3, 4]).Order());
    }

    /// <summary>
    /// The weights 2 and 3 add up to 5, so a sum of 6 fails only on a draw beyond 5. That is why
    /// the selection is repeated 200 times.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 3, 0 }, 3, null)]
    [InlineData(new[] { 2, 3 }, 0, "WeightSum should be a positive value")]
    [InlineData(new[] { 2, 3 }, 6, "Weighted selection exceeded indexable range. Is your weightSum correct?")]
    [InlineData(new int[0], 1, "Cannot perform selection on an empty collection")]
    public void A_selection_with_a_given_sum_tells_when_that_is_wrong(int[] weights, int sum, string? fault)
    {
        var thrown = Record.Exception(() =>
        {
            for (var i = 0; i < 200; i++)
                Assert.NotEqual(0, weights.WeightedSelection(sum, weight => weight));
        });

        // ArgumentException appends " (Parameter ...)" to its message, and the split cuts that
        // off.
        Assert.Equal(fault, thrown?.Message.Split(" (")[0]);
    }

    [Fact]
    public void A_weighted_list_follows_its_items()
    {
        var list = new WeightedList<WeightedItem>();
        Assert.Null(list.WeightedSelection());
        var (light, heavy) = (new WeightedItem(), new WeightedItem());
        list.SetItems([light]);
        Assert.Same(light, list.WeightedSelection());

        light.Init(0);
        heavy.Init(.25f);
        // The items are set again after their weights changed. Weights need not add up to 1: with
        // 0 against .25, heavy is chosen every time.
        list.SetItems([light, heavy]);

        Assert.All(Enumerable.Range(0, 100), _ => Assert.Same(heavy, list.WeightedSelection()));
    }

    [Fact]
    public void A_view_shows_later_changes_and_makes_none()
    {
        List<int> list = [1];
        var view = list.ToImmutable();

        list.Add(2);

        Assert.Equal([1, 2], view);
        // The view reads through to the list, but Clear, reached by the cast to IList, throws.
        Assert.Throws<NotSupportedException>(((IList<int>)view).Clear);
    }

    /// <summary>
    /// Without wrap, a step past either end returns false and leaves the index alone. With wrap, 2
    /// goes to 0 and 0 goes to 2.
    /// </summary>
    [Theory]
    [InlineData(2, 1, false, 2, false)]
    [InlineData(2, 1, true, 0, true)]
    [InlineData(1, 1, false, 2, true)]
    [InlineData(0, -1, false, 0, false)]
    [InlineData(0, -1, true, 2, true)]
    public void Stepping_stops_or_goes_round(int index, int by, bool wrap, int expected, bool moved)
    {
        int[] list = [1, 2, 3];
        Assert.Equal(moved, by > 0 ? list.Next(ref index, wrap) : list.Prev(ref index, wrap));
        Assert.Equal(expected, index);
    }

    [Fact]
    public void Equal_elements_keep_their_order()
    {
        List<string> list = ["b1", "a1", "b2", "a2"];
        // The comparison sees only the first letter, so the digits reveal whether equal elements
        // kept their order.
        list.InsertionSort((x, y) => x[0] - y[0]);
        Assert.Equal(["a1", "a2", "b1", "b2"], list);
    }

    [Fact]
    public void The_first_element_goes_if_there_is_one()
    {
        LiveList<int> list = [1, 2];
        // Three calls meet two elements, so the last one runs on an empty list and must do
        // nothing.
        for (var left = 1; left >= -1; left--)
        {
            list.RemoveFirts();
            Assert.Equal(Math.Max(left, 0), list.Count);
        }
    }

    [Fact]
    public void A_borrowed_list_comes_back_empty()
    {
        var list = new[] { 1, 2 }.ToListPool();
        list.ReleaseListPool();
        // The pool hands out the very same instance again, so a list must not be used after its
        // release.
        Assert.Same(list, new[] { 3 }.ToListPool());
        Assert.Equal([3], list);
    }

    [Fact]
    public void Missing_values_have_defaults()
    {
        // The text "12" is read as a number, while a null, missing or unreadable value gives the
        // default. "99" is numeric but names no day, so it gives the default too.
        var node = JsonNode.Parse("""{"n":"12","day":"MONDAY","no":"Noday","far":"99","null":null}""")!;
        Assert.Equal(12, node["n"].ValueOrDefault(5));
        Assert.Equal(5, node["null"].ValueOrDefault(5));
        Assert.Equal(
            (12, 5, 5),
            (node["n"].GetIntOrDefault(5), node["null"].GetIntOrDefault(5), node["no"].GetIntOrDefault(5))
        );
        Assert.Null(node["none"].ValueOrDefault<long?>(null));
        Assert.Equal(DayOfWeek.Monday, node["day"].EnumValueOrDefault(DayOfWeek.Friday));
        Assert.Equal(DayOfWeek.Friday, node["no"].EnumValueOrDefault(DayOfWeek.Friday));
        Assert.Equal(DayOfWeek.Friday, node["far"].EnumValueOrDefault(DayOfWeek.Friday));
    }
}
