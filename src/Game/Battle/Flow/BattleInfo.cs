using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

public enum BattleResult
{
    /// <summary>Not decided, or left by the player, which is a loss.</summary>
    None = 0,
    Win = 1,
    Defeat = 2,
}

/// <summary>Which battle of the storyline it is, how far its wave has come, and what came of it.</summary>
public sealed class StorylineBattleInfo(StorylineState state, int locationIndex, int waveIndex)
{
    readonly Subject<int> onStepChanged = new();

    public Live<BattleResult> BattleResult { get; } = new(Flow.BattleResult.None);
    public BattleResultInfo RewardInfo { get; } = new();
    public CastleToll Toll { get; } = new();
    public LocationInfo Location => state.Locations[locationIndex];
    public WaveData WaveData => Location.Data.Waves[waveIndex];
    public int CurrentLocation => locationIndex;
    public int CurrentWave => waveIndex;
    public int CurrentStep { get; private set; }
    public Observable<int> OnStepChanged => onStepChanged;

    public void SetBattleResult(BattleResult result) => BattleResult.Value = result;

    /// <summary>True until the last step of the wave is over.</summary>
    public bool CheckCurrentStep() => CurrentStep < WaveData.Steps.Count;

    public void NextStep() => onStepChanged.OnNext(++CurrentStep);

    public void AddBattleReward(CurrencyType type, PDouble value) => RewardInfo.AddReward(type, value);
}

/// <summary>What a battle earned.</summary>
public sealed class BattleResultInfo
{
    readonly Dictionary<CurrencyType, PDouble> currencies = [];
    readonly Dictionary<CurrencyType, PDouble> adsCurrencies = [];
    readonly Dictionary<int, IBaseTakeResult?> chests = [];

    public IReadOnlyDictionary<CurrencyType, PDouble> Currencies => currencies;

    /// <summary>What the fallen enemies were worth, before the act and upgrades have multiplied it.</summary>
    public Dictionary<CurrencyType, float> Spoils { get; } = [];

    /// <summary>What watching an advertisement adds.</summary>
    public IReadOnlyDictionary<CurrencyType, PDouble> AdsCurrencies => adsCurrencies;

    /// <summary>By tier.</summary>
    public IReadOnlyDictionary<int, IBaseTakeResult?> Chests => chests;

    /// <summary>The player has watched it.</summary>
    public bool IsTakeAdsReward { get; set; }

    /// <summary>The battle was lost, and the player has none of this any more.</summary>
    public bool IsTakenBack { get; set; }

    public void AddReward(CurrencyType type, PDouble value) => currencies[type] = GetCurrency(type) + value;

    public void AddAdsReward(CurrencyType type, PDouble value)
    {
        if (value != 0)
            adsCurrencies[type] = GetAdsCurrency(type) + value;
    }

    public void AddChestReward(int tier, IBaseTakeResult? result) => chests[tier] = result;

    public PDouble GetCurrency(CurrencyType type) => currencies.GetValueOrDefault(type);

    public PDouble GetAdsCurrency(CurrencyType type) => adsCurrencies.GetValueOrDefault(type);
}
