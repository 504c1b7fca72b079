using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Cards;

/// <summary>The player's towers: what they cost and can, and their way up. Found in the root "core".</summary>
public sealed class BuildingsManager : ICountable, ICardCollection
{
    readonly UpgradeMetaBuildingsConfig metaConfig = DI.Need<UpgradeMetaBuildingsConfig>();
    readonly BuildingSlotsConfig slotsConfig = DI.Need<BuildingSlotsConfig>();
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly Subject<Unit> onCountUpdated = new();
    readonly Subject<string> onUpdateBuilding = new();
    readonly Subject<Unit> onOpenBuilding = new();

    public BuildingsManager(GameState state)
    {
        BuildingsState = state.BuildingsState;
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BuildingsManager), "Initialized");
    }

    public BuildingsState BuildingsState { get; }
    public Observable<Unit> OnCountUpdated => onCountUpdated;

    /// <summary>A tower rose by a star or a level.</summary>
    public Observable<string> OnUpdateBuilding => onUpdateBuilding;

    /// <summary>Cards came, perhaps those of a new tower.</summary>
    public Observable<Unit> OnOpenBuilding => onOpenBuilding;

    public IEnumerable<string> OwnedKeys => BuildingsState.BuildingsOpen.Select(tower => tower.Key);
    public IEnumerable<string> MissingKeys =>
        BuildingsState.BuildingsAvailable.Select(card => card.Key).Except(OwnedKeys);

    public CardRank? GetRank(string key) =>
        GetSaveData(key) is { } tower
            ? new(
                tower.Tier,
                tower.CardsCount,
                GetTierData(tower.Tier) is { CardCount: > 0 and var cards } ? cards : null
            )
            : null;

    public bool CanRise(string key) => GetRank(key) is { HasCards: true };

    public (int Now, int Most) GetPlaces(string key) =>
        (BuildingsState.BuildingSlots.Exists(slot => slot.Key == key) ? 1 : 0, 1);

    /// <summary>Its stars would strengthen nobody before the battle card can be found.</summary>
    public int? GetActToCome(string key) => CheckOpenBuilding(key) ? null : heroes.Value.GetActToCome(key);

    public Purchase? NewCard(string key) =>
        CheckOpenBuilding(key) || GetActToCome(key) != null || GetBuyPrice(key) < 0
            ? null
            : new(
                new(CurrencyType.Hard, GetBuyPrice(key)),
                AnalyticsKeys.SpendHard.PurchaseBuilding,
                () => OpenBuilding(key)
            )
            {
                IsOffered = () => !CheckOpenBuilding(key),
                IsGreat = true,
            };

    public void OpenBuilding(string key)
    {
        BuildingsState.OpenBuilding(key);
        onCountUpdated.OnNext(Unit.Default);
    }

    public void AddCards(string key, int count)
    {
        BuildingsState.SetCards(key, count);
        onCountUpdated.OnNext(Unit.Default);
        onOpenBuilding.OnNext(Unit.Default);
    }

    /// <summary>Spends cards on a star. False when there are too few, or no further star.</summary>
    public bool UpgradeTier(string key)
    {
        if (GetSaveData(key) is not { } tower || !IsReady(tower))
            return false;
        var cards = GetTierData(tower.Tier).Needed().CardCount;
        tower.CardsCount -= cards;
        tower.Tier++;
        Receipt.Write("star", (Receipt.Cards(key), -cards));
        BuildingsState.ForceSave();
        analytics.OrNull?.ReportAscendTower(key, tower.Tier);
        if (BuildingsState.BuildingSlots.FindIndex(slot => slot.Key == key) is >= 0 and var post)
            OfferEvents.Raise(new SlotLevelUpTriggerEvent(post, tower.Tier));
        onUpdateBuilding.OnNext(key);
        onCountUpdated.OnNext(Unit.Default);
        return true;
    }

    public bool UpgradeLevel(string key) =>
        GetSaveData(key) is { } tower
        && purchases.Value.TryBuy(
            new(
                new(CurrencyType.Soft, GetUpgradePrice(key)),
                AnalyticsKeys.SpendSoft.UpgradeBuildingLevel,
                () => Raise(key, tower)
            )
        );

    public BuildingSaveData? GetSaveData(string key) => BuildingsState.GetSaveData(key);

    public bool CheckOpenBuilding(string key) => GetSaveData(key) != null;

    public TierUpgradeData? GetTierData(int tier) => metaConfig.Tiers.Find(t => t.Tier == tier);

    public UpgradeData? GetUpgradeData(string key) => metaConfig.UpgradeData.Find(d => d.Id == key);

    /// <summary>Crystals; -1 for what is no tower.</summary>
    public float GetBuyPrice(string key) => GetUpgradeData(key)?.BuyPrice ?? -1;

    /// <summary>Gold for a level.</summary>
    public float GetUpgradePrice(string key) => 0;

    /// <summary>All stats at the tower's level.</summary>
    public Dictionary<UnitPropertyKey, float> GetStats(string key) =>
        GetUpgradeData(key)?.GetStats(GetSaveData(key)?.Level ?? 0) ?? [];

    /// <summary>0 for a tower that the player does not own.</summary>
    public float GetStatValue(string key, string statKey) =>
        GetSaveData(key) is { } tower ? GetStatValue(key, statKey, tower.Level) : 0;

    public float GetStatValue(string key, string statKey, int level) =>
        GetUpgradeData(key)?.GetStat(level, s => s.Key == statKey) ?? 0;

    /// <inheritdoc cref="BuildingSlot.Level"/>
    /// <param name="slotId">The table has its row under the next number, as below.</param>
    public int GetOpenSlotLevel(int slotId) => GetSlot(slotId)?.Level ?? 0;

    public PDouble GetOpenSlotPrice(int slotId) => GetSlot(slotId)?.Price ?? 0;

    /// <summary>Towers that can get a star now.</summary>
    public int GetCount() => BuildingsState.BuildingsOpen.Count(IsReady);

    void Raise(string key, BuildingSaveData tower)
    {
        tower.Level++;
        analytics.OrNull?.ReportUpgradeTower(key, tower.Level);
        onUpdateBuilding.OnNext(key);
    }

    BuildingSlot? GetSlot(int slotId) => slotsConfig.BuildingSlots.Find(s => s.Id == slotId + 1);

    bool IsReady(BuildingSaveData tower) =>
        GetTierData(tower.Tier) is { CardCount: > 0 } tier && tower.CardsCount >= tier.CardCount;
}
