using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Somebody stands on the building and does its fighting.</summary>
/// <param name="IdSkeleton">His look.</param>
public readonly record struct GroupSkeletonObject(string IdSkeleton, UnitBlueprintData GroupUnitData);

/// <summary>On both: the building and who stands on it.</summary>
public readonly record struct GroupUnits(Entity MainEntity, Entity Member);

/// <summary>Names a look that is needed besides the unit's own.</summary>
public interface ISkeletonPreload
{
    string IdSkeleton { get; }
}

public abstract class EquipSlotUnitSkeletonComponent : EcsComponent<GroupSkeletonObject>, ISkeletonPreload
{
    public string IdSkeleton { get; init; } = "";
    public UnitBlueprintData GroupUnitData { get; init; } = null!;

    protected override GroupSkeletonObject GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(IdSkeleton, GroupUnitData);
}

public sealed class CastleEquipSlotUnitSkeletonComponent : EquipSlotUnitSkeletonComponent;

public sealed class TowerEquipSlotUnitSkeletonComponent : EquipSlotUnitSkeletonComponent;
