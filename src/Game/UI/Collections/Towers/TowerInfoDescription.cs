/*
 * Lists a card's cost, its strength at its present stars and at one more, its range and class, and
 * lastly whether its stars count. The numbers come from WatchPosts by key and star count, the rank
 * from BuildingsManager.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>What a card fights with while it stands on a post, now and with one more star.</summary>
public sealed class TowerInfoDescription : CardDescription
{
    static readonly UnitPropertyKey[] growing =
    [
        UnitPropertyKeys.health,
        UnitPropertyKeys.damage,
        UnitPropertyKeys.summonedEntityDamage,
        UnitPropertyKeys.summonedEntityHealth,
    ];

    protected override void AddRows()
    {
        var (key, posts, heroes) = (Card.Key, DI.Need<WatchPosts>(), DI.Need<HeroesManager>());
        var rank = DI.Need<BuildingsManager>().GetRank(key);
        var stars = rank?.Value ?? 1;
        var cost = DI.Need<UpgradeBuildingsConfig>().Buildings.Find(b => b.Id == key)?.Cost ?? [];
        // The first configured cost wins; with no entry or an empty list the blueprint's price is
        // shown.
        var price = cost.Length > 0 ? cost[0] : Card.Blueprint.Price;
        NewStat().Init("COST", new("art/icons#mana"), (float)price, next: 0, unitKey: null);
        foreach (var property in growing)
        {
            // A card with 2 stars that can still rise compares 2 with 3. At the highest rank, or
            // without one, the next value is 0, and an unranked card shows the numbers of one
            // star.
            var next = rank is { IsHighest: false } ? posts.GetStat(key, property, stars + 1) : 0;
            AddAttribute(property, posts.GetStat(key, property, stars), upgradeValue: next);
        }
        AddRange();
        AddWords("POSTS_CLASS", $"CLASS_{Card.Blueprint.SubClass}".ToUpperInvariant());
        AddWords(
            "POSTS_STARS",
            !heroes.CheckOpenHero(key) ? "POSTS_NO_CARD"
                : !posts.IsOnWatch(key) ? "POSTS_OFF_DUTY"
                : heroes.HeroIsSelect(key) ? "POSTS_ON_DUTY"
                : "POSTS_NOT_IN_DECK"
        );
    }
}
