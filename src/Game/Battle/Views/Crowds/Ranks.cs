namespace Vendral.Game.Battle.Views;

/// <summary>
/// Those of one side who walk on one lane, the foremost first. Each is shown where he is if there is room, else in another
/// row of the lane, or so far behind as it takes: never where he would seem to have passed the enemy. With their backs
/// to the wall they press forward, and the enemy is seen to give way.
/// </summary>
/// <param name="way">1 for those who march to the right, else -1.</param>
sealed class Ranks(int way)
{
    /// <summary>From each to the next, whatever their rows, as a share of their width: no head hides another.</summary>
    const float Stagger = 1.05f;

    /// <summary>From each to the next of his row.</summary>
    const float Gap = 2;

    /// <summary>Less than this is no reason to pass somebody, or to take another row, or they would dither.</summary>
    const float Passing = 0.8f;
    const float Changing = 0.35f;

    /// <summary>Seconds for which one keeps to a row that he has taken.</summary>
    const float Patience = 1.5f;

    /// <summary>More than so many close up, or the last would be seen far from where he is.</summary>
    const float Roomy = 9;

    /// <summary>From the middle of a castle to where the last of them may stand.</summary>
    const float Gate = 1.8f;

    /// <summary>How far they may press forward when there is no room behind them.</summary>
    const float MostPressed = 5.5f;

    /// <summary>
    /// Above the lane's middle; the usual one first, and last that in which a giant would hide all others. Between two
    /// lanes more ground is left than between two rows, so that each crowd is seen to be one.
    /// </summary>
    static readonly float[] rows = [0.1f, 0.75f, -0.55f];

    readonly List<Stander> members = [];

    public Stander? Foremost => members.Count > 0 ? members[0] : null;
    public Stander? Rearmost => members.Count > 0 ? members[^1] : null;

    float Closeness => Math.Min(1, Roomy / members.Count);

    public void Add(Stander member) => members.Add(member);

    public void Remove(Stander member) => members.Remove(member);

    /// <summary>The order of the last frame is nearly right.</summary>
    public void Sort()
    {
        for (var i = 1; i < members.Count; i++)
        for (var j = i; j > 0 && Ahead(members[j]) > Ahead(members[j - 1]) + Passing; j--)
            (members[j], members[j - 1]) = (members[j - 1], members[j]);
    }

    /// <summary>How far all must step forward for the last not to hide their castle.</summary>
    public float Pressure(Vector2 castle)
    {
        var gate = castle.X * way + Gate;
        var (end, pressure) = (gate, 0f);
        for (var i = members.Count - 1; i >= 0; i--)
        {
            // who walks in from behind the castle does not push the others yet
            pressure = Math.Max(pressure, end - Math.Max(gate, Ahead(members[i])));
            end += members[i].Width * Stagger * Closeness;
        }
        return Math.Min(pressure, MostPressed);
    }

    /// <param name="castle">Their own, in the middle of the lane. They close up before they would hide it.</param>
    /// <param name="forward">How far all of them are shown ahead of their places.</param>
    /// <param name="back">How far the foremost gives way to the enemy.</param>
    public void Arrange(Vector2 castle, float forward, float back)
    {
        if (members.Count == 0)
            return;
        var front = Ahead(members[0]) + forward - back;
        var squeeze = Closeness * Math.Clamp((front - castle.X * way - Gate) / Length(), 0.1f, 1);

        // up to where there is room: in each row, and behind the last one
        Span<float> free = stackalloc float[rows.Length];
        free.Fill(float.MaxValue);
        var behind = float.MaxValue;
        foreach (var member in members)
        {
            member.StandsBehind = member != Foremost;
            var half = member.Width * squeeze / 2;
            var best = Math.Min(Math.Min(Ahead(member) + forward, front), behind - half * Stagger);
            var row = ChooseRow(member, free, best + half * Gap);
            var ahead = Math.Min(best, free[row] - half * Gap);
            (free[row], behind) = (ahead - half * Gap, ahead - half * Stagger);
            member.ShowAt(new(ahead * way, castle.Y + rows[row]));
        }
    }

    /// <summary>Of their queue, where there is room for it.</summary>
    float Length()
    {
        var length = 0f;
        foreach (var member in members)
            length += member.Width * Stagger;
        return length * Closeness;
    }

    /// <param name="needed">Up to where a row must be free for him not to fall back.</param>
    static int ChooseRow(Stander member, ReadOnlySpan<float> free, float needed)
    {
        var (row, until) = member.Row;
        if (Loop.Scaled.Now < until)
            return row;
        var best = 0;
        for (var other = 1; other < free.Length - (member.IsLarge ? 1 : 0); other++)
            if (Math.Min(needed, free[other]) > Math.Min(needed, free[best]))
                best = other;
        if (!member.IsNew && Math.Min(needed, free[best]) < Math.Min(needed, free[row]) + Changing)
            return row;
        member.Row = (best, Loop.Scaled.Now + Patience);
        return best;
    }

    float Ahead(Stander member) => member.Place.X * way;
}
