using System.Text.Json.Nodes;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

public sealed class ActivitiesState : BaseState
{
    public override string Key => "sadfsdf";
    public StorylineState Storyline { get; private set; } = null!;

    public override void Init()
    {
        Storyline = new(DI.Need<MapsDataConfig>());
        base.Init();
    }

    public override void ReadSaveData(JsonNode data) => ReadSubState(data, Storyline);

    public override void CreateSaveData(JsonObject data) => SaveSubState(data, Storyline);
}

/// <summary>How far the player has come in the storyline, act by act.</summary>
public sealed class StorylineState(MapsDataConfig config) : BaseSubState
{
    const string List = "loc_s";
    const string Wave = "wv_indx";
    const string IsShowedNew = "is_showed_new";
    const string PassedWave = "lst_psed_indx";
    const string PassedLocation = "lst_loc_indx";
    const string Record = "best_left";
    const string Battle = "battle_going";
    const string Battles = "battle_count";
    const string Gains = "battle_gains";
    const string Spoils = "last_spoils";
    const string Currency = "type";
    const string Amount = "value";
    const string Advice = "last_advice";
    const string Offered = "encores";
    const string SavedVersion = "version";

    public override string Key => "stln";

    /// <summary>As many as the balance has.</summary>
    public LocationInfo[] Locations { get; private set; } = [];

    /// <summary>-1 when none is passed.</summary>
    public int LastPassedLocation { get; set; } = -1;

    /// <summary>Still set at the start of the game: it was killed in a battle, which counts as lost.</summary>
    public bool IsBattleGoing { get; set; }

    /// <summary>
    /// What a battle has earned, until it is won or its defeat has taken that back. Still there at the start of the game:
    /// it was killed before.
    /// </summary>
    public BattleResultInfo OpenGains { get; set; } = new();

    /// <summary>Battles that have ended.</summary>
    public int BattleCount { get; set; }

    /// <summary>The text that the last defeat ended with; empty for none.</summary>
    public string LastAdvice { get; set; } = "";

    /// <summary>What "Encore!" has offered in the last battles and in the one that is on, an entry for each offer.</summary>
    public List<List<string>> Encores { get; } = [];
    public BattleResultInfo? LastBattleResult { get; private set; }

    /// <summary>Of the last victory that was no rehearsal: what its fallen enemies were worth, before upgrades.</summary>
    public IReadOnlyDictionary<CurrencyType, float> LastSpoils { get; set; } = new Dictionary<CurrencyType, float>();

    /// <summary>The main menu, which may be built anew between two battles, has shown what the last one earned.</summary>
    public bool IsLastResultSeen { get; set; }

    /// <summary>The version of the game that last brought this up to date; empty for none.</summary>
    public string Version { get; set; } = "";

    public LocationInfo CurrentLocation => Locations[GetNextLocation()];

    /// <summary>The balance may have more locations and waves than the save, or fewer.</summary>
    public override void ReadSaveData(JsonNode data)
    {
        var saved = data.Get(List) as JsonArray ?? [];
        // a save that has lost this number still has the acts themselves
        var won = config.Locations.TakeWhile(
            (act, i) => saved.ElementAtOrDefault(i).Int(PassedWave) >= act.Waves.Count
        );
        LastPassedLocation = Math.Max(-1, data.Int(PassedLocation, won.Count() - 1));
        IsBattleGoing = data.Bool(Battle);
        BattleCount = data.Int(Battles);
        LastAdvice = data.Text(Advice);
        Encores.Clear();
        foreach (var battle in data.Text(Offered).Split('/', StringSplitOptions.RemoveEmptyEntries))
            Encores.Add([.. battle.Split(',')]);
        Version = data.Text(SavedVersion);
        OpenGains = new();
        foreach (var gain in data.Get(Gains) as JsonArray ?? [])
            OpenGains.AddReward((CurrencyType)gain.Int(Currency), gain.Double(Amount));
        LastSpoils = (data.Get(Spoils) as JsonArray ?? [])
            .DistinctBy(spoil => spoil.Int(Currency))
            .ToDictionary(spoil => (CurrencyType)spoil.Int(Currency), spoil => spoil.Float(Amount));
        Locations =
        [
            .. config.Locations.Select(
                (location, i) =>
                {
                    var info = saved.ElementAtOrDefault(i);
                    var passed = i <= LastPassedLocation ? location.Waves.Count : info.Int(PassedWave);
                    var wave = Math.Clamp(info.Int(Wave), 0, Math.Max(0, location.Waves.Count - 1));
                    return new LocationInfo(location, wave, passed, info.Bool(IsShowedNew))
                    {
                        Record = info.Float(Record, 1),
                    };
                }
            ),
        ];
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[List] = new JsonArray([
            .. Locations.Select(l => new JsonObject
            {
                [Wave] = l.CurrentWave,
                [IsShowedNew] = l.IsShowedNewEnemies,
                [PassedWave] = l.LastPassedWave,
                [Record] = l.Record,
            }),
        ]);
        data[PassedLocation] = LastPassedLocation;
        data[Battle] = IsBattleGoing;
        data[Battles] = BattleCount;
        data[Advice] = LastAdvice;
        data[Offered] = string.Join('/', Encores.Select(battle => string.Join(',', battle)));
        data[SavedVersion] = Version;
        data[Gains] = new JsonArray([.. OpenGains.Currencies.Select(gain => Write(gain.Key, gain.Value.Value))]);
        data[Spoils] = new JsonArray([.. LastSpoils.Select(spoil => Write(spoil.Key, spoil.Value))]);

        static JsonObject Write(CurrencyType type, double amount) =>
            new() { [Currency] = (int)type, [Amount] = amount };
    }

