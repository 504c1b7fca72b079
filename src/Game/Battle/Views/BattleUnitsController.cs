/*
 * Turns an entity's SkeletonAsset into a pooled view and ties the two together through the
 * entity's UnitController. SpawnSkeletonViewUnit is the way in: it picks the prefab, activates the
 * view and removes the SkeletonAsset, which thus works as an open request. ChangeLook gives the
 * old view back and goes the same way again with a new asset. A building with a
 * GroupSkeletonObject also gets a second entity, its member, which is shown by a view of its own.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Views;

/// <summary>Gives units their views and takes them back.</summary>
public sealed class BattleUnitsController : BaseController
{
    /// <summary>How far from the middle of his lane a walker steps for others.</summary>
    const float Leeway = 1;

    readonly LazyInject<LocationsController> locations = new();
    PoolManager poolManager = null!;
    BattlePreloadManager preloadManager = null!;
    UnitsViewConfig looks = null!;

    public override void Init()
    {
        looks = DI.Need<IConfigsProvider>().GetConfig<UnitsViewConfig>().Needed();
        preloadManager = DI.Need<BattlePreloadManager>();
        poolManager = DI.Need<PoolManager>();
        DI.Add(this, "core");
        if (DI.Get<BattleController>("core") is { } battle)
            Own(battle.OnResult.Subscribe(_ => HideUI()));
    }

    /// <summary>Makes the view of an entity and ties both together.</summary>
    public void SpawnSkeletonViewUnit(Entity entity)
    {
        if (!entity.Try<SkeletonAsset>(out var asset))
        {
            Logger.Error(nameof(BattleUnitsController), $"{entity.Get<UnitData>().UnitInfo.Id} has no look.");
            return;
        }
        // Stays null, not the enum's first value, for whatever is no obstacle.
        var kind = entity.Try<ObstacleData>(out var obstacle) ? obstacle.ObstacleInfo.Type : default(ObstacleType?);
        var info = preloadManager.Skeletons.GetSkeletonViewInfo(asset.Data, kind);
        var view = poolManager.SpawnObject(info.Prefab, entity.Get<Position>(), 0, Node).Need<UnitView>();
        // A lane at height 3 gives a road from 2 to 4. Without a lane, a location or a valid line
        // number the road has no practical bounds.
        view.Node.Get<Agent>()?.Road = RoadOf(entity);
        try
        {
            view.InjectActivation(entity, info, GetSkinName(entity, info));
        }
        catch
        {
            // the next attempt takes another
            view.Node.Destroy();
            throw;
        }
        // Only after the activation has succeeded: if that throws, the asset is still there and
        // the spawn can be tried again.
        entity.Remove<SkeletonAsset>();
        AttachUnitController(entity, view);
    }

    /// <summary>Gives a building, or who stands on one, another view in the middle of a battle.</summary>
    public void ChangeLook(Entity entity, SkeletonViewData look)
    {
        if (!entity.Try<UnitController>(out var old))
            return;
        // Has to come before the spawn, which puts the new view into the same UnitController.
        ReleaseController(old.View);
        entity.Set(new SkeletonAsset(look));
        SpawnSkeletonViewUnit(entity);
        // Building and member both carry GroupUnits, so the comparison finds out whether this is
        // the member. A new view of the member must be told its group again; for the building,
        // CreateGroup has done so during the spawn.
        if (entity.Try<GroupUnits>(out var group) && group.Member == entity)
            entity.Set(new InjectGroup((GroupCastleUnitSender)group.MainEntity.Get<UnitController>().View.Needed()));
    }

    /// <summary>Takes the bars of all units away, when the battle is decided.</summary>
    public void HideUI()
    {
        // Reaches the units because their views are spawned below this controller's node.
        foreach (var bar in Node.Below<StatusBar>())
            bar.Hide();
    }

    public void ReleaseController(IUnitController? controller)
    {
        // Nothing happens for a missing controller or one whose node is gone already.
        if (controller?.Node is not { Gone: false } node)
            return;
        node.Need<UnitView>().Disable();
        poolManager.ReleaseObject(node);
    }

    void AttachUnitController(Entity entity, UnitView view)
    {
        IUnitController controller = entity.Has<GroupSkeletonObject>() ? CreateGroup(entity, view) : view;
        entity.Get<UnitController>().Init(entity, controller);
    }

    /// <summary>Who has no lane walks where he likes.</summary>
    (float Low, float High) RoadOf(Entity unit) =>
        unit.Try<AssignedLine>(out var line)
        && locations.OrNull?.CurrentLocation?.LineControllers.ElementAtOrDefault(line.Value) is { } lane
            ? (lane.Node.World.Y - Leeway, lane.Node.World.Y + Leeway)
            : (float.MinValue, float.MaxValue);

    /// <summary>
    /// Obstacles look like their type and the location, others like the side they fight for.
    /// </summary>
    string GetSkinName(Entity entity, SkeletonViewInfo info) =>
        entity.Try<ObstacleData>(out var obstacle)
            ? SkeletonViewInfo.GetSkinName(
                obstacle.ObstacleInfo.Type,
                locations.OrNull?.CurrentLocation.Type ?? default
            )
            : info.GetSkinName(entity.Has<PlayerTag>());

    /// <summary>Somebody who stands there already stays when the building gets another view.</summary>
    GroupCastleUnitSender CreateGroup(Entity building, UnitView view)
    {
        var group = new GroupCastleUnitSender(view);
        var member = building.Try<GroupUnits>(out var known) ? known.Member : default;
        // The default entity does not exist, so a building without a known member gets one here.
        if (!member.Exists)
            member = CreateMember(building, building.Get<GroupSkeletonObject>());
        // Set for a member who stayed, too, since each new view of the building brings a new group
        // object.
        member.Set(new InjectGroup(group));
        return group;
    }

    Entity CreateMember(Entity building, GroupSkeletonObject data)
    {
        var member = building.World.CreateEntity(EntityType.Battle);
        member.Set(building.Get<Position>());
        member.Set(new Summoner(building));
        // The member fights on the side of its building.
        new UnitInfo(data.GroupUnitData.Id, data.GroupUnitData, null, building.Has<PlayerTag>()).SetupEntity(
            member,
            building.World
        );
        // Without a look the member is still made and linked, but gets no SkeletonAsset here.
        if (looks.GetSkeleton(data.IdSkeleton) is { } look)
            member.Set(new SkeletonAsset(look));
        else
            Logger.Error(nameof(BattleUnitsController), $"skeletonId {data.IdSkeleton} не найден в конфиге");
        building.Get<RelatedEntities>().Add(member);
        // Both need the link: the building finds its member again when its look changes, and the
        // member finds the building whose group it belongs to.
        building.Set(new GroupUnits(building, member));
        member.Set(new GroupUnits(building, member));
        return member;
    }
}
