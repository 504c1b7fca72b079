using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shared;

/// <summary>Picture and amount of any reward, as large as its object.</summary>
public sealed class GameRewardView : RewardViewController
{
    const int FewestPieces = 3;
    const int MostPieces = 5;
    const int FewestPrizePieces = 5;
    const int MostPrizePieces = 9;

    /// <summary>Scaled to the object; the amount keeps its size.</summary>
    readonly Node picture = null!;
    readonly CardView card = null!;
    readonly Node star = null!;
    readonly Label rewardText = null!;

    /// <summary>Stands in place of the card where the view is small. Units keep their cards.</summary>
    readonly AddressableSpriteView bareIcon = null!;
    readonly bool isSmall;

    /// <summary>Own units that an amount keeps from both sides, besides its margin: a long one would touch the frame.</summary>
    readonly float air;
    RewardLook? look;

    public override string Title => look.Needed().Name;
    public override LocalizeKey? DescriptionKey => look.Needed().DescriptionKey;

    /// <summary>For an owner that counts it up.</summary>
    public string Amount
    {
        set => rewardText.Text = value;
    }

    public override void Inject(string rewardJson)
    {
        Show(Granter.Read(JsonNode.Parse(rewardJson)) is [{ } reward] ? RewardLook.Of(reward) : RewardLook.Unknown);
        UpdateView(isShadowActive: false);
    }

    public void Show(BaseReward reward) => Show(RewardLook.Of(reward));

    public void Show(RewardLook look)
    {
        this.look = look;
        var isBare = isSmall && look.Card == null;
        (card.Node.Active, bareIcon.Node.Active, star.Active) = (!isBare, isBare, look.HasStar);
        if (look.Card is { } unit)
            card.Show(unit, showsMana: false);
        else if (isBare)
            bareIcon.SetSprite(look.Icon);
        else
            card.Show(look.Icon, UiConfig.Current.RarityViewConfig.GetRarityViewItem(look.Rarity).Needed());
        Amount = look.Amount;
        // it may be a long name
        rewardText.Wrap = rewardText.Wanted().X * rewardText.Smallest > rewardText.Node.Size.X;
    }

    /// <inheritdoc cref="CardView.Prepare"/>
    public void Prepare(float scale)
    {
        if (look?.Card != null)
            card.Prepare(scale);
    }

    public override void UpdateView(bool isShadowActive)
    {
        var icon = bareIcon.Node.Active ? bareIcon.Node : card.Icon.Needed().Node;
        if (isShadowActive)
            StopIconAnimation(icon);
        else
            RunIconAnimation(icon);
    }

    public override DropItemData? GetDropItemData(bool isPrize = false) =>
        look is { Currency: CurrencyType.Soft or CurrencyType.Hard or CurrencyType.Soft2 or CurrencyType.Keys }
            ? new CoreDropItemData(
                $"{look.Currency}",
                look.Icon?.Load(),
                Node.WorldRect.Centre,
                isPrize ? FewestPrizePieces : FewestPieces,
                (isPrize ? MostPrizePieces : MostPieces) + 1
            )
            // a card, a chest or time is one thing, which leaves with the player
            : new CoreDropItemData("Goods", FlyingIcon?.Load(), Node.WorldRect.Centre, 1, 1);

    /// <summary>A unit's figure stays on its card.</summary>
    AddressableSprite? FlyingIcon =>
        look?.Card == null
            ? look?.Icon
            : UiConfig.Current.RewardViewConfig.GetReward(RewardType.RandomCard)?.MultipleIcon;

    protected override void Created()
    {
        rewardText.Node.Extra -= new Vector2(2 * air, 0);
        if (!isSmall)
            return;
        rewardText.Style = Styles.Text("label");
        (rewardText.Node.Place, rewardText.Node.Extra) = (new(0, -3), rewardText.Node.Extra with { X = 0 });
    }

    protected override void LateUpdate()
    {
        var room = Node.Size / picture.Size;
        picture.Scale = new(Math.Min(room.X, room.Y));
    }
}