    /// <summary>The first location that is not passed, or the last one.</summary>
    public int GetNextLocation() => Math.Min(LastPassedLocation, Locations.Length - 2) + 1;

    public bool IsToCome(int locationIndex) => locationIndex > GetNextLocation();

    /// <summary>The act that is on, counted from 1.</summary>
    public int Act => GetNextLocation() + 1;

    /// <summary>One more for each battle won.</summary>
    public int PlayerLevel => GetPassedLevelsCount() + 1;

    public int GetPassedLevelsCount()
    {
        var count = CurrentLocation.CurrentWave;
        foreach (var passed in Locations.AsSpan(0, GetNextLocation()))
            count += passed.Data.Waves.Count;
        return count;
    }

    /// <summary>The wave that is chosen there was won before: it is not the one at which the player stands.</summary>
    public bool IsRehearsal(int locationIndex) =>
        Locations[locationIndex] is var location
        && (location != CurrentLocation || location.SelectedWave < location.CurrentWave);

    /// <summary>False when the location was passed before.</summary>
    /// <param name="isCode">A developer's code, which may also lead back.</param>
    public bool SetPassedLocation(int newLocation, bool isCode)
    {
        if (newLocation < -1 || newLocation >= Locations.Length || !isCode && newLocation <= LastPassedLocation)
            return false;
        LastPassedLocation = newLocation;
        if (newLocation >= 0)
            Locations[newLocation].SetLastPassedWave(Locations[newLocation].Data.Waves.Count);
        return true;
    }

    /// <summary>Chooses the wave for the next battle. False when the location has no such wave.</summary>
    public bool SetLocationState(int locationIndex, int waveIndex)
    {
        if (locationIndex < 0 || locationIndex >= Locations.Length)
            return false;
        var location = Locations[locationIndex];
        var isSelected = location.SetSelectedWave(waveIndex);
        return waveIndex > location.CurrentWave ? location.SetCurrentWave(waveIndex) : isSelected;
    }

    public void UpdateLastResult(BattleResultInfo result) => (LastBattleResult, IsLastResultSeen) = (result, false);

    public float GetCurrentMineMax() => CurrentLocation.MaxMineCapacity;

    public float GetLocationRewardFactor() => CurrentLocation.RewardFactor;
}

/// <summary>How far the player has come in one location.</summary>
public sealed class LocationInfo(LocationData data, int currentWave, int lastPassedWave, bool isShowedNewEnemies)
{
    public LocationData Data => data;

    /// <summary>The highest wave that was reached.</summary>
    public int CurrentWave { get; private set; } = currentWave;

    /// <summary>The wave of the next battle.</summary>
    public int SelectedWave { get; private set; } = currentWave;
    public int LastPassedWave { get; private set; } = lastPassedWave;

    /// <summary>The player was told of the enemies of the present wave.</summary>
    public bool IsShowedNewEnemies { get; private set; } = isShowedNewEnemies;

    /// <summary>The least that defeats in the present wave have left of the opponent's castles, as a share.</summary>
    public float Record { get; set; } = 1;
    public float RewardFactor => data.RewardFactor;
    public float MaxMineCapacity => data.MaxMineCapacity;

    public bool SetSelectedWave(int index)
    {
        if (!HasWave(index))
            return false;
        SelectedWave = index;
        return true;
    }

    public bool SetCurrentWave(int index)
    {
        if (!HasWave(index))
            return false;
        CurrentWave = index;
        Record = 1;
        IsShowedNewEnemies = false;
        return true;
    }

    public void SetLastPassedWave(int index) => LastPassedWave = Math.Max(LastPassedWave, index);

    public List<BaseReward?> GetSaveReward() => HasWave(CurrentWave) ? [.. data.Waves[CurrentWave].SaveRewards] : [];

    public void ShowedNewEnemies() => IsShowedNewEnemies = true;

    bool HasWave(int index) => index >= 0 && index < data.Waves.Count;
}
