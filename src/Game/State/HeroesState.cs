using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>The cards that the player owns.</summary>
public sealed class HeroesState : BaseState
{
    const string List = "heroes_open";

    static readonly string[] startHeroes =
    [
        CardKeys.Guard,
        CardKeys.Finch,
        CardKeys.Ember,
        CardKeys.Tumblers,
        CardKeys.Arrows,
    ];

    public override string Key => "heroes_state";
    public List<HeroSaveData> HeroesOpen { get; } = [];
    public List<UpgradeData> HeroesUpgradeData { get; private set; } = [];

    /// <summary>The cards that can be collected.</summary>
    public List<CardsData> HeroesAvailable { get; private set; } = [];

    /// <summary>Opened since the player last looked.</summary>
    public int CountNewHero { get; set; }

    public override void Init()
    {
        base.Init();
        HeroesUpgradeData = DI.Need<UpgradeHeroesConfig>().HeroesUpgradeData;
        HeroesAvailable = DI.Need<CardsConfig>().GetAvailable(HeroesUpgradeData);
    }

    public override void ReadSaveData(JsonNode data)
    {
        HeroesOpen.Clear();
        foreach (var hero in data.Get(List) as JsonArray ?? [])
            HeroesOpen.Add(
                new()
                {
                    Key = hero.Text("id_hero"),
                    // damaged numbers are read as 0, from where no card could rise
                    Tier = Math.Max(1, hero.Int("tier_hero")),
                    Level = Math.Max(1, hero.Int("lvl_hero")),
                    CardsCount = hero.Int("count_cards"),
                }
            );
        if (data is JsonObject { Count: 0 })
            foreach (var hero in startHeroes)
                OpenHero(hero);
    }

    public override void CreateSaveData(JsonObject data) =>
        data[List] = new JsonArray([
            .. HeroesOpen.Select(h => new JsonObject
            {
                ["id_hero"] = h.Key,
                ["tier_hero"] = h.Tier,
                ["lvl_hero"] = h.Level,
                ["count_cards"] = h.CardsCount,
            }),
        ]);

    public HeroSaveData OpenHero(string key)
    {
        if (GetSaveData(key) is { } known)
            return known;
        var hero = new HeroSaveData { Key = key };
        HeroesOpen.Add(hero);
        CountNewHero++;
        return hero;
    }

    public bool AddCards(string key, int count)
    {
        if (count < 1)
            return false;
        OpenHero(key).CardsCount += count;
        return true;
    }

    public void Upgrade(HeroSaveData hero, int cost)
    {
        hero.CardsCount -= cost;
        hero.Level++;
        hero.Tier++;
    }

    public void SetHeroLevel(string key, int level)
    {
        var hero = OpenHero(key);
        (hero.Level, hero.CardsCount) = (level, 0);
    }

    public HeroSaveData? GetSaveData(string key) => HeroesOpen.Find(h => h.Key == key);

    public UpgradeData? GetUpgradeData(string key) => HeroesUpgradeData.Find(d => d.Id == key);
}

public sealed class HeroSaveData
{
    /// <summary>The unit's id.</summary>
    public string Key { get; init; } = "";
    public int Level { get; set; } = 1;
    public int Tier { get; set; } = 1;

    /// <summary>Cards for the next level.</summary>
    public int CardsCount { get; set; }
}

/// <summary>The decks of the player. The places hold the one that he takes into battles.</summary>
public sealed class SlotsState : BaseState
{
    const string List = "heroes_select";
    const string Selected = "deck";
    const string Others = "other_decks";
    const string WasChanged = "is_first_open_after_update";
    const int StartSlots = 8;

    readonly Subject<Unit> onTeamUpdated = new();

    /// <summary>The cards of those that stay at home, place by place. A deck that was never opened is not among them.</summary>
    readonly SortedDictionary<Deck, string[]> otherDecks = [];

    public override string Key => "slot_state";
    public Deck Deck { get; private set; } = Deck.One;
    public List<SlotSaveData> HeroesSlots { get; } = [];

    /// <summary>True once anything was placed by hand: then the deck is not filled any more.</summary>
    public bool IsFirstOpenAfterUpdate { get; set; }
    public int CountSlots { get; private set; }
    public Observable<Unit> OnTeamUpdated => onTeamUpdated;

    /// <summary>The deck can fight. A place that is closed, as those of a newer version may be, needs nobody.</summary>
    public bool IsFull => HeroesSlots.TrueForAll(slot => !slot.IsOpened || slot.Key.Length > 0);

