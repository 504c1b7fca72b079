using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// A unit of this battle before it is an entity, or an obstacle in a unit's place. Two of the same blueprint are equal.
/// </summary>
public sealed class UnitInfo(
    string id,
    UnitBlueprintData? data,
    ObstacleInfo? obstacleInfo = null,
    bool isPlayer = false
) : IEquatable<UnitInfo>
{
    readonly LazyInject<UpgradeHeroesConfig> levels = new();

    /// <summary>Null for an obstacle.</summary>
    public UnitBlueprint? Data { get; } = data == null ? null : new(data);
    public ObstacleInfo? ObstacleInfo => obstacleInfo;

    /// <summary>What it gets as soon as it is there; null for nothing.</summary>
    public UpgradeInfo? Upgrade { get; set; }

    /// <summary>The look that it wears in place of its own.</summary>
    public SkeletonViewData? SkeletonData { get; set; }

    /// <summary>Who stands on it in place of its own person.</summary>
    public GroupSkeletonObject? Crew { get; set; }

    /// <summary>-1 for none.</summary>
    public int AssignedLine { get; set; } = -1;
    public string Id => id;
    public bool IsPlayer { get; private set; } = isPlayer;
    public string Title => Data.Needed().Title;
    public ClassType MainClass => Data.Needed().Data.MainClass;
    public ClassType SubClass => Data.Needed().Data.SubClass;
    public SpellAim Aim => Data.Needed().Data.Aim;

    public void SetPlayer() => IsPlayer = true;

    public void SetupEntity(Entity entity, World world)
    {
        if (Data == null)
        {
            ObstacleInfo.Needed().SetupEntity(entity);
            return;
        }
        if (IsPlayer)
            entity.Tag<PlayerTag>();
        else
            entity.Tag<AITag>();
        entity.Tag<IdleTag>();
        entity.Tag<StopMoveTag>();
        entity.Set(new UnitData(this));
        Data.SetupEntity(entity, world);
        SetFirstLevel(entity);
        Upgrade?.Apply(entity);
        if (SkeletonData != null)
            entity.Set(new SkeletonAsset(SkeletonData));
        if (Crew is { } crew)
            entity.Set(crew);
    }

    /// <summary>Who comes without a card is as strong as a card of the first level, if there is one.</summary>
    void SetFirstLevel(Entity entity)
    {
        if (levels.OrNull?.HeroesUpgradeData.Find(row => row.Id == Id) is not { } card)
            return;
        if (card.GetStat(1, stat => stat.Key == UnitPropertyKeys.health) is > 0 and var health)
            entity.Set(new Health(health));
        if (card.GetStat(1, stat => stat.Key == UnitPropertyKeys.damage) is > 0 and var power)
            entity.Set(new Power(power));
    }

    public bool Equals(UnitInfo? other) => other?.Id == Id;

    public override bool Equals(object? other) => Equals(other as UnitInfo);

    public override int GetHashCode() => Id.GetHashCode();
}
