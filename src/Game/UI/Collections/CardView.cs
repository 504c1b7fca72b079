using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Collections;

/// <summary>The face of a card: a unit in the frame of its rarity with what it costs in battle, or an icon.</summary>
public class CardView : Component
{
    /// <summary>From the feet to the neck of a figure of the usual size, in units of its drawing.</summary>
    const float Neck = 94;

    readonly Panel background = null!;
    readonly Panel front = null!;
    protected readonly SkeletonView figure = null!;
    readonly AddressableSpriteView? icon;
    readonly Node mana = null!;
    protected readonly Label manaCost = null!;

    /// <summary>Where, and how large, figures stand that are seen down to the belt, and things that are seen whole.</summary>
    readonly Node bust = null!;
    readonly Node whole = null!;

    /// <summary>Its figure breathes.</summary>
    readonly bool isAlive;

    public Image? Icon => icon;

    /// <param name="isOwned">A card that the player lacks has no colours.</param>
    public void Show(HeroCard card, bool isOwned = true, bool showsMana = true)
    {
        Frame(card.Look, true);
        mana.Active = showsMana;
        manaCost.Text = AmountUtils.ToPrettyString(card.Blueprint.Price);
        background.Grey = front.Grey = figure.Grey = !isOwned;
        card.Dress(figure);
        figure.Auto = isAlive ? Loop.Real : null;
        var isThing = card.Blueprint.MainClass is ClassType.Skill or ClassType.ProtectiveTower;
        var stand = isThing ? whole : bust;
        // giants and kids look out of the frame at the same height
        var size = isThing ? 1 : Neck / (figure.Skeleton.Bone("head")?.Y ?? Neck);
        figure.Node.Place = stand.Place;
        figure.Node.Scale = stand.Scale * size * card.Figure.ScaleIcon;
    }

    public void Show(AddressableSprite? picture, RarityViewItem look)
    {
        Frame(look, false);
        icon?.SetSprite(picture);
    }

    /// <summary>Has the figure baked before it is seen.</summary>
    /// <param name="scale">By which the card will be enlarged.</param>
    public void Prepare(float scale) =>
        Wardrobe.Prepare(figure.Skeleton.Look, figure.Skeleton.Skin, figure.Node.Scale.X * scale);

    void Frame(RarityViewItem look, bool isUnit)
    {
        (background.Style, front.Style) = (Styles.Get(look.CardFront), Styles.Get(look.CardTrim));
        figure.Node.Active = mana.Active = isUnit;
        icon?.Node.Active = !isUnit;
    }
}
