using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Cards;

/// <summary>Who stands on a post fights with the strength of his stars. Found in the root "core".</summary>
public sealed class WatchPosts
{
    readonly GameState state;
    readonly BuildingsManager buildings = DI.Need<BuildingsManager>();
    readonly HeroesManager heroes = DI.Need<HeroesManager>();
    readonly LazyInject<ICommonConditionManager> conditions = new();

    public WatchPosts(GameState state)
    {
        this.state = state;
        DI.Add(this, "core");
    }

    public IReadOnlyList<SlotSaveData> Slots => state.BuildingsState.BuildingSlots;

    /// <summary>The first post that is both open and free.</summary>
    public SlotSaveData? GetEmptySlot() => Slots.FirstOrDefault(slot => !IsLocked(slot) && !IsManned(slot));

    public bool IsManned(SlotSaveData slot) => buildings.CheckOpenBuilding(slot.Key);

    public bool IsForPatrons(SlotSaveData slot) => buildings.GetOpenSlotLevel(slot.SlotId) <= 0;

    public bool IsLocked(SlotSaveData slot)
    {
        if (buildings.GetOpenSlotPrice(slot.SlotId) <= 0)
            return false;
        if (IsForPatrons(slot))
            return !state.ShopState.HasSubscription;
        var wins = state.ActivitiesState.Storyline.GetPassedLevelsCount();
        return !slot.IsOpened && wins < buildings.GetOpenSlotLevel(slot.SlotId);
    }

    /// <summary>A post before its time, for crystals. Null for one that is open, and for a patron's.</summary>
    public Purchase? NewSlot(SlotSaveData slot) =>
        !IsLocked(slot) || IsForPatrons(slot)
            ? null
            : new(
                new(CurrencyType.Hard, buildings.GetOpenSlotPrice(slot.SlotId)),
                AnalyticsKeys.SpendHard.OpenBuildingSlot,
                () => state.BuildingsState.OpenSlot(slot.SlotId)
            )
            {
                IsOffered = () => IsLocked(slot),
            };

    /// <summary>
    /// A locked post takes nobody, and he stays where he was. Whom he relieves takes over the post that he leaves, if any.
    /// </summary>
    public bool Place(string key, SlotSaveData slot)
    {
        var (left, relieved) = (Slots.FirstOrDefault(s => s.Key == key), slot.Key);
        if (IsLocked(slot) || !state.BuildingsState.AddBuildingInSlot(slot.SlotId, key))
            return false;
        if (left != null)
            state.BuildingsState.AddBuildingInSlot(left.SlotId, relieved);
        state.BuildingsState.SaveSoon();
        return true;
    }

    public void Remove(string key)
    {
        state.BuildingsState.RemoveBuildingFromSlots(key);
        state.BuildingsState.SaveSoon();
    }

    /// <summary>Sends home whoever stands on a post that has closed again.</summary>
    public void VacateLocked()
    {
        foreach (var slot in Slots.Where(IsLocked))
            slot.Key = "";
    }

    /// <summary>His stars count: he stands on an open post, and the player has come to the posts.</summary>
    public bool IsOnWatch(string key)
    {
        // asked for every unit of a battle, so it makes no garbage
        for (var i = 0; i < Slots.Count; i++)
            if (Slots[i].Key == key)
                return !IsLocked(Slots[i]) && conditions.Value.IsOpen(Attraction.WatchPosts);
        return false;
    }

    /// <summary>Those that count: none unless he is on watch.</summary>
    public int GetStars(string key) => IsOnWatch(key) ? buildings.GetSaveData(key)?.Tier ?? 0 : 0;

    /// <summary>What becomes of a value of his card in battle.</summary>
    public float Strengthen(string key, UnitPropertyKey property, float value) =>
        GetStars(key) is > 0 and var stars ? WithStars(key, property, value, stars) : value;

    /// <summary>A value of his card as it is now, or at its first level, with so many stars; 0 where it has none.</summary>
    public float GetStat(string key, UnitPropertyKey property, int stars)
    {
        var value = heroes.GetStatValue(key, property, heroes.GetSaveData(key)?.Level ?? 1, isByType: false);
        return WithStars(key, property, value, stars);
    }

    /// <summary>The table of stars is written for a card at its first level; higher ones gain in proportion.</summary>
    float WithStars(string key, UnitPropertyKey property, float value, int stars)
    {
        var starred = buildings.GetStatValue(key, property, stars);
        var plain = heroes.GetStatValue(key, property, 1, isByType: false);
        return starred > 0 && plain > 0 ? MathF.Round(value * starred / plain) : value;
    }
}
