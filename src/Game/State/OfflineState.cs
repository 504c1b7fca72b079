using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.State;

/// <summary>What the player has earned while away and not taken yet.</summary>
public sealed class OfflineState : BaseState
{
    const string Ticks = "last_tick";
    const string Start = "time_start_tick";

    readonly List<BaseReward> currentRewards = [];

    public override string Key => "offline_state";

    /// <summary>Rewards that were earned; the manager grants them again after each start.</summary>
    public int LastTick { get; set; }

    /// <summary>Play time at which the present one began.</summary>
    public long TimeStartTick { get; set; }
    public IReadOnlyList<BaseReward> CurrentRewards => currentRewards;

    /// <summary>Gold adds up, and so do keys.</summary>
    public void AddRewards(BaseReward reward)
    {
        currentRewards.Add(
            reward switch
            {
                SoftCurrencyReward gold when Take<SoftCurrencyReward>() is { } old => new SoftCurrencyReward(
                    gold.RewardType,
                    old.Amount + gold.Amount,
                    TypeOfCrystalsCoefficient.None
                ),
                CurrencyReward keys when Take<CurrencyReward>() is { } old => new CurrencyReward(
                    keys.Currency,
                    old.Amount + keys.Amount,
                    keys.RewardType
                ),
                _ => reward,
            }
        );
    }

    public void ResetState(long timeStartTick)
    {
        (LastTick, TimeStartTick) = (0, timeStartTick);
        currentRewards.Clear();
    }

    public override void ReadSaveData(JsonNode data) => (LastTick, TimeStartTick) = (data.Int(Ticks), data.Long(Start));

    public override void CreateSaveData(JsonObject data) => (data[Ticks], data[Start]) = (LastTick, TimeStartTick);

    T? Take<T>()
        where T : BaseReward
    {
        var reward = currentRewards.OfType<T>().FirstOrDefault();
        if (reward != null)
            currentRewards.Remove(reward);
        return reward;
    }
}
