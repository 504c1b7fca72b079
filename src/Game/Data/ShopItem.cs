using Vendral.GameCore.Features.Backend;

namespace Vendral.Game.Data;

/// <summary>An item of the shop's balance file, as the store and the player know it.</summary>
public sealed class ShopItem(ShopItemData data) : TRZAShopItem
{
    public ShopItemData Data => data;

    /// <summary>At least once.</summary>
    public bool Purchased { get; private set; }

    public void SetPurchasedState(bool value) => Purchased = value;
}
