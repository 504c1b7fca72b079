/*
 * Shows a currency reward and describes the pieces that fly from it. UpdateView sets the icon from
 * the look of the reward's goods, and GetDropItemData takes the sprite from that icon, so the view
 * is to be updated first.
 */
using Vendral.Game.Seasonal;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Rewards;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shared;

/// <summary>An amount beside the sign of its currency.</summary>
public sealed class CurrencyRewardController : NumericRewardController
{
    const int FewestPieces = 3;
    const int MostPieces = 5;

    readonly AddressableSpriteView icon = null!;

    FeatureCurrency Money => (FeatureCurrency)Reward;

    public override void UpdateView()
    {
        base.UpdateView();
        icon.SetSprite(RewardLook.Of(Money.Goods).Icon);
    }

    public override DropItemData GetDropItemData(Vector2 from) =>
        new CoreDropItemData($"{Money.Currency}", icon.Sprite, from, FewestPieces, MostPieces + 1);
}
