using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Gives units their views and takes them back.</summary>
public sealed class BattleUnitsController : BaseController
{
    PoolManager poolManager = null!;

    /// <summary>The looks of this battle.</summary>
    public SkeletonsPreloader Skeletons { get; private set; } = null!;

    public override void Init()
    {
        var configs = DI.Get<IConfigsProvider>("core")!;
        Skeletons = new(configs.GetConfig<UnitsViewConfig>()!, configs.GetConfig<BattleConfig>()!);
        poolManager = DI.Get<PoolManager>("core")!;
        DI.Add(this, "core");
    }

    /// <summary>Makes the view of an entity and ties both together.</summary>
    public void SpawnSkeletonViewUnit(Entity entity)
    {
        if (!entity.Try<SkeletonAsset>(out var asset))
        {
            Logger.Error(nameof(BattleUnitsController), $"{entity.Get<UnitData>().UnitInfo.Id} has no look.");
            return;
        }
        var info = Skeletons.GetSkeletonViewInfo(asset.Data);
        var view = poolManager.SpawnObject(info.Template, entity.Get<Position>(), 0, Node).Get<UnitView>()!;
        view.InjectActivation(entity, info, info.GetSkinName(entity.Has<PlayerTag>()));
        entity.Get<UnitController>().Init(entity, view);
        entity.Remove<SkeletonAsset>();
    }

    public void ReleaseController(IUnitController? controller)
    {
        if (controller?.Node is not { Gone: false } node)
            return;
        node.Get<UnitView>()!.Disable();
        poolManager.ReleaseObject(node);
    }
}
