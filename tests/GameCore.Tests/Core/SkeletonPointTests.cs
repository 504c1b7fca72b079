/*
 * Checks that named points of a skeleton are found and keep up with the figure's place, scale and
 * flip. The constructor writes a small content folder: tin.json names the rig man and the art tin,
 * and the rig holds the bone and two points. The files must exist before a test loads the look.
 */
using Vendral.GameCore.Core;
using Vendral.Toolkit.Skeletons;

namespace Vendral.GameCore.Tests.Core;

public sealed class SkeletonPointTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;

    public SkeletonPointTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "skeletons"));
        Write("tin.json", """{ "rig": "man", "art": "tin", "animations": {} }""");
        Write("tin.svg", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 50"/>""");
        Write(
            "skeletons/man.json",
            """
            {
              "foot": [20, 50],
              "bones": { "body": { "at": [20, 50] } },
              "points": { "hit": { "in": "body", "at": [20, 30] }, "hit-2": { "in": "body", "at": [25, 40] } },
              "animations": {}
            }
            """
        );
        stage = new(content: folder);
    }

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Points count from the foot at (20, 50), and the y axis turns over between drawing and world.
    /// So hit at (20, 30) is (0, 20) above the foot, doubled by the scale to (0, 40), and lands at
    /// (100, 40). For hit-2 the offset is (10, 20), and Flip -1 makes it (-10, 20), which gives
    /// (90, 20).
    /// </summary>
    [Fact]
    public void Points_are_found_by_name_and_follow_the_figure()
    {
        var look = new AddressableSkeleton("tin");
        var view = new Node("guard").Add<SkeletonView>();
        view.Skeleton.Set(look.Load());
        view.Node.World = new(100, 0);
        view.Node.Scale = new(2);

        Assert.Equal(new(100, 40), SkeletonUtils.GetPoint(view, "hit")!.WorldVector2);
        Assert.Equal([("hit", 0), ("hit-2", 2)], SkeletonUtils.GetPoints(view, "hit").Select(p => (p.SlotName, p.Id)));
        view.Skeleton.Flip = -1;
        Assert.Equal(new(90, 20), SkeletonUtils.GetPoint(view, "hit-2")!.WorldVector2);
        Assert.Null(SkeletonUtils.GetPoint(view, "arm"));

        var point = SkeletonUtils.GetPoint(view, "hit-2")!;
        Assert.Equal((new(-10, 20), new(10, -20), -1), (point.LocalVector2, point.Direction, point.ScaleX));
        Assert.Equal((0, false), (SkeletonUtils.GetDuration(view, ""), SkeletonUtils.HasKey(view, "run_1")));

        var flame = new Node("flame");
        SkeletonUtils.CreatePointFollower(flame, point, view);
        view.Node.World = default;
        stage.Run(.1f);
        // The follower is removed after one run, so the last move to (50, 50) must not reach
        // flame. Its final place shows both that it followed and that it stopped.
        SkeletonUtils.RemovePointFollower(flame, point);
        view.Node.World = new(50);
        stage.Run(.1f);
        Assert.Equal(new(-10, 20), flame.World);
    }

    void Write(string path, string text) => File.WriteAllText(Path.Combine(folder, path), text);
}
