using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Features.Offers;

namespace Vendral.Game.Meta.Offers;

/// <summary>How the rest of the game tells the offers what the player did.</summary>
public static class OfferEvents
{
    static OffersFeature? Offers => VNGC.Features.Offers();

    public static void Raise(OfferTriggerEvent happened) => Offers?.RegisterTriggerEvent(happened);

    /// <summary>By whatever means. Offers of levels that no longer fit end first.</summary>
    public static void PropertyUpgraded(UnitPropertyKey key, int level)
    {
        Offers?.RefreshActivations();
        Raise(new PropertyLevelUpTriggerEvent(key, level));
    }

    public static void CategoryUpgraded(UnitPropertyCategoryKey key, string openedGroupId)
    {
        Offers?.RegisterLifetimeEvent(new CategoryUpgradeLifetimeEvent(key));
        Offers?.RefreshActivations();
        Raise(new BuyPackOfStatsTriggerEvent(openedGroupId));
    }
}

// Locations, waves and posts count from 0.

public sealed record BuyPackOfStatsTriggerEvent(string GroupId) : OfferTriggerEvent;

public sealed record LocationPassedTriggerEvent(int LocationIndex) : OfferTriggerEvent;

public sealed record WavePassedTriggerEvent(int LocationIndex, int WaveId) : OfferTriggerEvent;

/// <param name="PropertyLevel">The new one.</param>
public sealed record PropertyLevelUpTriggerEvent(UnitPropertyKey PropertyId, int PropertyLevel) : OfferTriggerEvent;

/// <summary>Who stands on a watch post got a new star.</summary>
public sealed record SlotLevelUpTriggerEvent(int SlotIndex, int SlotLevel) : OfferTriggerEvent;

public sealed record ChestOpenTriggerEvent : OfferTriggerEvent;

/// <summary>Comes when a battle is over, won or lost.</summary>
public sealed record BattleStartTriggerEvent : OfferTriggerEvent;

/// <param name="Count">Battles that are over, this one included.</param>
public sealed record BattleCountTriggerEvent(int Count) : OfferTriggerEvent;

public sealed record CategoryUpgradeLifetimeEvent(UnitPropertyCategoryKey CategoryKey) : OfferLifetimeEvent;
