using System.Globalization;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>A card of the battle: its living figure in the frame of its rarity, and what it costs.</summary>
public sealed class CardFace : Component
{
    readonly SkeletonView image = null!;
    readonly Panel front = null!;
    readonly Label costText = null!;
    readonly Node glow = null!;

    /// <summary>They share a card that cannot be paid, as mana is there and missing.</summary>
    readonly Panel manaFill = null!;
    readonly Panel veil = null!;

    /// <summary>Of a unit of the drawing, where its look asks for nothing else.</summary>
    readonly float figureScale = 1;

    /// <summary>Of the price, while it cannot be paid.</summary>
    readonly Colour shortColour;

    readonly LazyInject<CardsConfig> cards = new();
    int price;

    public bool IsChosen
    {
        get => glow.Active;
        set => glow.Active = value;
    }

    public void Show(UnitInfo card)
    {
        var rarity = cards.Value.Cards.Find(c => c.Key == card.Id)?.Rarity ?? RaritySlot.Common;
        var look = DI.Get<IConfigsProvider>("core")!.GetConfig<UiConfig>()!.RarityViewConfig.GetRarityViewItem(rarity)!;
        (Node.Get<Panel>()!.Style, front.Style) = (Styles.Get(look.CardFront), Styles.Get(look.CardTrim));
        price = card.Data!.Price;
        costText.Text = price.ToString(CultureInfo.InvariantCulture);
        var scale = figureScale * image.ShowFigure(card).ScaleOnCardsInBattle;
        image.Node.Scale = new(scale);
        image.Node.Place = -scale * Focus(card);
    }

    /// <summary>Grey until there is enough.</summary>
    public void ShowMana(float mana)
    {
        var isShort = mana < price;
        (manaFill.Share, veil.Share) = isShort ? (mana / price, 1 - mana / price) : (0, 0);
        image.Grey = isShort;
        costText.Colour = isShort ? shortColour : Colour.White;
    }

    /// <summary>What belongs into the middle of the card: a face, or the body of a thing.</summary>
    Vector2 Focus(UnitInfo card)
    {
        var (crown, body) = (image.Skeleton.Point("head-slot"), image.Skeleton.Point("hit-slot"));
        var isThing = card.MainClass is ClassType.Skill or ClassType.ProtectiveTower;
        return Vector2.Lerp(body ?? default, crown ?? default, isThing ? .1f : .5f);
    }
}

static class CardFigures
{
    /// <summary>Lets the figure of a card stand at ease in the player's colours, and answers its look.</summary>
    public static SkeletonViewData ShowFigure(this SkeletonView view, UnitInfo card)
    {
        var look = card.Data!.Data.GetComponent<SkeletonAssetComponent>()!.Data;
        view.Skeleton.Set(Assets.Load<Look>(look.Figure));
        view.Skeleton.Play("idle_1", true);
        view.Auto = Loop.Real;
        return look;
    }
}
