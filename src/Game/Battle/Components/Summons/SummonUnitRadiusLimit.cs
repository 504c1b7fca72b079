using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Brings units that gather round the selected targets, or round the invoker: each new one stands beside or opposite to
/// one that is there. Upgrades say how many; what they add comes at once.
/// </summary>
public sealed class SummonUnitRadiusLimitAction : UpgradableAction<SummonUnitRadiusLimitTask>, ISummonAction
{
    public UnitBlueprintData Unit { get; init; } = null!;

    /// <summary>At least one comes.</summary>
    public int Count { get; init; } = 1;
    public float RadiusSpawnMin { get; init; }
    public float RadiusSpawnMax { get; init; }

    /// <summary>Who would come nearer than this to the target tries once more.</summary>
    public float RadiusAlly { get; init; }

    protected override SummonUnitRadiusLimitTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, Unit),
            overrides.GetValue(this, Count),
            overrides.GetValue(this, RadiusSpawnMin),
            overrides.GetValue(this, RadiusSpawnMax),
            overrides.GetValue(this, RadiusAlly)
        );
}

public sealed class SummonUnitRadiusLimitTask(
    UnitBlueprintData blueprint,
    int count,
    float radiusMin,
    float radiusMax,
    float radiusAlly
) : UpgradableTask(count), INeedsNoTargets
{
    static readonly Type[] units = [typeof(UnitData), typeof(Position)];

    readonly List<Vector2> allies = [];
    readonly List<Vector2> free = [];

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        Summon(Math.Max(Count, 1), invoker, skill);
        return true;
    }

    protected override void OnUpgraded(int before, Entity invoker, Entity skill) =>
        Summon(Count - before, invoker, skill);

    void Summon(int number, Entity invoker, Entity skill)
    {
        for (var i = 0; i < number; i++)
        {
            var target = skill.SummonTarget(invoker, i);
            FindAllies(target);
            var unit = skill.World.CreateEntity(EntityType.Battle);
            unit.Set(invoker.Get<AssignedLine>());
            unit.Set<Position>(GetPlace(target.Get<Position>()));
            unit.BecomeSummon(blueprint, invoker);
        }
    }

    /// <summary>The newest is the last one.</summary>
    void FindAllies(Entity target)
    {
        allies.Clear();
        foreach (var unit in target.World.Filter(units))
            if (unit.Has<PlayerTag>() == target.Has<PlayerTag>() && unit.Get<UnitData>().UnitInfo.Id == blueprint.Id)
                allies.Add(unit.Get<Position>());
    }

    Vector2 GetPlace(Vector2 centre)
    {
        if (allies.Count == 0)
            return centre + new Vector2(BattleRandom.Rng.Value < 0.5f ? -GetRadius() : GetRadius(), 0);
        free.Clear();
        foreach (var ally in allies)
        {
            AddFree(GetPlaceBeside(ally, centre, 90));
            AddFree(GetPlaceBeside(ally, centre, 180));
        }
        if (free.Count > 0)
            return free[BattleRandom.Rng.Range(0, free.Count)];
        return GetPlaceBeside(allies[^1], centre, allies.Count % 2 == 1 ? 180 : 180f / allies.Count);
    }

    void AddFree(Vector2 place)
    {
        foreach (var ally in allies)
            if (Vector2.DistanceSquared(ally, place) < 1e-8f)
                return;
        free.Add(place);
    }

    /// <param name="angle">Degrees clockwise from the ally, seen from the centre.</param>
    Vector2 GetPlaceBeside(Vector2 ally, Vector2 centre, float angle)
    {
        var way = (ally - centre).Direction();
        if (way == default)
            way = Vector2.UnitY;
        var turn = BallisticUtils.Heading(angle);
        var direction = new Vector2(way.X * turn.X + way.Y * turn.Y, way.Y * turn.X - way.X * turn.Y);
        var offset = direction * new Vector2(GetRadius(), GetRadius());
        return centre + (offset.Length() >= radiusAlly ? offset : direction * new Vector2(GetRadius(), GetRadius()));
    }

    float GetRadius() => BattleRandom.Rng.Range(radiusMin, radiusMax);
}
