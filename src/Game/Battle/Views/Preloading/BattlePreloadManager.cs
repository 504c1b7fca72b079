using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Views;

/// <summary>All that is kept ready for battles. Found in the root "core".</summary>
public sealed class BattlePreloadManager
{
    public BattlePreloadManager()
    {
        var configs = DI.Need<IConfigsProvider>();
        var poolManager = DI.Need<PoolManager>();
        var (battle, prepool) = (
            configs.GetConfig<BattleConfig>().Needed(),
            configs.GetConfig<PrepoolConfig>().Needed()
        );
        UnitsView = new(poolManager, prepool, battle);
        Skeletons = new(configs.GetConfig<UnitsViewConfig>().Needed(), UnitsView, new(poolManager, prepool));
        Vfx = new(poolManager, prepool, configs.GetConfig<FXConfig>().Needed(), battle);
        DamageInfos = new(battle);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattlePreloadManager), "Initialized");
    }

    public SkeletonsPreloader Skeletons { get; }
    public UnitPrefabsPreloader UnitsView { get; }
    public VfxPreloader Vfx { get; }
    public DamageInfoPreloader DamageInfos { get; }
}
