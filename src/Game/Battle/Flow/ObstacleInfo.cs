using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Flow;

/// <summary>An obstacle of this battle before it is an entity. Two of the same kind are equal.</summary>
public sealed class ObstacleInfo(ObstacleType type, ObstacleBlueprintData data, int line, int point, float destroyPrice)
    : IEquatable<ObstacleInfo>
{
    public ObstacleType Type => type;
    public ObstacleBlueprintData Data => data;
    public int AssignedLine { get; set; } = line;

    /// <summary>The building point on its lane that it stands on.</summary>
    public int AssignedPoint => point;
    public float DestroyPrice => destroyPrice;

    /// <summary>Those that a table has by lane and building point.</summary>
    public static IEnumerable<(ObstacleType Type, int Line, int Point)> Placed(IEnumerable<ObstacleType[]> lines) =>
        lines.SelectMany((l, line) => l.Select((type, point) => (type, line, point))).Where(o => o.type != 0);

    public UnitInfo AsUnitInfo() => new(data.Id, null, this, true);

    public void SetupEntity(Entity entity)
    {
        entity.Set(new ObstacleData(this));
        entity.Set(new UnitData(AsUnitInfo()));
        if (data.GetComponent<DestroyPriceComponent>() is { } price)
            entity.Set(new DestroyPrice(price.Value));
        if (data.GetComponent<SkeletonAssetComponent>() is { } look)
            entity.Set(new SkeletonAsset(look.Data));
        data.GetComponent<DeathFXAssetComponent>()?.Create(entity, null);
        data.GetComponent<DeathSfxAssetComponent>()?.Create(entity, null);
    }

    public bool Equals(ObstacleInfo? other) => other?.Type == Type;

    public override bool Equals(object? other) => Equals(other as ObstacleInfo);

    public override int GetHashCode() => (int)Type;
}
