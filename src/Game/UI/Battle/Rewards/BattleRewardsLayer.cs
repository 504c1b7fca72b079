using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>All that the battle screen shows of earnings.</summary>
public sealed class BattleRewardsLayer : Component
{
    readonly UnitsRewardContainer unitsRewardContainer = null!;
    readonly TapRewardContainer tapRewardContainer = null!;
    readonly RewardPanel rewardPanel = null!;

    public TapRewardContainer Drops => tapRewardContainer;

    /// <summary>For each battle, while the curtain is still down.</summary>
    public void Init(FieldSpace space, CompositeDisposable disp)
    {
        var configs = DI.Need<IConfigsProvider>();
        var ui = configs.GetConfig<UiConfig>().Needed();
        var battle = DI.Need<BattleManager>();
        unitsRewardContainer.Init(
            ui.BattleRewardConfig,
            battle,
            configs.GetConfig<UnitPropertiesConfig>().Needed(),
            space
        );
        tapRewardContainer.Init(ui.CurrenciesConfig, battle, space);
        rewardPanel.Init(
            battle,
            ui.BattleRewardConfig,
            DI.Need<BattleCurrencyManager>(),
            DI.Need<MetaCurrencyManager>()
        );
        disp.Add(Disposable.Combine(unitsRewardContainer, tapRewardContainer, rewardPanel));
    }
}
