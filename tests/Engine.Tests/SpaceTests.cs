/*
 * Tests what moves and meets in the world: zones that notice boxes, the grid of the ground, agents
 * that walk to a goal and the camera. Nodes are placed by hand, then Loop.Frame moves the world
 * on, and the tests read places, velocities or the log of a zone. The screen is fixed at 1040 by
 * 780 because the camera's numbers depend on its shape.
 */
namespace Vendral.Engine.Tests;

public sealed class SpaceTests : IDisposable
{
    readonly Context game = new(new() { Screen = new(1040, 780) });
    readonly List<string> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Who_is_switched_off_in_a_zone_leaves_it_once()
    {
        var zone = Place("swamp", 0, 0, 4).Add<Zone>();
        zone.Entered += box => log.Add($"+{box.Node.Name}");
        zone.Left += box => log.Add($"-{box.Node.Name}");
        var walker = Place("walker", 5, 0, 1);
        var pooled = Place("pooled", 0, 0, 1);
        walker.Add<Box>();
        pooled.Add<Box>();

        Loop.Frame();
        pooled.Active = false;
        // The zone spans -2 to 2 and the walker now 1.5 to 2.5, so they overlap; at 5 it is
        // outside.
        walker.World = new(2, 0);
        Loop.Frame();
        walker.World = new(5, 0);
        Loop.Frame();
        pooled.Active = true;
        Loop.Frame();
        zone.Node.Destroy();
        Loop.Frame();
        // One frame more than needed, in which a second leave for pooled would show up.
        Loop.Frame();

        Assert.Equal(["+pooled", "-pooled", "+walker", "-walker", "+pooled", "-pooled"], log);
    }

    [Fact]
    public void Points_beyond_the_ground_belong_to_its_nearest_cell()
    {
        var grid = new Grid(new(-2, 10, 5, 2));

        // Cells are 0.25 wide, so the first centre lies 0.125 inside the corner at (-2, 10). An
        // area of 5 by 2 has 20 by 8 cells, and the last index is 159.
        Assert.Equal(new Cell(0, new(-1.875f, 10.125f)), grid.Near(new(-50, -50)));
        Assert.Equal(new Cell(20 * 8 - 1, new(2.875f, 11.875f)), grid.Near(new(50, 50)));
    }

    [Fact]
    public void A_walker_pushed_off_its_goal_comes_back_and_stands()
    {
        var agent = Walker(new(0, 0), new(1, 1));
        Run(1);
        // Compared exactly: the agent must land on the goal itself and not tremble around it.
        Assert.Equal((new(1, 1), Vector2.Zero), (agent.Node.World, agent.Velocity));

        agent.Node.World = new(3, 1);
        Loop.Frame();
        // Back at full speed after a single frame. The way of 2 units then takes one of the two
        // seconds that follow.
        Assert.Equal(-2, agent.Velocity.X, 3);
        Run(2);
        Assert.Equal((new(1, 1), Vector2.Zero), (agent.Node.World, agent.Velocity));
    }

    /// <summary>
    /// The first row demands a distance of at least 0.3 from the one standing in the way, the
    /// second a path straight through it.
    /// </summary>
    [Theory]
    [InlineData(Agent.Living, .3f, 9)]
    [InlineData(4, 0, .1f)]
    public void Walkers_go_round_the_living_and_over_the_dead(int layer, float least, float most)
    {
        var agent = Walker(new(0, 0), new(6, 0));
        Walker(new(3, 0), new(3, 0)).Layer = layer;
        var nearest = float.MaxValue;
        var before = 0f;
        // 200 frames at speed 2 cover 6.67 units; the straight way is 6, so the detour has to stay
        // short.
        for (var i = 0; i < 200; i++)
        {
            Loop.Frame();
            Assert.True(agent.Node.World.X >= before, "never backwards");
            before = agent.Node.World.X;
            nearest = Math.Min(nearest, Vector2.Distance(agent.Node.World, new(3, 0)));
        }

        Assert.InRange(nearest, least, most);
        Assert.Equal(new(6, 0), agent.Node.World);
    }

    [Fact]
    public void A_dozen_on_one_spot_spread_over_their_road_and_no_further()
    {
        var dozen = Enumerable.Range(0, 12).Select(_ => Walker(new(0, 0), new(30, 0))).ToList();
        dozen.ForEach(agent => agent.Road = (-1, 1));
        Run(5);

        // The outermost must come near the edge of the road at 1, with a little slack beyond it.
        // In 5 seconds a free walker covers 10 units, so crowding may cost up to 3.
        Assert.InRange(dozen.Max(agent => Math.Abs(agent.Node.World.Y)), .8f, 1.05f);
        Assert.All(dozen, agent => Assert.InRange(agent.Node.World.X, 7, 10));
    }

    [Fact]
    public void The_camera_always_sees_the_same_width_and_glides_to_what_is_new()
    {
        var target = new Node { World = new(100, 50) };
        var camera = new Node().Add<WorldCamera>();
        camera.Follow = target;
        camera.HalfWidth = 10;
        camera.Framing = new(.25f, .5f);

        // Twice HalfWidth is 20, and 780 / 1040 of that is 15. The target sits a quarter from the
        // left: 100 - 0.25 * 20 = 95, and 50 - 0.5 * 15 = 42.5.
        Assert.Equal(new Rect(95, 42.5f, 20, 15), camera.Seen);
        Assert.Equal(new(260, 390), camera.ToScreen(target.World));
        Assert.Equal(new(115, 57.5f), camera.ToWorld(Screen.Size));

        // Before the first frame a new HalfWidth counts at once; from here on the camera glides to
        // it.
        Loop.Frame();
        camera.HalfWidth = 20;
        Assert.Equal(20, camera.Seen.Width);
        Run(.3f);
        Assert.InRange(camera.Seen.Width, 25, 35);
        Run(.3f);
        Assert.Equal(40, camera.Seen.Width);
        // The view now starts at 100 - 0.25 * 40 = 90 and ends at 130, between the two left edges
        // tried.
        Assert.True(camera.Sees(new(129, 50, 5, 5)));
        Assert.False(camera.Sees(new(131, 50, 5, 5)));
    }

    static Node Place(string name, float x, float y, float size) => new(name) { Size = new(size), World = new(x, y) };

    static Agent Walker(Vector2 from, Vector2 to)
    {
        var agent = new Node { World = from }.Add<Agent>();
        (agent.Goal, agent.Speed, agent.Moving) = (to, 2, true);
        return agent;
    }

    static void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--)
            Loop.Frame();
    }
}
