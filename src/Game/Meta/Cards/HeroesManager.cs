using R3;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Meta.Cards;

/// <summary>The player's cards: what they can at each level, their way up, and the deck. Found in the root "core".</summary>
public sealed class HeroesManager : ICountable, ICardCollection
{
    static readonly string[] startDeck =
    [
        CardKeys.Guard,
        CardKeys.Guard,
        CardKeys.Finch,
        CardKeys.Finch,
        CardKeys.Tumblers,
        CardKeys.Tumblers,
        CardKeys.Ember,
        CardKeys.Arrows,
    ];

    readonly UpgradeHeroesConfig upgradeConfig = DI.Need<UpgradeHeroesConfig>();
    readonly SlotsConfig slotsConfig = DI.Need<SlotsConfig>();
    readonly CardsConfig cards = DI.Need<CardsConfig>();
    readonly ChestsConfig chests = DI.Need<ChestsConfig>();
    readonly BlueprintsConfig blueprints = DI.Need<IConfigsProvider>().GetConfig<BlueprintsConfig>().Needed();
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly LazyInject<Granter> granter = new();
    readonly UpgradeHeroEventModule eventModule = new();
    readonly ActivitiesState activities;
    readonly Subject<Unit> onCountUpdated = new();
    readonly Subject<string> onUpdateHero = new();
    readonly Subject<Unit> onOpenHero = new();

