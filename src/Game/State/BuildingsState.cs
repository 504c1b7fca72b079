/*
 * Keeps the towers a player owns and the posts that refer to them by key, and carries both to and
 * from the save. Init loads the balance data and then registers, after which ReadSaveData fills
 * the two lists, with starting towers if the record is empty. The other methods change these lists
 * in place, so a change reaches the save when CreateSaveData is next called. Moves between posts
 * are announced through OnTeamUpdated; a reading is not.
 */
using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>The towers that the player owns, and the posts on which they stand.</summary>
public sealed class BuildingsState : BaseState
{
    /// <summary>
    /// The order decides the post: the first tower gets post 1, the fourth post 4.
    /// </summary>
    static readonly string[] startBuildings = [CardKeys.Finch, CardKeys.Guard, CardKeys.Tumblers, CardKeys.Ember];

    readonly Subject<Unit> onTeamUpdated = new();

    public override string Key => "buildings_state";
    public List<BuildingSaveData> BuildingsOpen { get; } = [];
    public List<SlotSaveData> BuildingSlots { get; } = [];
    public List<UpgradeData> BuildingsUpgradeData { get; private set; } = [];

    /// <summary>The cards that can be collected as towers.</summary>
    public List<CardsData> BuildingsAvailable { get; private set; } = [];
    public Observable<Unit> OnTeamUpdated => onTeamUpdated;

    public override void Init()
    {
        // Set before base.Init, which reads an empty record at once when there is no save manager.
        BuildingsUpgradeData = DI.Need<UpgradeMetaBuildingsConfig>().UpgradeData;
        BuildingsAvailable = DI.Need<CardsConfig>().GetAvailable(BuildingsUpgradeData);
        base.Init();
    }

    public override void ReadSaveData(JsonNode data)
    {
        // Emptied first because a reading replaces the previous one; otherwise entries would
        // double, and OpenBuilding would return old towers with their old levels.
        BuildingsOpen.Clear();
        BuildingSlots.Clear();
        foreach (var tower in data.Get("buildings_open") as JsonArray ?? [])
            BuildingsOpen.Add(
                new(tower.Text("id_building"))
                {
                    // damaged numbers are read as 0, from where no tower could rise
                    Tier = Math.Max(1, tower.Int("tier_building")),
                    Level = Math.Max(1, tower.Int("lvl_building")),
                    CardsCount = tower.Int("count_cards"),
                }
            );
        foreach (var slot in data.Get("building_slots") as JsonArray ?? [])
            BuildingSlots.Add(
                new(slot.Int("slot_id")) { Key = slot.Text("slot_building_key"), IsOpened = slot.Bool("is_opened") }
            );
        // Only an object without entries means a new player, and ReadSave passes one for a missing
        // record. CreateSaveData writes both keys even for empty lists, so a saved player never
        // gets the starting towers again.
        if (data is not JsonObject { Count: 0 })
            return;
        foreach (var (index, tower) in startBuildings.Index())
        {
            OpenBuilding(tower);
            BuildingSlots.Add(new(index + 1) { Key = tower, IsOpened = true });
        }
    }

    public override void CreateSaveData(JsonObject data)
    {
        data["buildings_open"] = new JsonArray([
            .. BuildingsOpen.Select(b => new JsonObject
            {
                ["id_building"] = b.Key,
                ["tier_building"] = b.Tier,
                ["lvl_building"] = b.Level,
                ["count_cards"] = b.CardsCount,
            }),
        ]);
        data["building_slots"] = new JsonArray([
            .. BuildingSlots.Select(s => new JsonObject
            {
                ["slot_id"] = s.SlotId,
                ["slot_building_key"] = s.Key,
                ["is_opened"] = s.IsOpened,
            }),
        ]);
    }

    /// <summary>
    /// A tower already owned comes back unchanged, so calling this twice adds nothing. A new one
    /// begins with tier 1, level 1 and no cards.
    /// </summary>
    public BuildingSaveData OpenBuilding(string key)
    {
        if (GetSaveData(key) is { } known)
            return known;
        var building = new BuildingSaveData(key);
        BuildingsOpen.Add(building);
        return building;
    }

    public bool OpenSlot(int id)
    {
        if (FindSlot(id) is not { } slot)
            return false;
        slot.IsOpened = true;
        return true;
    }

    /// <summary>It leaves the post where it stood, and whoever stood here leaves this one.</summary>
    public bool AddBuildingInSlot(int id, string buildingKey)
    {
        if (string.IsNullOrEmpty(buildingKey) || FindSlot(id) is not { } slot)
            return false;
        // Must come before the key is set, or it would also clear the post just filled. Listeners
        // are therefore told twice, the first time while the tower stands nowhere.
        RemoveBuildingFromSlots(buildingKey);
        slot.Key = buildingKey;
        onTeamUpdated.OnNext(Unit.Default);
        return true;
    }

    /// <summary>
    /// Notifies even when no post held the tower. Changing Key inside the loop is fine, since the
    /// list itself keeps its entries.
    /// </summary>
    public void RemoveBuildingFromSlots(string buildingKey)
    {
        foreach (var slot in BuildingSlots.Where(s => s.Key == buildingKey))
            slot.Key = "";
        onTeamUpdated.OnNext(Unit.Default);
    }

    /// <summary>Adds cards for the next star.</summary>
    public bool SetCards(string key, int count)
    {
        if (count < 1)
            return false;
        // Opens the tower first if the player lacks it: 3 cards for an unknown key give a tier 1
        // tower holding 3.
        OpenBuilding(key).CardsCount += count;
        return true;
    }

    /// <summary>
    /// Null when the tower is not owned. Otherwise it is the list's own entry, so what a caller
    /// changes on it is saved.
    /// </summary>
    public BuildingSaveData? GetSaveData(string key) => BuildingsOpen.Find(b => b.Key == key);

    SlotSaveData? FindSlot(int id) => BuildingSlots.Find(s => s.SlotId == id);
}

/// <param name="key">The unit's id.</param>
public sealed class BuildingSaveData(string key)
{
    public string Key => key;

    /// <summary>Stars, bought with cards.</summary>
    public int Tier { get; set; } = 1;
    public int Level { get; set; } = 1;
    public int CardsCount { get; set; }
}
