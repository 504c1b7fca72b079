using Vendral.Clans.Donations;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections;

/// <summary>A card that members of a clan give each other, perhaps with the player's way to its next level.</summary>
public sealed class ClanCardView : ResourceView
{
    readonly CardView card = null!;
    readonly CardProgress? progress;
    readonly Node? upgradeMark;

    public override void Show(GameResource resource, double onTheWay = 0)
    {
        var key = ClanCards.KeyOf(resource.Type, resource.Id);
        card.Show(HeroCard.Find(key).Needed(), showsMana: false);
        var rank = DI.Need<HeroesManager>().GetRank(key);
        if (rank is { } known)
            rank = known with { Cards = known.Cards - (int)onTheWay };
        progress?.Show(rank);
        upgradeMark?.Active = rank is { HasCards: true };
    }

    public override void Receive() => Feedback.Play(SfxKeys.cardPlaced);
}
