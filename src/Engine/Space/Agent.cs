namespace Vendral.Engine;

/// <summary>
/// Walks its object to a goal, in a straight line but for those who stand in the way. It goes on until it stands exactly
/// there, and comes back after a push: whoever moves the object moves the walker.
/// </summary>
public sealed class Agent : Component
{
    /// <summary>Walkers of this layer give way to each other; all others count for nobody.</summary>
    public const int Living = 1;

    /// <summary>From here on two feel each other.</summary>
    const float Room = 1;

    /// <summary>The largest part of a walker's speed that goes into giving way; the rest leads on to the goal.</summary>
    const float MostAside = .6f;

    public Vector2 Goal { get; set; }

    /// <summary>Units a second at most.</summary>
    public float Speed { get; set; }

    /// <summary>Whether it may walk at all.</summary>
    public bool Moving { get; set; }

    public int Layer { get; set; } = Living;

    /// <summary>Exactly 0 for one that stands.</summary>
    public Vector2 Velocity { get; private set; }

    static List<Agent> All => Context.Current.Part<AgentList>().Active;

    protected override void Enabled()
    {
        Goal = Node.World;
        All.Add(this);
    }

    protected override void Disabled()
    {
        All.Remove(this);
        Velocity = default;
    }

    protected override void Update()
    {
        var time = Loop.Scaled.Delta;
        if (time == 0)
            return;
        var here = Node.World;
        var way = Goal - here;
        var distance = way.Length();
        if (!Moving || Speed <= 0 || distance == 0)
        {
            Velocity = default;
            return;
        }
        if (distance <= Speed * time)
        {
            Node.World = Goal;
            Velocity = default;
            return;
        }
        var ahead = way / distance;
        var aside = Aside(here, ahead);
        Velocity = Speed * (ahead * MathF.Sqrt(1 - aside * aside) + new Vector2(-ahead.Y, ahead.X) * aside);
        Node.World = here + Velocity * time;
    }

    /// <summary>The share of the speed that leads to the left of the way, or to the right where negative.</summary>
    float Aside(Vector2 here, Vector2 ahead)
    {
        var aside = 0f;
        if (Layer != Living)
            return aside;
        var younger = false;
        foreach (var other in All)
        {
            younger |= other == this;
            if (other == this || other.Layer != Living)
                continue;
            var to = other.Node.World - here;
            var near = 1 - to.Length() / Room;
            // who is behind has to look out himself
            if (near <= 0 || Vector2.Dot(to, ahead) < 0)
                continue;
            // two who meet head on both go to their right; only those on one spot must part
            var isLeft = to == default ? younger : ahead.X * to.Y - ahead.Y * to.X > -.001f;
            aside += isLeft ? -near : near;
        }
        return Math.Clamp(aside, -MostAside, MostAside);
    }

    sealed class AgentList
    {
        public readonly List<Agent> Active = [];
    }
}
