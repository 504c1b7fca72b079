/*
 * Draws the same crowded scene twice, once with 20 labels that change and once with none, and
 * judges time and garbage. Show builds it from a camera, figures, particle emitters and a canvas
 * of labelled cells, and returns the task that prepares the looks. The still run must make no
 * garbage at all, which is what allows Run to put the garbage of the other run down to its
 * changing labels.
 */
namespace Vendral.Benchmarks;

/// <summary>The reference scene in a real window: far more than any screen of the game shows at once.</summary>
sealed class Scene : IMeasurement
{
    const int Figures = 250;
    const int Emitters = 20;
    const int ParticlesOfOne = 30;
    const int Panels = 120;
    const int Labels = 150;
    const int Changing = 20;
    const int Pictures = 600;

    static readonly string[] looks = ["guard", "finch", "ember", "crook", "tusker"];
    static readonly string[] boxes = ["button", "button.secondary", "card.rare", "chip", "panel", "tab"];

    public void Run(Report report)
    {
        var changing = Frames.InWindow(Pictures, () => Show(Changing));
        var still = Frames.InWindow(Pictures, () => Show(0));
        report.AtMost("main thread for a picture", changing.Median, 5, "ms");
        // Divided among the 20 labels, since the rest of the scene is held to 0 by the next
        // target.
        report.AtMost("garbage of a changed label", changing.Garbage / Changing, 300, "bytes");
        report.AtMost("garbage of a picture in which no label changes", still.Garbage, 0, "bytes");
    }

    static Task Show(int changing)
    {
        new Node("camera").Add<WorldCamera>();
        for (var i = 0; i < Figures; i++)
            AddFigure(i);
        for (var i = 0; i < Emitters; i++)
            AddEmitter(i);
        var canvas = new Node("canvas").Add<Canvas>().Node;
        for (var i = 0; i < Labels; i++)
        {
            // 15 cells in a line and 10 lines, centred on the canvas: x runs from -315 to 315, y
            // from -162 to 162. The division i / 15 drops the remainder and so gives the line.
            var cell = new Node("cell", canvas)
            {
                Place = new(i % 15 * 45 - 315, i / 15 * 36 - 162),
                Size = new(42, 22),
            };
            // The first 120 cells get a panel, going through the boxes in turn; the last 30 show
            // only their text.
            if (i < Panels)
                cell.Add(new Panel { Style = Styles.Get(boxes[i % boxes.Length]) });
            var text = new Node("text", cell) { Size = cell.Size };
            text.Add(new Label { Style = Styles.Text(i % 2 == 0 ? "number" : "label"), Text = $"{i * 37}" });
            // With 0 no label gets a Counter, and the texts stay as they were set.
            if (i < changing)
                text.Add<Counter>();
        }
        return Assets.Prepare(looks.Select(name => Look.Folder + name));
    }

    static void AddFigure(int i)
    {
        // 25 figures in a line and 10 lines: x from -9 to 9, y from -5 to 4.
        var place = new Vector2(i % 25 * .75f - 9, i / 25 - 5);
        var node = new Node("figure")
        {
            Place = place,
            Depth = place.Y * .01f,
            Scale = new(.008f),
        };
        var figure = node.Add(new SkeletonView { Auto = Loop.Scaled, Layer = WorldLayers.Agents }).Skeleton;
        figure.Set(Assets.Load<Look>(Look.Folder + looks[i % looks.Length]));
        // -1 for even figures, 1 for odd ones, so neighbours face opposite ways.
        figure.Flip = i % 2 * 2 - 1;
        figure.Play(i % 3 == 0 ? "attack_1" : "run_1", loop: true);
        // Starts figures at different moments of their animation, from 0 to 17.43 seconds, so that
        // they don't move in step.
        figure.Update(i * .07f);
    }

    /// <summary>
    /// A rate of 30 with a life of 1 keeps about 30 particles alive per emitter, some 600 in all.
    /// </summary>
    static void AddEmitter(int i) =>
        new Node("sparks") { Place = new(i % 5 * 4 - 8, i / 5 * 2 - 3) }.Add(
            new Emitter
            {
                Sprite = Sprite.Parse("art/effects#spark"),
                Layer = WorldLayers.Fog,
                Blend = Blend.Add,
                Loops = true,
                Rate = ParticlesOfOne,
                Lasts = new(1),
                Pace = new(.5f, 1.5f),
                Tall = new(.2f),
            }
        );

    sealed class Counter : Component
    {
        /// <summary>
        /// From 1000 to 9999, so the text has four digits throughout and its garbage doesn't vary
        /// with its length.
        /// </summary>
        protected override void Update() => Node.Get<Label>()!.Text = $"{1000 + Loop.Count % 9000}";
    }
}
