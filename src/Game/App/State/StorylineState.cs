using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.App.State;

public sealed class ActivitiesState
{
    public StorylineState Storyline { get; private set; } = null!;

    public void Init() => Storyline = new(DI.Get<MapsDataConfig>("core")!);
}

/// <summary>How far the player has come in the storyline, act by act.</summary>
public sealed class StorylineState(MapsDataConfig config)
{
    public LocationInfo[] Locations { get; set; } = [.. config.Locations.Select(l => new LocationInfo(l, 0, 0, false))];

    /// <summary>-1 when none is passed.</summary>
    public int LastPassedLocation { get; set; } = -1;

    /// <summary>Still set at the start of the game: it was killed in a battle, which counts as lost.</summary>
    public bool IsBattleGoing { get; set; }

    /// <summary>Battles that have ended.</summary>
    public int BattleCount { get; set; }
    public BattleResultInfo? LastBattleResult { get; private set; }

    public LocationInfo CurrentLocation => Locations[GetNextLocation()];

    /// <summary>The first location that is not passed, or the last one.</summary>
    public int GetNextLocation() => Math.Min(LastPassedLocation + 1, Locations.Length - 1);

    public int GetPassedLevelsCount() =>
        Locations.Take(GetNextLocation()).Sum(l => l.Data.Waves.Count) + CurrentLocation.CurrentWave;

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

    public void UpdateLastResult(BattleResultInfo result) => LastBattleResult = result;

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
        IsShowedNewEnemies = false;
        return true;
    }

    public void SetLastPassedWave(int index) => LastPassedWave = Math.Max(LastPassedWave, index);

    public List<BaseReward?> GetSaveReward() => HasWave(CurrentWave) ? [.. data.Waves[CurrentWave].SaveRewards] : [];

    public void ShowedNewEnemies() => IsShowedNewEnemies = true;

    bool HasWave(int index) => index >= 0 && index < data.Waves.Count;
}
