using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Trials;

/// <summary>What a player sees of a figure or a tower.</summary>
/// <param name="Worth">In mana: its share of its card's price, less for its wounds.</param>
sealed record SeenUnit(Entity Entity, UnitInfo Card, int Lane, Vector2 Place, float Health, float Worth);

/// <summary>Who stands on the lanes, castles apart.</summary>
sealed class FieldSight(World world, int lanes)
{
    /// <summary>In mana, for one who was summoned and so has no price.</summary>
    const float LeastWorth = 0.5f;

    static readonly Type[] fighters = [typeof(UnitTag), typeof(AssignedLine), typeof(Health), typeof(UnitController)];

    readonly Filter units = world.Filter(fighters, typeof(DeadTag), typeof(CastleTag), typeof(NotTargetTag));
    readonly Filter castles = world.Filter([typeof(MainPlayerCastleTag), typeof(Health)]);
    readonly LazyInject<LocationsController> locations = new();

    public int Lanes => lanes;

    /// <summary>What is left of the health of the player's castles.</summary>
    public float CastleShare => castles.First.Try<Health>(out var health) ? health.CurrentValue / health.TotalValue : 0;

    public bool HasReds
    {
        get
        {
            foreach (var unit in units)
                if (IsOf(unit, false))
                    return true;
            return false;
        }
    }

    public List<SeenUnit> Reds() => Side(false);

    public List<SeenUnit> Blues() => Side(true);

    /// <summary>How far ahead of the first point of its lane.</summary>
    public float Advance(SeenUnit unit) => unit.Place.X - locations.Value.Lines[unit.Lane].BuildingPoints[0].World.X;

    List<SeenUnit> Side(bool isPlayer)
    {
        var side = new List<SeenUnit>();
        foreach (var unit in units)
            if (IsOf(unit, isPlayer))
                side.Add(See(unit));
        return side;
    }

    static bool IsOf(Entity unit, bool isPlayer) => unit.Has<PlayerTag>() == isPlayer && !unit.Has<ObstacleData>();

    static SeenUnit See(Entity unit)
    {
        var (card, health) = (unit.Get<UnitData>().UnitInfo, unit.Get<Health>());
        var price = Math.Max(LeastWorth, (float)card.Data.Needed().Price / Math.Max(card.Data.Count, 1));
        var worth = price * health.CurrentValue / health.TotalValue;
        return new(unit, card, unit.Get<AssignedLine>().Value, unit.Get<Position>(), health.CurrentValue, worth);
    }
}
