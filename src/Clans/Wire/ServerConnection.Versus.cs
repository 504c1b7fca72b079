using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

// The versus event: fights for the points of a map.
public sealed partial class ServerConnection
{
    const int InfoTimeout = 5;
    const int RewardTimeout = 40;

    /// <summary>While an earlier fight is open, it costs nothing: the answer to that start was lost.</summary>
    public Task<AsyncResult<VersusEventEnergyData>> VersusEventBattleStart(string playerId, bool canDecreaseEnergy) =>
        AskEnergy("battle/start", playerId, new() { ["can_decrease_energy"] = canDecreaseEnergy ? 1 : 0 });

    /// <param name="pointId">From 1.</param>
    /// <param name="score">What he did to the boss; negative for none.</param>
    public Task<AsyncResult<VersusEventEnergyData>> VersusEventBattleFinish(
        string playerId,
        bool win,
        int pointId,
        int score
    ) =>
        AskEnergy(
            "battle/finish",
            playerId,
            new()
            {
                ["point_id"] = pointId - 1,
                ["result"] = win ? 1 : 0,
                ["energy_decreased"] = 1,
                ["score"] = score >= 0 ? score : null,
            }
        );

    public Task<AsyncResult<VersusEventEnergyData>> VersusEventBuyEnergy(string playerId) =>
        AskEnergy("battle/buy-energy", playerId, []);

    /// <summary>Who was told yes is told so again.</summary>
    public Task<AsyncResult> VersusEventGrabReward(string playerId) =>
        Tell("battle/grab-reward", new() { ["player_id"] = playerId }, ByFighter(playerId), timeout: RewardTimeout);

    public Task<AsyncResult<VersusEventData>> GetVersusEventInfo(string playerId) =>
        Send(
            "battle/get-info",
            new() { ["player_id"] = playerId },
            ByFighter(playerId),
            answer => answer.Get("info") is { } info ? new VersusEventData(info) : null,
            InfoTimeout
        );

    Task<AsyncResult<VersusEventEnergyData>> AskEnergy(string path, string playerId, JsonObject fields)
    {
        fields["player_id"] = playerId;
        return Send(
            path,
            fields,
            ByFighter(playerId),
            answer => VersusEventEnergyData.Read(answer.Get("energy")),
            changes: true
        );
    }

    static Signature ByFighter(string playerId) => ByPlayer(playerId) with { IfMissing = "Player's ID is 'null'" };
}
