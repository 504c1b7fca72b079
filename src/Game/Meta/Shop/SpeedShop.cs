using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Shop;

/// <summary>Sells the double speed: as packs of time, or where the balance has no timer for the rest of one battle.</summary>
public sealed class SpeedShop
{
    readonly BattleRewardConfig config = DI.Need<BattleRewardConfig>();
    readonly MetaState state = DI.Need<GameState>().MetaState;

    /// <summary>A ticket is worth the smallest pack of time.</summary>
    public Purchase ForTicket() =>
        new(
            new(CurrencyType.SpeedTickets, 1),
            "purchase_speed_ticket",
            () =>
            {
                if (config.UseSpeedX2Timer)
                    AddTime(0);
            }
        );

    public Purchase ForOneBattle() => ForCrystals(config.BaseSpeedX2Cost, AnalyticsKeys.SpeedBoostKey, 0);

    public Purchase Pack(int pack)
    {
        double price = config.SpeedX2Cost[pack];
        return ForCrystals(price, $"{AnalyticsKeys.SpeedBoostKey}_{(int)price}", pack);
    }

    /// <summary>Also for an advertisement, and as the tutorial's gift.</summary>
    public void Give(int pack)
    {
        if (config.UseSpeedX2Timer)
            AddTime(pack);
        else
            state.BattleSpeedInfo.SetSpeedState(true);
        state.ForceSave();
    }

    void AddTime(int pack)
    {
        state.BattleSpeedInfo.AddTime(pack);
        Receipt.Write("speed", (Receipt.Speed, config.SpeedX2Time[pack]));
    }

    Purchase ForCrystals(double price, string target, int pack) =>
        new(new(CurrencyType.Hard, price), target, () => Give(pack));
}
