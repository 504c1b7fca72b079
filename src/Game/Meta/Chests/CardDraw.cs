using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Chests;

/// <summary>Draws the cards of one chest: one for each of its places, none twice.</summary>
/// <param name="pick">Chooses among cards of one rarity.</param>
sealed class CardDraw(ChestData chest, IEnumerable<CardsData> cards, Func<List<CardsData>, CardsData?> pick)
{
    readonly List<CardsData> cards = [.. cards];
    readonly List<RarityData> rarities =
    [
        .. chest
            .RarityDescriptions.Select(r => new RarityData(r.MaxCount, r.Weight, r.Rarity))
            .OrderByDescending(r => r.Weight)
            .ThenByDescending(r => r.Rarity),
    ];

    /// <summary>Also of the rarities that have run out: their share goes to common cards.</summary>
    readonly int total = chest.RarityDescriptions.Sum(r => r.Weight);

    public IEnumerable<(CardsData Card, int Amount)> Draw()
    {
        foreach (var slot in chest.CardSlots)
        {
            var rarity = slot == RaritySlot.AnyRarity ? DrawRarity() : slot;
            var amounts = chest.RarityDescriptions.Find(r => r.Rarity == rarity);
            if (amounts == null || pick(cards.FindAll(c => c.Rarity == rarity)) is not { } card)
                continue;
            DebugUtils.Log(nameof(CardDraw), $"Chest Reward {chest.Tier} raritySlot {rarity} {card.Name}");
            cards.Remove(card);
            yield return (card, Rng.Looks.Range(amounts.MinCards, amounts.MaxCard));
        }
    }

    RaritySlot DrawRarity()
    {
        var left = Rng.Looks.Value * total;
        var drawn = rarities.Find(r => (left -= r.Weight) < 0);
        if (drawn is { MaxCount: > 0 })
            drawn.MaxCount--;
        rarities.RemoveAll(r => r.MaxCount == 0);
        return drawn?.Rarity ?? RaritySlot.Common;
    }

    /// <param name="maxCount">Less than 0 is without end.</param>
    sealed class RarityData(int maxCount, int weight, RaritySlot rarity)
    {
        public int MaxCount { get; set; } = maxCount;
        public int Weight => weight;
        public RaritySlot Rarity => rarity;
    }
}
