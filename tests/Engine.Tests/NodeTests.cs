/*
 * Pins down the life of a node and its components, from creation to the end of the frame after
 * Destroy, and the arithmetic that places nodes in their parents. The life tests hang a Teller on
 * their nodes, which writes the hooks it receives into a shared log, then run Loop.Frame and read
 * that log. The layout tests need no frame and read sizes and world places straight away.
 */
namespace Vendral.Engine.Tests;

public sealed class NodeTests : IDisposable
{
    readonly Context game = new();
    /// <summary>
    /// Static so that the nested Teller reaches it without a reference to the test. The constructor
    /// must set a list before the first hook runs, since Tell dereferences Value.
    /// </summary>
    static readonly AsyncLocal<List<string>> log = new();

    public NodeTests() => log.Value = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_root_that_hides_itself_still_creates_its_children()
    {
        var root = new Node("root", active: false);
        // The root is inactive, so Add has not run Created yet and the callback can still be set
        // here; on an active node Created comes within Add.
        root.Add<Teller>().AtCreated = n => n.Active = false;
        new Node("child", root).Add<Teller>();

        root.Active = true;
        Loop.Frame();
        Assert.Equal(["root created", "child created"], log.Value!);

        // The second activation must not repeat Created, and both Started calls have to come
        // before the first Update.
        log.Value!.Clear();
        root.Active = true;
        Loop.Frame();
        Assert.Equal(
            ["root enabled", "child enabled", "root started", "child started", "root update", "child update"],
            log.Value!
        );
    }

    [Fact]
    public void What_a_start_builds_starts_before_any_update()
    {
        // b is built inside a's Started, so it has to catch up with its own Started before a gets
        // its Update.
        new Node("a").Add<Teller>().AtStarted = n => new Node("b", n).Add<Teller>();
        log.Value!.Clear();

        Loop.Frame();

        Assert.Equal(["a started", "b created", "b enabled", "b started", "a update", "b update"], log.Value!);
    }

    [Fact]
    public void A_destroyed_object_leaves_at_once_and_says_goodbye_at_the_end_of_the_frame()
    {
        var parent = new Node("parent");
        var child = new Node("child", parent);
        child.Add<Teller>();
        // Was inactive all along, so it got no Created and owes no Disabled or Destroyed; the
        // expected log leaves it out.
        new Node("never", parent, active: false).Add<Teller>();
        Loop.Frame();
        log.Value!.Clear();

        parent.Destroy();
        Assert.True(child.Gone);
        Assert.DoesNotContain(parent, Scenes.Current.Children);
        Assert.Empty(log.Value!);
        Loop.Frame();

        Assert.Equal(["child disabled", "child destroyed"], log.Value!);
    }

    [Fact]
    public void A_fault_in_a_hook_is_logged_with_its_object_and_the_frame_goes_on()
    {
        Log.Written += line => log.Value!.Add($"{line.Tag}: {line.Text}");
        new Node("bad").Add<Teller>().AtStarted = _ => throw new InvalidOperationException("oh");
        new Node("good").Add<Teller>();
        log.Value!.Clear();

        Loop.Frame();

        Assert.Contains("root/bad (Teller): oh", log.Value!);
        Assert.Contains("good update", log.Value!);
    }

    /// <summary>
    /// Size is the parent's size times the anchor span plus Extra: 200 * 1 + 30 = 230 in the last
    /// row. World is the middle of the anchors plus Place: 100 + 15 = 115.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 30, 20, 15, 10)] // fixed in the lower left corner
    [InlineData(1, 1, 1, 1, 30, 20, 215, 110)]
    [InlineData(0, 0, 1, 1, 230, 120, 115, 60)] // grows with the parent
    public void Anchors_place_and_size_an_object(
        float lowX,
        float lowY,
        float highX,
        float highY,
        float w,
        float h,
        float x,
        float y
    )
    {
        var parent = new Node { Pivot = default, Size = new(200, 100) };
        var node = new Node("n", parent)
        {
            AnchorLow = new(lowX, lowY),
            AnchorHigh = new(highX, highY),
            Extra = new(30, 20),
            Place = new(15, 10),
        };

        Assert.Equal((new Vector2(w, h), new Vector2(x, y)), (node.Size, node.World));
    }

    [Fact]
    public void Corner_offsets_move_only_their_corner()
    {
        var parent = new Node { Pivot = default, Size = new(200, 100) };
        var node = new Node("n", parent) { AnchorLow = default, AnchorHigh = Vector2.One };

        node.Low = new(10, 5);
        node.High = new(-20, -15);

        // Low counts from the parent's lower corner and High from its upper one: (10, 5) to (200 -
        // 20, 100 - 15) = (180, 85), hence 170 by 80.
        Assert.Equal(new Rect(10, 5, 170, 80), node.WorldRect);
    }

    [Fact]
    public void A_move_that_keeps_the_world_place_undoes_scale_and_turn_of_the_new_parent()
    {
        var parent = new Node
        {
            Position = new(10, 0),
            Scale = new(2),
            Angle = 90,
        };
        var node = new Node { Position = new(3, 4) };

        node.MoveTo(parent, true);
        // Shows that the node really hangs on the parent: the shift is in world units, so (3, 4)
        // becomes (4, 5) in spite of scale and turn.
        parent.Position += new Vector2(1, 1);

        Assert.True(Vector2.Distance(new(4, 5), node.World) < 1e-4);
    }

    sealed class Teller : Component
    {
        public Action<Node>? AtCreated;
        public Action<Node>? AtStarted;

        protected override void Created() => Tell("created", AtCreated);

        protected override void Enabled() => Tell("enabled");

        protected override void Started() => Tell("started", AtStarted);

        protected override void Update() => Tell("update");

        protected override void Disabled() => Tell("disabled");

        protected override void Destroyed() => Tell("destroyed");

        void Tell(string what, Action<Node>? then = null)
        {
            // Logged before the callback, so the entry stands ahead of what the callback builds
            // and is there even if it throws.
            log.Value!.Add($"{Node.Name} {what}");
            then?.Invoke(Node);
        }
    }
}
