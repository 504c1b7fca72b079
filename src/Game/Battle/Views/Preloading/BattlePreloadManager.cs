using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Views;

/// <summary>All that is kept ready for battles. Found in the root "core".</summary>
public sealed class BattlePreloadManager
{
    public BattlePreloadManager()
    {
        var configs = DI.Get<IConfigsProvider>("core")!;
        var poolManager = DI.Get<PoolManager>("core")!;
        var (battle, prepool) = (configs.GetConfig<BattleConfig>()!, configs.GetConfig<PrepoolConfig>()!);
        UnitsView = new(poolManager, prepool, battle);
        Skeletons = new(configs.GetConfig<UnitsViewConfig>()!, UnitsView);
        Vfx = new(poolManager, prepool, configs.GetConfig<FXConfig>()!, battle);
        DamageInfos = new(battle);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattlePreloadManager), "Initialized");
    }

    public SkeletonsPreloader Skeletons { get; }
    public UnitPrefabsPreloader UnitsView { get; }
    public VfxPreloader Vfx { get; }
    public DamageInfoPreloader DamageInfos { get; }
}
