using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Game.Meta.Player;

/// <summary>Sees to it that the game server knows the player. Found in the root "core".</summary>
public sealed class PlayerManager
{
    public PlayerManager(PlayerState player)
    {
        Player = player;
        DI.Add(this, "core");
    }

    public PlayerState Player { get; }

    /// <summary>Empty as long as no server was reached.</summary>
    public string PlayerId => Player.Id;

    /// <summary>Who chose no name is a guest with a number.</summary>
    public string ValidatedNickname => PlayerValidationHelper.ValidatedNickname(Player.Nick, PlayerId);

    /// <summary>A new player gets his id. Without a server he plays all the same, and the next start asks again.</summary>
    public async Task<AsyncResult> ValidatePlayer()
    {
        if (!TimeModule.IsValid && !TimeModule.IsOffline)
            return AsyncResult.Failure(-1, "The time is not known.");
        UpdateWeeklyScores();
        if (PlayerId.Length > 0 || VNGC.Features.GameServer() is not { } server)
            return default;
        var created = await server.Connection.CreatePlayer(Player);
        if (created.Success)
            DebugUtils.LogMsg(this, $"CreatePlayerSuccess Id = [{PlayerId}]");
        else
            DebugUtils.WarningMsg(this, $"CreatePlayerFail Code [{created.ErrorCode}] Message:{created.ErrorMessage}");
        return default;
    }

    public void UpdateWeeklyScores() => Player.UpdateWeeklyScore(TimeModule.ActualTime);
}
