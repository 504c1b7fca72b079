using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>Where and when the player may play a card, and how it comes onto the field.</summary>
public sealed class CardPlacement(World world)
{
    /// <summary>Towers stand on the first points only.</summary>
    const int TowerPoints = 4;

    /// <summary>So far before a point a unit counts as having reached it.</summary>
    const float Reach = 3;

    /// <summary>So far beside a point a tap still means it.</summary>
    const float Slack = 1.5f;

    /// <summary>So far an ordinary figure walks in a second.</summary>
    const float Pace = 1.5f;

    static readonly Type[] manaPool = [typeof(ManaPool), typeof(PlayerTag)];
    static readonly Type[] unitsOnLanes = [typeof(PlayerTag), typeof(UnitController), typeof(AssignedLine)];

    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly Filter pools = world.Filter(manaPool);
    readonly Filter units = world.Filter(unitsOnLanes, typeof(DeadTag), typeof(NotTargetTag));

    /// <summary>0 after the battle.</summary>
    public float Mana => pools.First.Try<ManaPool>(out var pool) ? pool.CurrentValue : 0;

    /// <summary>The building points of each lane, whatever stands on them.</summary>
    public IEnumerable<IEnumerable<Vector2>> Sites =>
        locations.Value.Lines.Select(lane => lane.BuildingPoints.Select(point => point.World));

    public bool IsEnoughMana(UnitInfo card) => Mana >= card.Data.Needed().Price;

    /// <summary>The building points of a lane on which the card can be placed now, the one next to the castle first.</summary>
    public IEnumerable<Vector2> Points(UnitInfo card, int line) =>
        FreePoints(line, card.MainClass == ClassType.ProtectiveTower ? TowerPoints : ReachedPoints(line));

    /// <summary>Who taps this place of the world with the card in hand plays it there.</summary>
    public bool Fits(UnitInfo card, Vector2 place) =>
        LineAt(place) is >= 0 and var line
        && (card.MainClass == ClassType.Skill || Points(card, line).Any(point => Math.Abs(point.X - place.X) < Slack));

    /// <summary>A figure that begins now could come so near to a place within some seconds.</summary>
    public bool CanComeNear(Vector2 place, float distance, float seconds) =>
        Enumerable
            .Range(0, locations.Value.Lines.Count)
            .SelectMany(line => FreePoints(line, ReachedPoints(line)))
            .Select(point => point with { X = Math.Clamp(place.X, point.X, point.X + seconds * Pace) })
            .Any(nearest => Vector2.Distance(nearest, place) < distance);

    /// <summary>The free points of all lanes at which figures can begin only as long as one is ahead.</summary>
    public IEnumerable<Vector2> PointsWonByFigures() =>
        Enumerable
            .Range(0, locations.Value.Lines.Count)
            .SelectMany(line =>
                FreePoints(line, ReachedPoints(line))
                    .Except(FreePoints(line, PointsBehind(line, Foremost(line, isTower: true))))
            );

    /// <summary>The free point at a place of the world, and whether figures can begin there: one has marched so far.</summary>
    public (Vector2 Point, bool IsReached)? PointAt(Vector2 place)
    {
        var line = LineAt(place);
        if (line >= 0)
            foreach (var point in FreePoints(line, TowerPoints))
                if (Math.Abs(point.X - place.X) < Slack)
                    return (point, FreePoints(line, ReachedPoints(line)).Contains(point));
        return null;
    }

    /// <summary>
    /// A tower on this point would leave figures none to begin at, at the latest when those on the lane have fallen. One
    /// further ahead opens the points behind it.
    /// </summary>
    public bool WouldShut(int line, Vector2 point) =>
        FreePoints(line, PointsBehind(line, Math.Max(point.X, Foremost(line, isTower: true))))
            .All(free => free == point);

    /// <summary>So would this card on the point at a place of the world.</summary>
    public bool WouldShut(UnitInfo card, Vector2 place) =>
        card.MainClass == ClassType.ProtectiveTower
        && PointAt(place) is var (point, _)
        && WouldShut(LineAt(place), point);

    /// <summary>The place of the tower that has left them none.</summary>
    public Vector2? FindShuttingTower(int line)
    {
        if (!FreePoints(line, ReachedPoints(line)).Any())
            foreach (var point in locations.Value.Lines[line].BuildingPoints)
                if (HasTower(point.World))
                    return point.World;
        return null;
    }

    /// <summary>The lane at a place of the world, -1 for none.</summary>
    public int LineAt(Vector2 place)
    {
        var lines = locations.Value.Lines;
        for (var line = 0; line < lines.Count; line++)
            if (lines[line].LineCollider.Bounds.Contains(place))
                return line;
        return -1;
    }

    IEnumerable<Vector2> FreePoints(int line, int count)
    {
        var open = state.Value.BattleInfo.Needed().Location.Data.UnlockedSlots;
        var points = locations.Value.Lines[line].BuildingPoints;
        for (var i = 0; i < Math.Min(count, open); i++)
            if (!IsTaken(line, i))
                yield return points[i].World;
    }

    /// <summary>Pays for the card and brings it onto the field.</summary>
    public void Place(UnitInfo card, int line, Vector2 position)
    {
        foreach (var pool in pools)
            pool.Get<ManaPool>().AddValue(-card.Data.Needed().Price);
        battleManager.Value.ChangeCard();
        var request = world.CreateEntity(EntityType.Battle);
        request.Tag<PlayerTag>();
        request.Set(new SpawnPlayerUnit(card, line, position));
    }

    /// <summary>Where the skill of a card acts that was cast on a lane; null for one that does not say it.</summary>
    public Vector2? CastPoint(UnitInfo card, int line, Vector2 tapped) =>
        card.Aim switch
        {
            SpellAim.Spot => tapped,
            SpellAim.Field => Vector2.Zero,
            SpellAim.Lane => locations.Value.Lines[line].BuildingPoints[0].World,
            _ => null,
        };

    /// <summary>At so many points of a lane figures can begin: one more than the player's foremost unit has passed.</summary>
    public int ReachedPoints(int line) => PointsBehind(line, Foremost(line));

    int PointsBehind(int line, float x)
    {
        var points = locations.Value.Lines[line].BuildingPoints;
        var count = 1;
        while (count + 1 < points.Count && x > points[count + 1].World.X - Reach)
            count++;
        return count;
    }

    /// <summary>How far the player's units on a lane have come, or only his towers.</summary>
    float Foremost(int line, bool isTower = false)
    {
        var foremost = 0f;
        foreach (var unit in units)
            if (unit.Get<AssignedLine>().Value == line && (!isTower || IsTower(unit)))
                foremost = Math.Max(foremost, unit.Get<Position>().Value.X);
        return foremost;
    }

    /// <summary>By an obstacle other than fog, or by a tower.</summary>
    bool IsTaken(int line, int point)
    {
        var place = locations.Value.Lines[line].BuildingPoints[point].World;
        foreach (var obstacle in world.Having<ObstacleData>())
            if (
                obstacle.Get<ObstacleData>().ObstacleInfo is { Type: not ObstacleType.Fog } info
                && (info.AssignedLine, info.AssignedPoint) == (line, point)
            )
                return true;
        return HasTower(place);
    }

    bool HasTower(Vector2 point)
    {
        foreach (var unit in units)
            if (IsTower(unit) && Vector2.Distance(unit.Get<Position>(), point) < 0.5f)
                return true;
        return false;
    }

    static bool IsTower(Entity unit) =>
        unit.Get<UnitData>().UnitInfo is { Data: not null, MainClass: ClassType.ProtectiveTower };
}
