using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop;

/// <summary>The picture of an amount of a currency, which grows with it.</summary>
public sealed class Heap : Component
{
    const int MostPieces = 5;
    const float HopHeight = 14;
    const float HopTime = .16f;

    BaseReward? goods;
    float? rest;

    /// <summary>A card must not promise a coin more than it gives.</summary>
    public static string Amount(BaseReward goods) =>
        goods switch
        {
            CurrencyReward money => AmountUtils.ToExactString(money.Amount),
            SoftCurrencyReward gold => AmountUtils.ToExactString(
                DI.Need<MetaCurrencyManager>().GetSoftValueByHard(gold.HardCoefficient, gold.Amount, -1)
            ),
            _ => RewardLook.Of(goods).Amount,
        };

    public void Show(BaseReward goods)
    {
        this.goods = goods;
        Node.Need<AddressableSpriteView>().SetSprite(ShopConfig.Looks.GetIcon(goods) ?? RewardLook.Of(goods).Icon);
    }

    /// <summary>It is the player's now.</summary>
    public void HopInto(CountingCurrencyContainer purse)
    {
        var pieces = goods is CurrencyReward money ? (int)Math.Clamp(money.Amount, 1, MostPieces) : MostPieces;
        purse.Receive(goods.CurrencyOf(), new(Node.WorldRect.Centre, pieces, pieces));
        Feedback.Play(SfxKeys.Of(goods.CurrencyOf()));
        rest ??= Node.Place.Y;
        Tween.Stop(this);
        new Sequence(this)
            .Then(Node.MoveY(rest.Value + HopHeight, HopTime))
            .Then(Node.MoveY(rest.Value, HopTime * 3).Ease(Ease.OutBounce))
            .On(Loop.Real);
    }
}
