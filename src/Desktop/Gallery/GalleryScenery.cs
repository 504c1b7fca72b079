using Vendral.Game.Scenery;

namespace Vendral.Desktop.Gallery;

/// <summary>
/// The seven stages in their hours with a castle at each end, which a click strikes; or one layer of a stage alone.
/// </summary>
public sealed class GalleryScenery : Component
{
    static readonly string[] all = ["empire", "freemans", "wilds", "north", "sand", "asia", "underworld"];

    /// <summary>After so many most acts begin anew.</summary>
    const int Hours = 5;

    readonly SceneryView view = null!;
    readonly Node places = null!;
    readonly Node layers = null!;
    readonly Node hours = null!;
    readonly Node tab = null!;
    readonly Button[] castles = [];

    protected override void Created()
    {
        Tabs.Fill(places, tab, all, name => name, name => view.Location = name);
        Tabs.Fill(layers, tab, Enum.GetValues<Sheets>(), sheets => $"{sheets}", sheets => view.Sheets = sheets);
        Tabs.Fill(
            hours,
            tab,
            Enumerable.Range(0, Hours),
            wave => $"wave {wave + 1}",
            wave => view.Scene = view.Scene with { Wave = wave }
        );
        for (var i = 0; i < castles.Length; i++)
            Build(castles[i], side: i + 1);
    }

    /// <summary>It takes two blows and falls at the third; the next click puts it up again.</summary>
    static void Build(Button button, int side)
    {
        var node = new Node("figure", button.Node) { Place = new(0, -button.Node.Size.Y / 2), Scale = new(.42f) };
        var castle = node.Add(new SkeletonView { Auto = Loop.Real }).Skeleton;
        castle.Set(Assets.Load<Look>(Look.Folder + "castle"), $"{side}");
        castle.Flip = side == 1 ? 1 : -1;
        castle.Play("idle_1", loop: true);
        castle.Noticed += (notice, track, _) =>
        {
            if (notice == Notice.Complete && track.Animation == "hit")
                castle.Play("idle_1", loop: true);
        };
        string[] fate = ["hit", "hit", "death_1", "idle_1"];
        var clicks = 0;
        button.Clicked += () => castle.Play(fate[clicks % fate.Length], loop: ++clicks % fate.Length == 0);
    }
}
