/*
 * Raises properties and categories of the castle in MetaState, for a price or free, and spreads
 * the news. Each upgrade checks its key, wraps the change in a local Raise and passes it on inside
 * a Purchase, so that level, offer and announcements change together on delivery. A running battle
 * is served by SendUpgradeEvent and SetUpgradeCategoryEffect, which put entities into its world;
 * the upgrade methods here do not call them, so a caller has to.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>Upgrades something with levels for its price. Its steps are told through <see cref="OnUpgrade"/>.</summary>
public interface IPropertyUpgradeManager
{
    /// <param name="nameTab">Where the player did it, for statistics.</param>
    bool Upgrade(UnitPropertyKey key, string nameTab, int levelsCount, bool free);

    /// <summary>Takes the offer of several levels for crystals, if it is this property's.</summary>
    bool UpgradeByCrystals(UnitPropertyKey key, string nameTab);

    Observable<IUpgradeProperty> OnUpgrade { get; }
}

/// <summary>Upgrades the castle's properties for good, and tells a battle that goes on.</summary>
public sealed class MetaUpgradeManager : IPropertyUpgradeManager
{
    /// <summary>
    /// The services are looked up on use. Value stands where the work cannot go on without the
    /// service, OrNull where its absence only skips a step or a bonus.
    /// </summary>
    readonly LazyInject<ILabsUpgradeManager> labsManager = new();
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly LazyInject<IGameSystems> systems = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<IBattleProperties> battleProperties = new();
    readonly UpgradeMetaPropertyEventModule eventModule = new();
    readonly UpgradeMetaCategoryEventModule categoryModule = new();
    readonly Subject<IUpgradeProperty> onUpgrade = new();
    readonly Subject<UnitPropertyCategoryKey> onUpgradeCategory = new();

    /// <summary>
    /// The state must have been read before this: only then does OpenActionState hold the config in
    /// which it finds its actions.
    /// </summary>
    public MetaUpgradeManager(GameState state)
    {
        State = state.MetaState;
        // those that are open from the beginning get their numbers; the player's own order has the last word on the look
        var opens = State.OpenActionState;
        // Each key's action runs in turn, even for a key that is open already. If the config opens
        // A and C and the save holds B, then A, the actions run as A, C, B, A, and A decides the
        // look.
        opens.UpdateOrderOpens(State.PropertiesInfo.GetOrderOpensKeysFromConfig().Concat(opens.GetOrderOpens));
        DI.Add(this, "core");
        DebugUtils.Log(nameof(MetaUpgradeManager), "Initialized");
    }

    public MetaState State { get; }
    public Observable<IUpgradeProperty> OnUpgrade => onUpgrade;
    public Observable<UnitPropertyCategoryKey> OnUpgradeCategory => onUpgradeCategory;

    /// <summary>Several levels cost as much as one: rewards give them, the player buys one by one.</summary>
    public bool Upgrade(UnitPropertyKey key, string nameTab, int levelsCount, bool free)
    {
        if (State.PropertiesInfo.GetProperty(key) is not { } property)
            return Refuse($"Trying to upgrade not existing property with key '{key}'!");
        // At the top level the answer is false, with no warning and no charge. Raise is only
        // handed over here; it does its work when the purchase is delivered.
        return !property.IsMaxLevel && Obtain(new(property.Price, "upgrade_property", Raise), free);

        void Raise()
        {
            // The level rises before Tell, which reports the level it finds.
            property.Upgrade(levelsCount);
            State.RandomHardUpgradeInfo.OnUpgradeByGold(key);
            Tell(key, property, nameTab);
        }
    }

    public bool UpgradeByCrystals(UnitPropertyKey key, string nameTab)
    {
        var offer = State.RandomHardUpgradeInfo;
        if (State.PropertiesInfo.GetProperty(key) is not { } property)
            return Refuse($"Trying to upgrade not existing property with key '{key}'!");
        // The crystal price replaces the usual one only for properties that normally cost soft
        // currency.
        if (property.Price.Currency != CurrencyType.Soft)
            return Refuse($"Trying to upgrade not soft upgradable property with key '{key}'!");
        if (key != offer.UpgradeByCrystalsKey)
            return Refuse($"Trying to upgrade not selected upgradable property with key '{key}'!");
        if (!offer.IsForSale(key))
            return Refuse($"Trying to upgrade not upgradable by crystals property with key '{key}'!");
        // The whole bundle has to fit. With a maximum of 10 and an offer of 3 levels, level 7
        // passes (7 + 3 = 10) and level 8 is refused (8 + 3 = 11).
        if (property.IsMaxLevel || property.Level + offer.LevelsToUpgrade > property.MaxLevel)
            return Refuse($"Trying to upgrade over max level property with key '{key}'!");
        return purchases.Value.TryBuy(new(offer.ByCrystalsPrice, AnalyticsKeys.VornTallis, Raise));

        void Raise()
        {
            // The number of levels is read from the offer before the offer learns that it was
            // taken.
            property.Upgrade(offer.LevelsToUpgrade);
            offer.OnUpgradeByCrystals();
            Tell(key, property, nameTab);
        }
    }

    /// <summary>Opens the next group of a category.</summary>
    public bool UpgradeCategory(UnitPropertyCategoryKey key, bool free)
    {
        if (State.CategoriesInfo.GetCategory(key) is not { } category)
            return Refuse($"Trying to upgrade not existing category with key '{key}'!");
        return !category.IsMaxLevel && Obtain(new(category.Price, AnalyticsKeys.VornTallis, Raise), free);

        void Raise()
        {
            // The level rises first, so that the last open group is the one just bought. Its
            // properties then join the opening order and their look actions run before subscribers
            // hear of it.
            category.Upgrade(1);
            var group = State.CategoriesInfo.GetLastOpenGroup(key).Needed();
            State.OpenActionState.UpdateOrderOpens(group.Properties);
            OfferEvents.CategoryUpgraded(key, group.Id);
            onUpgradeCategory.OnNext(key);
            categoryModule.OnEvent(group, category.Level, key);
        }
    }

    public bool IsAvailableUnitPropertyInCategory(UnitPropertyKey key) => State.CategoriesInfo.IsAvailableProperty(key);

    /// <summary>Gives a property's new value to the player's castles, and lets the battle show it.</summary>
    public void SendUpgradeEvent(UnitPropertyKey key, IUpgradeProperty property)
    {
        if (battleManager.OrNull is not { IsBattle: true })
            return;
        var entity = systems.Value.World.CreateEntity(EntityType.Battle);
        SendUpgradeEvent(entity, key, property);
        entity.Set(new UpgradePropertyEffect(key));
    }

    /// <summary>The same for all properties of the group that a category opened last.</summary>
    public void SetUpgradeCategoryEffect(UnitPropertyCategoryKey key)
    {
        // Leaves quietly without a battle or while the category has no open group; there is
        // nothing to show then.
        if (
            battleManager.OrNull is not { IsBattle: true }
            || State.CategoriesInfo.GetLastOpenGroup(key) is not { } group
        )
            return;
        var world = systems.Value.World;
        foreach (var property in group.Properties)
            if (State.PropertiesInfo.GetProperty(property) is { } upgradeable)
            {
                SendUpgradeEvent(world.CreateEntity(EntityType.Battle), property, upgradeable);
                upgradeable.Upgrade(0);
            }
        world.CreateEntity(EntityType.Battle).Set(new UpgradeCategoryEffect(group));
    }

    /// <summary>
    /// Fills an entity that the caller made, so that the caller can add an effect to it. The
    /// permanent property serves when there are no battle properties or they give none for the key.
    /// </summary>
    void SendUpgradeEvent(Entity entity, UnitPropertyKey key, IUpgradeProperty property)
    {
        // with the levels that the battle has bought on top
        var present = battleProperties.OrNull?.GetProperty(key) as IUpgradeProperty ?? property;
        var value = present.CurrentLevel?.Value ?? 0;
        // The laboratory's fraction is taken of the value and added: 200 with a bonus of 0.15 is
        // sent as 200 + 30 = 230. Without a laboratory the value goes out unchanged.
        var bonus = labsManager.OrNull?.GetUnitPropertyUpgradePercent(key) ?? 0;
        entity.Tag<PlayerTag>();
        entity.Set(new UpgradeEvent(key, value + bonus * value, ClassType.Castle));
    }

    /// <summary>
    /// Shared by both ways to upgrade a property. Call it only after the level has risen, since the
    /// offers and the event module get risen.Level.
    /// </summary>
    void Tell(UnitPropertyKey key, MetaUpgradeProperty risen, string nameTab)
    {
        analytics.OrNull?.ReportUpgradeProperty(nameTab, key);
        OfferEvents.PropertyUpgraded(key, risen.Level);
        onUpgrade.OnNext(risen);
        eventModule.OnEvent(key, risen.Level, State.CategoriesInfo.GetPropertyCategoryKey(key));
    }

    /// <summary>
    /// A paid purchase is left to Purchases, whose answer is returned. A free one is delivered on
    /// the spot and succeeds.
    /// </summary>
    bool Obtain(Purchase purchase, bool free)
    {
        if (!free)
            return purchases.Value.TryBuy(purchase);
        purchase.Deliver();
        // Saved after delivery, so that the new level is in the save.
        State.Save();
        return true;
    }

    /// <summary>
    /// Returns false so that a caller can warn and leave in one statement.
    /// </summary>
    static bool Refuse(string text)
    {
        DebugUtils.Warning(nameof(MetaUpgradeManager), text);
        return false;
    }
}
