/*
 * Puts a cast of animated figures on a stand, each look once for either side, and plays one
 * movement on them all. Two rows of tabs choose the movement and the cast; either choice goes to
 * Show, which clears the stand and builds the figures anew through AddFigure. Each figure replays
 * movements that don't loop and passes its animation events to Raise, which lets them float up as
 * labels.
 */
namespace Vendral.Desktop.Gallery;

/// <summary>Every figure in every movement, to the right and to the left; its events rise over it as they fire.</summary>
public sealed class GalleryFigures : Component
{
    /// <summary>What a figure strikes with depends on its look: blow, arrow or spell.</summary>
    static readonly (string Name, string Animation, bool Loops)[] movements =
    [
        ("Idle", "idle_1", true),
        ("Run", "run_1", true),
        ("Attack, shot", "attack_1", true),
        ("Skill", "skill_1", true),
        ("Hit", "hit", false),
        ("Death", "death_1", false),
    ];

    static readonly (string Name, string[] Looks)[] casts =
    [
        ("Heroes", ["guard", "finch", "tumblers", "bramble", "ember", "brann"]),
        ("Heroes 2", ["dawn", "blade", "dune", "drummer", "rime", "moth"]),
        ("Enemies", ["snatchers", "crook", "tusker", "thud", "hag", "rattlers"]),
        ("Enemies 2", ["count", "wraith", "baron", "stomp", "strings", "gunner"]),
        ("Towers", ["post", "lamp", "mortar", "box", "inkwell"]),
    ];

    readonly Node stand = null!;
    readonly Node movementsRow = null!;
    readonly Node sets = null!;
    readonly Node tab = null!;
    readonly Node sign = null!;

    /// <summary>
    /// The last cast and movement, since each row of tabs changes one and has to pass on the other.
    /// While looks is empty, Show builds no figures.
    /// </summary>
    string[] looks = [];
    (string Name, string Animation, bool Loops) movement;

    protected override void Created()
    {
        Tabs.Fill(movementsRow, tab, movements, m => m.Name, m => Show(looks, m));
        Tabs.Fill(sets, tab, casts, cast => cast.Name, cast => Show(cast.Looks, movement));
    }

    void Show(string[] looks, (string, string, bool) movement)
    {
        (this.looks, this.movement) = (looks, movement);
        // Event labels are children of the stand too, so those still rising go together with the
        // old figures.
        foreach (var child in stand.Children.ToArray())
            child.Destroy();
        for (var i = 0; i < looks.Length; i++)
        {
            // Centres the row on 0: six looks stand from -260 to 260, five from -208 to 208,
            // always 104 apart.
            var x = (i - (looks.Length - 1) / 2f) * 104;
            AddFigure(looks[i], new(x, 30), side: 1);
            AddFigure(looks[i], new(x, -90), side: 2);
        }
    }

    void AddFigure(string name, Vector2 place, int side)
    {
        var node = new Node(name, stand) { Place = place, Scale = new(.36f) };
        var figure = node.Add(new SkeletonView { Auto = Loop.Real }).Skeleton;
        figure.Set(Assets.Load<Look>(Look.Folder + name), $"{side}");
        // The second side is mirrored, so that the two rows face each other's way.
        figure.Flip = side == 1 ? 1 : -1;
        // A looping track goes on by itself; one that doesn't loop is started again 0.8 after it
        // completes, so that its last pose can be seen.
        figure.Noticed += (notice, track, text) =>
        {
            if (notice == Notice.Event)
                Raise(text.Needed(), node);
            else if (notice == Notice.Complete && !track.Loop)
                Tween.Later(node, .8f, Play).On(Loop.Real);
        };
        Play();

        // Reads the movement field when it is called, which is why Show stores the new movement
        // before it adds figures.
        void Play() => figure.Play(movement.Animation, movement.Loops);
    }

    /// <summary>Events of one moment stand above each other.</summary>
    void Raise(string text, Node figure)
    {
        // A label that has not moved yet still holds its exact starting place, so the next one
        // goes 12 higher. Over a figure at height 30, two events of one moment start at 106 and
        // 118.
        var place = figure.Place + new Vector2(0, 76);
        while (stand.Children.Any(other => other.Place == place))
            place.Y += 12;
        var label = sign.Copy(stand, text);
        label.Place = place;
        label.MoveY(place.Y + 12, .5f).On(Loop.Real).OnEnd(label.Destroy);
    }
}
