using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// The rules let any number of units stand on one spot; this draws them apart, so that they can be counted. It only sets
/// <see cref="Node.Shift"/> and <see cref="SkeletonView.Shrink"/>, of which the fight knows nothing.
/// </summary>
public sealed class CrowdController : BaseController
{
    /// <summary>How near two enemies are seen to come to each other, as a share of their width.</summary>
    const float Reach = 1.1f;

    /// <summary>From here on they have passed each other.</summary>
    const float Passed = -1.5f;

    /// <summary>The size of all figures when there are so many of them; up to a few they keep their own.</summary>
    const float Small = 0.82f;
    const int Few = 10;
    const int Full = 24;

    /// <summary>
    /// How much smaller than the others one is shown that has so many so near. With less, two of a kind would seem to be of
    /// two kinds.
    /// </summary>
    const float Bowed = 0.88f;
    const float Many = 7;

    /// <summary>Of a boss, whoever stands about him.</summary>
    const float Imposing = 1.1f;
    const float Near = 6;

    /// <summary>With more on the field it is crowded everywhere.</summary>
    const int Throng = 48;

    /// <summary>From our castle to an enemy who has nobody before him: there is just time to send somebody.</summary>
    const float Alarming = 11;

    readonly List<Stander> all = [];
    readonly Stack<Stander> spare = [];
    readonly BarStacker bars = new();
    readonly LazyInject<LocationsController> locations = new();
    Filter units = null!;

    /// <summary>By lane.</summary>
    (Ranks Ours, Ranks Theirs)[] lanes = [];

    /// <summary>Where the bars of figures are seen, in the world; none in a throng.</summary>
    public IReadOnlyList<Rect> Bars => bars.Taken;

    /// <summary>Where the faces of figures are seen, in the world; none in a throng.</summary>
    public IEnumerable<Rect> Faces => all.Count > Throng ? [] : all.Select(stander => stander.Face);

    /// <summary>Where the stars over their heads are seen, in the world.</summary>
    public IEnumerable<Rect> Stars => all.Select(stander => stander.Star).OfType<Rect>();

    /// <summary>Somebody, or the star over his head, is seen in an area of the world; nobody in a throng.</summary>
    public bool IsAnybodyIn(Rect area)
    {
        if (all.Count > Throng)
            return false;
        foreach (var stander in all)
            if (stander.Hides(area))
                return true;
        return false;
    }

    /// <summary>Where a figure is seen whose star a tap in an area of the world could mean.</summary>
    public Rect? FindStarred(Rect area)
    {
        foreach (var stander in all)
            if (stander.Starred is { } starred && starred.Overlaps(area))
                return starred;
        return null;
    }

    public override void Init()
    {
        DI.Add(this, "core");
        units = DI.Need<GameSystems>().World.Filter([typeof(UnitController)], typeof(CastleTag), typeof(DeadTag));
    }

    protected override void LateUpdate()
    {
        if (units == null || units.Count + all.Count == 0)
            return;
        Gather();
        foreach (var stander in all)
            if (stander.Walks)
                stander.Resize(SizeOf(stander));
        for (var i = 0; i < lanes.Length; i++)
            Arrange(lanes[i].Ours, lanes[i].Theirs, locations.Value.Lines[i]);
        bars.Arrange(all);
    }

    /// <summary>Takes in who has come, and lets the fallen lie where they were last seen.</summary>
    void Gather()
    {
        if (lanes.Length != locations.Value.Lines.Count)
            lanes = [.. locations.Value.Lines.Select(_ => (new Ranks(1), new Ranks(-1)))];
        foreach (var unit in units)
            if (!unit.Has<IsPlaced>() && unit.Get<UnitController>().View is { } view)
                Enter(unit, view.Node.Need<UnitViewController>());
        var kept = 0;
        for (var i = 0; i < all.Count; i++)
        {
            var stander = all[i];
            stander.Look();
            stander.Join(stander is { IsGone: false, Walks: true } ? RanksOf(stander.Entity) : null);
            if (stander.IsGone)
                Leave(stander);
            else
                all[kept++] = stander;
        }
        all.RemoveRange(kept, all.Count - kept);
    }

    void Enter(Entity unit, UnitViewController figure)
    {
        if (!figure.RenderRoot.Active)
            return;
        unit.Tag<IsPlaced>();
        if (figure.Status == null)
            return;
        all.Add(spare.TryPop(out var stander) ? stander : new());
        all[^1].Begin(figure);
    }

    /// <summary>One that has only got another view comes back with that.</summary>
    void Leave(Stander stander)
    {
        if (stander.Entity.Exists)
            stander.Entity.Remove<IsPlaced>();
        spare.Push(stander);
    }

    /// <summary>By the lane on which it fights; giving way to others has led it off that lane's middle.</summary>
    Ranks? RanksOf(Entity unit) =>
        !unit.Try<AssignedLine>(out var line) || (uint)line.Value >= lanes.Length ? null
        : unit.Has<PlayerTag>() ? lanes[line.Value].Ours
        : lanes[line.Value].Theirs;

    static void Arrange(Ranks ours, Ranks theirs, LocationLineController line)
    {
        ours.Sort();
        theirs.Sort();
        var (home, away) = (line.EnemyCastlePoint.World, line.PlayerCastlePoint.World);
        var (ourPress, theirPress) = (ours.Pressure(home), theirs.Pressure(away));
        var overlap = Overlap(ours.Foremost, theirs.Foremost, ourPress + theirPress);
        // who has room behind him gives way
        var ourShare = Math.Clamp(overlap / 2 + theirPress - ourPress, 0, overlap);
        ours.Arrange(home, ourPress, ourShare);
        theirs.Arrange(away, theirPress, overlap - ourShare);
        var (ourFront, theirFront) = (ours.Foremost?.Place.X, theirs.Foremost?.Place.X);
        line.HeldGround.Hold(home.X, ourFront, theirFront, away.X);
        line.IsOpen = theirFront - home.X < Alarming && !(ours.Rearmost?.Place.X < theirFront);
    }

    /// <param name="nearer">By how much they are shown nearer to each other than they are.</param>
    static float Overlap(Stander? left, Stander? right, float nearer) =>
        left != null && right != null && right.Place.X - left.Place.X is > Passed and var between
            ? Math.Max(0, Reach * (left.Width + right.Width) / 2 - between + nearer)
            : 0;

    /// <summary>
    /// The more there are, the smaller all are shown; in a crowd, or before somebody on the lane behind, one is a little
    /// smaller still.
    /// </summary>
    float SizeOf(Stander stander)
    {
        if (stander.Entity.Has<BossTag>())
            return Imposing;
        var usual = float.Lerp(1, Small, Math.Clamp((all.Count - Few) / (float)(Full - Few), 0, 1));
        var smallest = usual * Bowed;
        if (all.Count > Throng)
            return smallest;
        var (others, room) = (-1f, 1f);
        foreach (var other in all)
        {
            others += Math.Clamp(2 - 2 * Vector2.Distance(other.Place, stander.Place) / Near, 0, 1);
            room = Math.Min(room, stander.SizeBefore(other));
        }
        return Math.Max(smallest, Math.Min(room, float.Lerp(usual, smallest, Math.Clamp((others - 1) / Many, 0, 1))));
    }

    struct IsPlaced;
}