    public HeroesManager(GameState state)
    {
        (HeroesState, SlotState, activities) = (state.HeroesState, state.SlotsState, state.ActivitiesState);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(HeroesManager), "Initialized");
    }

    public HeroesState HeroesState { get; }
    public SlotsState SlotState { get; }

    /// <summary>As many as there are rows of cards to collect.</summary>
    public int MaxLevel => upgradeConfig.Tiers.Count;
    public Observable<Unit> OnCountUpdated => onCountUpdated;

    /// <summary>A card rose by a level.</summary>
    public Observable<string> OnUpdateHero => onUpdateHero;

    /// <summary>Cards came, perhaps those of a new hero.</summary>
    public Observable<Unit> OnOpenHero => onOpenHero;

    public IEnumerable<string> OwnedKeys => HeroesState.HeroesOpen.Select(hero => hero.Key);
    public IEnumerable<string> MissingKeys => HeroesState.HeroesAvailable.Select(card => card.Key).Except(OwnedKeys);

    public CardRank? GetRank(string key) =>
        GetSaveData(key) is { } hero
            ? new(hero.Level, hero.CardsCount, HasNextLevel(hero, out var cards) ? cards : null)
            : null;

    public bool CanRise(string key) => GetSaveData(key) is { } hero && CanUpgrade(hero);

    public (int Now, int Most) GetPlaces(string key) =>
        (SlotState.HeroesSlots.Count(s => s.Key == key), blueprints.GetUnitBlueprintDataById(key)?.MaxCountInDeck ?? 0);

    /// <summary>
    /// Fills the deck, unless the player ever changed it. Later only places without a card that this version has: no
    /// battle begins with one.
    /// </summary>
    public void SetStartHeroes()
    {
        if (!SlotState.IsFirstOpenAfterUpdate)
            foreach (var (hero, slot) in startDeck.Zip(SlotState.HeroesSlots))
                SlotState.AddHeroInSlot(hero, slot.SlotId);
        CompleteDeck();
    }

    public void SelectDeck(Deck deck)
    {
        if (deck == SlotState.Deck)
            return;
        SlotState.SelectDeck(deck, CompleteDeck);
        SlotState.SaveSoon();
    }

    /// <summary>The deck holds a card as often as it may.</summary>
    public bool CheckUnitsInSlots(string id) => GetPlaces(id) is { Most: > 0 } places && places.Now >= places.Most;

    /// <summary>Places a card, and takes it from its first place when the deck may hold no more of it.</summary>
    public void AddUnitInSlot(string id, int slotId)
    {
        if (!SlotState.HeroesSlots.Exists(s => s.SlotId == slotId && s.IsOpened))
            return;
        if (CheckUnitsInSlots(id))
            SlotState.RemoveHeroFromSlot(id);
        SlotState.AddHeroInSlot(id, slotId);
        SlotState.SaveSoon();
    }

    public void OpenHero(string key) => HeroesState.OpenHero(key);

    void Welcome(string key)
    {
        OpenHero(key);
        var joined = new RandomCardTakeResult(key, 1, GetRank(key), IsNew: true);
        granter.Value.OpenedChests.Welcome([new(new HeroReward(key, 1), joined)]);
    }

    public void AddCards(string key, int count)
    {
        if (!HeroesState.AddCards(key, count))
            return;
        onCountUpdated.OnNext(Unit.Default);
        onOpenHero.OnNext(Unit.Default);
    }

    /// <summary>False, and nothing happens, when the player has fewer.</summary>
    public bool RemoveCards(string key, int count)
    {
        if (count < 1 || GetSaveData(key) is not { } hero || hero.CardsCount < count)
            return false;
        hero.CardsCount -= count;
        onCountUpdated.OnNext(Unit.Default);
        return true;
    }

    /// <summary>A card's next level, for gold and cards. Null while the player lacks the cards, and at the highest.</summary>
    public Purchase? NextLevel(string key)
    {
        if (GetSaveData(key) is not { } hero || !HasCardsToUpgrade(hero))
            return null;
        int level = hero.Level;
        return new(
            new(CurrencyType.Soft, GetUpgradePrice(key)),
            AnalyticsKeys.SpendSoft.UpgradeHeroLevel,
            () => Raise(hero)
        )
        {
            IsOffered = () => hero.Level == level,
        };
    }

    public int? GetActToCome(string key)
    {
        var story = activities.Storyline;
        // a server may send a shorter story
        var act = Math.Min(cards.Cards.Find(c => c.Key == key)?.Act ?? 1, story.Locations.Length);
        return act > story.Act && !CheckOpenHero(key) ? act : null;
    }

    /// <summary>
    /// One of these cards by chance, none before its act. Only when all are still to come, those of the next act do, since
    /// a place in a chest is promised.
    /// </summary>
    public CardsData? Draw(List<CardsData> cards)
    {
        var lots = cards
            .GroupBy(card => GetActToCome(card.Key) ?? 0)
            .MinBy(act => act.Key)
            ?.SelectMany(card => Enumerable.Repeat(card, CheckOpenHero(card.Key) ? 1 : chests.LotsOfMissingCard));
        return RandUtils.RandomItem([.. lots ?? []]);
    }

    public Purchase? NewCard(string key) =>
        CheckOpenHero(key) || GetActToCome(key) != null || GetBuyPrice(key) < 0
            ? null
            : new(new(CurrencyType.Hard, GetBuyPrice(key)), AnalyticsKeys.SpendHard.PurchaseHero, () => Welcome(key))
            {
                IsOffered = () => !CheckOpenHero(key),
                IsGreat = true,
            };

    /// <summary>A place in the deck, for crystals. Null for one that is open.</summary>
    public Purchase? NewSlot(SlotSaveData slot) =>
        slot.IsOpened
            ? null
            : new(
                new(CurrencyType.Hard, GetOpenSlotPrice(slot.SlotId)),
                AnalyticsKeys.SpendHard.OpenHeroSlot,
                () => SlotState.OpenSlot(slot.SlotId)
            )
            {
                IsOffered = () => !slot.IsOpened,
            };

    public HeroSaveData? GetSaveData(string key) => HeroesState.GetSaveData(key);

    public bool CheckOpenHero(string key) => GetSaveData(key) != null;

    public bool HeroIsSelect(string key) => SlotState.HeroesSlots.Exists(s => s.Key == key);

    /// <summary>Gold for the next level; -1 for a hero that the player does not own.</summary>
    public float GetUpgradePrice(string key) => CheckOpenHero(key) ? GetStatValue(key, StatKeys.Price) : -1;

    public TierUpgradeData? GetTierData(int tier) => upgradeConfig.Tiers.Find(t => t.Tier == tier);

    public UpgradeData? GetUpgradeData(string key) => HeroesState.GetUpgradeData(key);

    /// <summary>Crystals for the card itself; -1 for one that nobody can have.</summary>
    public float GetBuyPrice(string key) => GetUpgradeData(key)?.BuyPrice ?? -1;

    /// <summary>Crystals for a place in the deck.</summary>
    /// <param name="slotId">Counted from 1.</param>
    public int GetOpenSlotPrice(int slotId) => slotsConfig.PriceBuySlots.ElementAtOrDefault(slotId - 1);

    /// <summary>A stat at the level that the player's card has; 0 when he has no such card.</summary>
    /// <param name="statKey">One of <see cref="StatKeys"/>.</param>
    public float GetStatValue(string key, string statKey) =>
        GetSaveData(key) is { } hero ? GetStatValue(key, statKey, hero.Level, true) : 0;

    /// <summary>A stat at a level; 0 when the card has none.</summary>
    /// <param name="isByType">The stat is named by its type, else by its property.</param>
    public float GetStatValue(string key, string statKey, int level, bool isByType) =>
        GetUpgradeData(key)?.GetStat(level, s => isByType ? s.Type == statKey : s.Key == statKey) ?? 0;

    /// <summary>A stat at the next level, or at the first one of a card that he does not own; 0 at the highest.</summary>
    public float GetUpgradedStatValue(string key, string statKey) =>
        GetSaveData(key) is not { } hero ? GetStatValue(key, statKey, 1, true)
        : HasNextLevel(hero, out _) ? GetStatValue(key, statKey, hero.Level + 1, true)
        : 0;

    /// <summary>All stats of a level.</summary>
    /// <param name="level">0 for that of the player's card.</param>
    public Dictionary<UnitPropertyKey, float> GetStats(string key, int level) =>
        GetUpgradeData(key)?.GetStats(level == 0 ? GetSaveData(key)?.Level ?? 0 : level) ?? [];

    /// <summary>Cards that can rise now.</summary>
    public int GetCount() => HeroesState.HeroesOpen.Count(CanUpgrade);

    /// <summary>The player has both the cards and the gold for its next level.</summary>
    public bool CanUpgrade(HeroSaveData hero) =>
        HasCardsToUpgrade(hero) && purchases.Value.CanPay(new(CurrencyType.Soft, GetUpgradePrice(hero.Key)));

    public bool HasCardsToUpgrade(HeroSaveData hero) => HasNextLevel(hero, out var cards) && hero.CardsCount >= cards;

    /// <summary>Never for a card that only a newer version has.</summary>
    /// <param name="cards">How many that level takes.</param>
    public bool HasNextLevel(HeroSaveData hero, out int cards)
    {
        var tier = GetTierData(hero.Tier);
        cards = tier?.CardCount ?? 0;
        return tier != null && hero.Level < MaxLevel && GetUpgradeData(hero.Key) != null;
    }

    void CompleteDeck()
    {
        foreach (var slot in SlotState.HeroesSlots.Where(slot => slot.IsOpened && !Exists(slot.Key)))
            slot.StandIn(startDeck.FirstOrDefault(hero => !CheckUnitsInSlots(hero)) ?? startDeck[0]);
    }

    bool Exists(string key) => blueprints.GetUnitBlueprintDataById(key) != null && GetUpgradeData(key) != null;

    void Raise(HeroSaveData hero)
    {
        HasNextLevel(hero, out var cards);
        HeroesState.Upgrade(hero, cards);
        Receipt.Write("level", (Receipt.Cards(hero.Key), -cards), (Receipt.Level(hero.Key), 1));
        analytics.OrNull?.ReportUpgradeHero(hero.Key, hero.Level);
        onUpdateHero.OnNext(hero.Key);
        onCountUpdated.OnNext(Unit.Default);
        eventModule.OnEvent(hero.Level);
    }
}
