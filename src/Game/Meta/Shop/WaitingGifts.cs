using R3;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Shop;

/// <summary>The gifts that the player can take. The patron's counts only for a patron, or the badge would never go.</summary>
public sealed class WaitingGifts : ICountable
{
    readonly ShopState shop = DI.Need<GameState>().ShopState;

    public WaitingGifts() => shop.FreeInfo.Execute();

    public Observable<Unit> OnChanged =>
        shop.FreeInfo.OnUpdated.Merge(DI.Need<ShoppingManager>().OnSubscriptionUpdate.AsUnitObservable());

    public int GetCount() =>
        shop.FreeInfo.ActiveRewards.Values.Count(gift =>
            !gift.IsTakeReward && (gift.RewardType != FreeRewardType.Pro || shop.HasSubscription)
        );
}
