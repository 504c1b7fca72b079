using Vendral.Game.Scenery;

namespace Vendral.Desktop.Gallery;

/// <summary>Every figure in every movement, to the right and to the left.</summary>
public sealed class GalleryFigures : Component
{
    static readonly string[] movements = ["idle_1", "run_1", "attack_1", "skill_1", "hit", "death_1"];

    static readonly (string Name, string[] Looks)[] casts =
    [
        ("Heroes", ["guard", "finch", "tumblers", "bramble", "ember", "brann"]),
        ("Heroes 2", ["dawn", "blade", "dune", "drummer", "rime", "moth"]),
        ("Enemies", ["snatchers", "crook", "tusker", "thud", "hag", "rattlers"]),
        ("Enemies 2", ["count", "wraith", "baron", "stomp", "strings", "gunner"]),
        ("Towers", ["post", "lamp", "mortar", "box", "inkwell"]),
    ];

    readonly Node view = null!;
    readonly Node stand = null!;
    readonly Node movementsRow = null!;
    readonly Node sets = null!;
    readonly Node tab = null!;
    readonly Label told = null!;

    string[] looks = [];
    string movement = movements[0];

    protected override void Created()
    {
        view.Add(new SceneryView { Lanes = false }).Location = "empire";
        foreach (var name in movements)
            Tab(movementsRow, name, () => movement = name);
        foreach (var (name, cast) in casts)
            Tab(sets, name, () => looks = cast);
        movementsRow.Children[0].Get<Toggle>()!.Checked = true;
        sets.Children[0].Get<Toggle>()!.Checked = true;
    }

    void Tab(Node row, string name, Action choose)
    {
        var node = tab.Copy(row);
        node.Name = name;
        node.Below<Label>(true).First().Text = name;
        node.Get<Toggle>()!.Changed += on =>
        {
            if (!on)
                return;
            choose();
            Show();
        };
    }

    void Show()
    {
        foreach (var child in stand.Children.ToArray())
            child.Destroy();
        for (var i = 0; i < looks.Length; i++)
        {
            Figure(looks[i], i, 40, .36f, 1);
            Figure(looks[i], i, -60, .28f, -1);
        }
    }

    void Figure(string name, int place, float y, float size, float side)
    {
        var node = new Node(name, stand) { Place = new((place - (looks.Length - 1) / 2f) * 104, y), Scale = new(size) };
        var figure = node.Add(new SkeletonView { Auto = Loop.Real }).Skeleton;
        figure.Set(Assets.Load<Look>(Look.Folder + name)!, null);
        figure.Flip = side;
        figure.Play(movement, true);
        figure.Noticed += (notice, track, text) =>
        {
            if (text != null)
                told.Text = $"{name}: {track.Animation} tells \"{text}\"";
        };
    }
}