    public override void Init()
    {
        base.Init();
        CountSlots = DI.Need<SlotsConfig>().CountSlot;
    }

    public override void ReadSaveData(JsonNode data)
    {
        HeroesSlots.Clear();
        // the names of the records stand inside of them, too
        foreach (var slot in data.Get(List) as JsonArray ?? [])
            if (slot.Int("slot_state") is > 0 and var id && CreateSlot(id))
                (HeroesSlots[^1].Key, HeroesSlots[^1].IsOpened) = (slot.Text("heroes_state"), slot.Bool("is_opened"));
        for (var id = 1; id <= StartSlots; id++)
        {
            CreateSlot(id);
            OpenSlot(id);
        }
        HeroesSlots.Sort((one, other) => one.SlotId.CompareTo(other.SlotId));
        IsFirstOpenAfterUpdate = data.Bool(WasChanged);
        Deck = (Deck)data.Int(Selected) is var deck && Enum.IsDefined(deck) ? deck : Deck.One;
        otherDecks.Clear();
        foreach (var other in Enum.GetValues<Deck>())
            if (data.Get(Others).Get($"{other:D}") is JsonArray cards)
                otherDecks[other] = [.. cards.Select(card => card.Scalar() ?? "")];
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[List] = new JsonArray([
            .. HeroesSlots.Select(s => new JsonObject
            {
                ["heroes_state"] = s.Choice,
                ["slot_state"] = s.SlotId,
                ["is_opened"] = s.IsOpened,
            }),
        ]);
        data[WasChanged] = IsFirstOpenAfterUpdate;
        data[Selected] = (int)Deck;
        data[Others] = new JsonObject(
            otherDecks.Select(other =>
                KeyValuePair.Create(
                    $"{other.Key:D}",
                    (JsonNode?)new JsonArray([.. other.Value.Select(card => (JsonNode)card)])
                )
            )
        );
    }

    /// <summary>Puts another deck into the places. One that is opened for the first time begins as the first one.</summary>
    /// <param name="complete">Finds cards for places that this version can't fill with the player's own.</param>
    public void SelectDeck(Deck deck, Action complete)
    {
        otherDecks[Deck] = [.. HeroesSlots.Select(slot => slot.Choice)];
        if ((otherDecks.GetValueOrDefault(deck) ?? otherDecks.GetValueOrDefault(Deck.One)) is { } cards)
            foreach (var (slot, card) in HeroesSlots.Zip(cards))
                slot.Key = card;
        otherDecks.Remove(deck);
        Deck = deck;
        complete();
        onTeamUpdated.OnNext(Unit.Default);
    }

    public bool CreateSlot(int id)
    {
        if (Find(id) != null)
            return false;
        HeroesSlots.Add(new(id));
        return true;
    }

    public bool OpenSlot(int id)
    {
        if (Find(id) is not { } slot)
            return false;
        slot.IsOpened = true;
        return true;
    }

    public bool AddHeroInSlot(string key, int slotId)
    {
        IsFirstOpenAfterUpdate = true;
        if (string.IsNullOrEmpty(key) || Find(slotId) is not { IsOpened: true } slot)
            return false;
        slot.Key = key;
        onTeamUpdated.OnNext(Unit.Default);
        return true;
    }

    /// <summary>Only from the first place that it has.</summary>
    public void RemoveHeroFromSlot(string key)
    {
        if (HeroesSlots.Find(s => s.Key == key) is not { } slot)
            return;
        slot.Key = "";
        onTeamUpdated.OnNext(Unit.Default);
    }

    SlotSaveData? Find(int id) => HeroesSlots.Find(s => s.SlotId == id);
}

public enum Deck
{
    One = 1,
    Two = 2,
    Three = 3,
}

/// <param name="slotId">Counted from 1.</param>
public sealed class SlotSaveData(int slotId)
{
    /// <summary>The player's own choice, which only a newer version has: until he is back there, another card stands in.</summary>
    string absentKey = "";

    public int SlotId => slotId;
    public bool IsOpened { get; set; }

    /// <summary>The unit's id; empty for a free place.</summary>
    public string Key
    {
        get;
        set => (field, absentKey) = (value, "");
    } = "";

    /// <summary>What the player placed here, whether this version has it or not.</summary>
    public string Choice => absentKey.Length > 0 ? absentKey : Key;

    public void StandIn(string key) => (Key, absentKey) = (key, Key);
}
