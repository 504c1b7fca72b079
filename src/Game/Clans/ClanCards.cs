using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;

namespace Vendral.Game.Clans;

/// <summary>The cards that members of a clan give each other, as servers know them: by rarity and place among all cards.</summary>
public static class ClanCards
{
    static List<CardsData> All => DI.Need<CardsConfig>().Cards;

    /// <summary>The common and the epic ones. Places are counted from 1, so new cards must come last in their file.</summary>
    public static List<GameResource> List() =>
        [
            .. from card in All.Index()
            where card.Item.IsAvailable && AmountAsked(card.Item.Rarity) > 0
            where DI.Need<HeroesManager>().GetUpgradeData(card.Item.Key) != null
            let hero = HeroCard.Find(card.Item.Key)
            where hero != null
            select new GameResource((int)card.Item.Rarity, card.Index + 1, hero.Description.TitleKey.Needed()),
        ];

    /// <summary>The unit's id; empty for what is no such card.</summary>
    public static string KeyOf(int type, long id) =>
        id > 0
        && id <= All.Count
        && All[(int)id - 1] is { } card
        && (int)card.Rarity == type
        && AmountAsked(card.Rarity) > 0
            ? card.Key
            : "";

    /// <summary>How many one request asks for; 0 for a rarity that nobody gives away.</summary>
    public static int AmountAsked(RaritySlot rarity) =>
        rarity switch
        {
            RaritySlot.Common => 6,
            RaritySlot.Epic => 2,
            _ => 0,
        };
}
