using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Desktop.Gallery;

/// <summary>Lists that ask for their rows: one gets them, one gets none, and one only at the second try.</summary>
public sealed class GalleryAsking : Component
{
    readonly LoadingList full = null!;
    readonly LoadingList bare = null!;
    readonly LoadingList failing = null!;
    readonly Node row = null!;

    protected override void Created()
    {
        var tries = 0;
        full.Load(() => Answer(20), row, Bind).Forget();
        bare.Load(() => Answer(0), row, Bind).Forget();
        failing.Load(() => Answer(4, fails: tries++ == 0), row, Bind).Forget();
    }

    static void Bind(Node row, int number) => row.Below<Label>(true).First().Text = $"Row {number}";

    async Task<AsyncResult<IReadOnlyList<int>>> Answer(int count, bool fails = false)
    {
        await Seconds(1, Loop.Real);
        return fails ? new(-1, "No answer") : new([.. Enumerable.Range(1, count)]);
    }
}
