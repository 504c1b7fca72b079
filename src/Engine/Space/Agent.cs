using System.Runtime.InteropServices;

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

    /// <summary>In a throng the first few say enough.</summary>
    const int MostFelt = 12;

    /// <summary>Or the foremost of a throng would look at all who are behind him.</summary>
    const int MostLookedAt = 48;

    /// <summary>The squares in which one feels others, the own first.</summary>
    static readonly (int X, int Y)[] around =
    [
        (0, 0),
        (1, 0),
        (-1, 0),
        (0, 1),
        (0, -1),
        (1, 1),
        (-1, -1),
        (1, -1),
        (-1, 1),
    ];

    /// <summary>Its place among those of the crowd; -1 when it came too late for this frame.</summary>
    int number = -1;

    public Vector2 Goal { get; set; }

    /// <summary>Units a second at most.</summary>
    public float Speed { get; set; }

    /// <summary>Whether it may walk at all.</summary>
    public bool Moving { get; set; }

    public int Layer { get; set; } = Living;

    /// <summary>The heights beyond which it gives way to nobody; only its goal leads it there.</summary>
    public (float Low, float High) Road { get; set; } = (float.MinValue, float.MaxValue);

    /// <summary>Exactly 0 for one that stands.</summary>
    public Vector2 Velocity { get; private set; }

    Crowd Others => field ??= Context.Current.Part<Crowd>();

    protected override void Enabled()
    {
        Goal = Node.World;
        number = -1;
        Others.Active.Add(this);
    }

    protected override void Disabled()
    {
        Others.Active.Remove(this);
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
        if (aside * ahead.X > 0 ? here.Y >= Road.High : here.Y <= Road.Low)
            aside = 0;
        Velocity = Speed * (ahead * MathF.Sqrt(1 - aside * aside) + new Vector2(-ahead.Y, ahead.X) * aside);
        Node.World = here + Velocity * time;
    }

    /// <summary>The share of the speed that leads to the left of the way, or to the right where negative.</summary>
    float Aside(Vector2 here, Vector2 ahead)
    {
        if (Layer != Living)
            return 0;
        Others.Note();
        var spots = CollectionsMarshal.AsSpan(Others.Spots);
        var (aside, felt, lookedAt) = (0f, 0, 0);
        foreach (var (x, y) in around)
        {
            for (var other = Others.First(here + new Vector2(x, y) * Room); other >= 0; )
            {
                if (felt == MostFelt || lookedAt++ == MostLookedAt)
                    return Math.Clamp(aside, -MostAside, MostAside);
                var (place, next) = spots[other];
                var to = place - here;
                // who is behind has to look out himself
                if (other != number & to.LengthSquared() < Room * Room & Vector2.Dot(to, ahead) >= 0)
                {
                    var near = 1 - to.Length() / Room;
                    // two who meet head on both go to their right; only those on one spot must part
                    var isLeft = to == default ? other > number : ahead.X * to.Y - ahead.Y * to.X > -.001f;
                    aside += isLeft ? -near : near;
                    felt++;
                }
                other = next;
            }
        }
        return Math.Clamp(aside, -MostAside, MostAside);
    }

    /// <summary>All walkers, and where the living stood before the first of them took this frame's step.</summary>
    sealed class Crowd
    {
        /// <summary>Squares as large as a walker's room. The pattern repeats, so any ground has them.</summary>
        const int Columns = 64;
        const int Rows = 16;

        readonly int[] firsts = new int[Columns * Rows];
        double noted = -1;

        public List<Agent> Active { get; } = [];

        /// <summary>By number. Those of one square are chained, up to -1.</summary>
        public List<(Vector2 Place, int Next)> Spots { get; } = [];

        /// <summary>The number of the first one in the square of a point.</summary>
        public int First(Vector2 point) => firsts[Square(point)];

        public void Note()
        {
            if (noted == Loop.Scaled.Now)
                return;
            noted = Loop.Scaled.Now;
            Array.Fill(firsts, -1);
            Spots.Clear();
            foreach (var agent in Active)
            {
                agent.number = agent.Layer == Living ? Spots.Count : -1;
                if (agent.number < 0)
                    continue;
                var place = agent.Node.World;
                Spots.Add((place, First(place)));
                firsts[Square(place)] = agent.number;
            }
        }

        static int Square(Vector2 point) =>
            ((int)MathF.Floor(point.Y / Room) & (Rows - 1)) * Columns
            + ((int)MathF.Floor(point.X / Room) & (Columns - 1));
    }
}
