/*
 * The exchange names a card by a type and an id, which ClanCards.KeyOf turns into the key that the
 * heroes manager works with. Giving takes cards from the heroes manager and writes a receipt,
 * while receiving goes through the granter. Both let an amount through only after IsCount.
 */
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The cards that members of a clan give each other.
public sealed partial class GameAdapter
{
    const int MostCardsAtOnce = 1000;

    readonly HeroesManager heroes = DI.Need<HeroesManager>();

    /// <summary>Those of the mine.</summary>
    public double CoinsPerSecond
    {
        get
        {
            var mine = DI.Need<IMineManager>();
            // A tick size of 30 over a tick time of 60 gives 0.5. A tick time of zero gives 0
            // instead of a division by zero.
            return mine.SoftCurrentTickTime > 0 ? mine.SoftCurrentTickSize / mine.SoftCurrentTickTime : 0;
        }
    }

    public IReadOnlyList<GameResource> CreateResourceList() => ClanCards.List();

    public bool IsAvailableResource(int resourceType, long resourceId) =>
        heroes.CheckOpenHero(ClanCards.KeyOf(resourceType, resourceId));

    /// <summary>
    /// A hero without save data counts as 0 cards.
    /// </summary>
    public double GetCurrentAmountOfResources(GameResource resource) =>
        heroes.GetSaveData(ClanCards.KeyOf(resource.Type, resource.Id))?.CardsCount ?? 0;

    /// <summary>
    /// The type alone decides, as it is the number of a rarity slot; the id plays no part.
    /// </summary>
    public double GetRequestingAmountOfResources(GameResource resource) =>
        ClanCards.AmountAsked((RaritySlot)resource.Type);

    /// <summary>
    /// The range is checked first, so a refused amount touches no cards. The cast drops a fraction:
    /// 2.7 gives away 2.
    /// </summary>
    public bool SpendResource(int resourceType, long resourceId, double amount) =>
        IsCount(amount) && Give(ClanCards.KeyOf(resourceType, resourceId), (int)amount);

    public bool AddResource(int resourceType, long resourceId, double value)
    {
        var key = ClanCards.KeyOf(resourceType, resourceId);
        if (key.Length == 0 || !IsCount(value))
            return false;
        granter.Value.Grant(RewardCause.Feature, new HeroReward(key, (int)value));
        return true;
    }

    public void GetInGameResourceDependInfo(
        int resType,
        long resId,
        int maxRequired,
        Block<ResourceDependInfo> onSuccess
    ) =>
        onSuccess(
            new(
                heroes.HeroIsSelect(ClanCards.KeyOf(resType, resId))
                    ? VNGC.Localization.Get("CLANS_RESOURCE_IN_DECK")
                    : null,
                null
            )
        );

    /// <summary>
    /// The receipt is written only after the cards are gone, with a negative count, so a refused
    /// gift leaves no trace in it.
    /// </summary>
    bool Give(string key, int cards)
    {
        if (!heroes.RemoveCards(key, cards))
            return false;
        Receipt.Write("gift", (Receipt.Cards(key), -cards));
        return true;
    }

    /// <summary>Servers send amounts, and a wrong one shall not spoil the save.</summary>
    static bool IsCount(double amount) => amount is >= 1 and <= MostCardsAtOnce;
}
