using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Chests;

/// <summary>Shows the chests that were opened, all that wait in one go, as soon as nothing else has the player's eye.</summary>
public sealed class ChestShow
{
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<BattleManager> battle = new();
    readonly OpenedChests chests;
    bool isRunning;

    public ChestShow(OpenedChests chests)
    {
        this.chests = chests;
        chests.OnAdded.Subscribe(() => Run().Forget());
    }

    bool IsStageFree =>
        !chests.IsHeld
        && router.OrNull is { IsLoadingActive: false, CurrentRouts.Count: > 0 }
        && battle.OrNull is not { IsBattle: true }
        // one that waits behind the shop for the player's way back does not hold up what he buys there
        && !VNGC.Features.Alerts().HasAlertInSight;

    async Task Run()
    {
        if (isRunning)
            return;
        isRunning = true;
        try
        {
            // more may come in this frame
            await Wait.EndOfFrame();
            while (chests.Count > 0)
            {
                await Wait.Until(() => IsStageFree);
                await router.Value.Detour(
                    RoutKeys.Hub.chestRewards,
                    null,
                    (RoutArgKeys.Hub.ChestRewards.chests, chests.TakeAll())
                );
            }
        }
        finally
        {
            isRunning = false;
        }
    }
}
