using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Members;

/// <summary>Lets a member nudge each of the others once in a while. It counts play time, which no clock can turn.</summary>
public sealed class PingManager(ClanCore core) : ClanModule
{
    PingState state = new();

    public override string SaveKey => "pngs";

    static long CurrentTime => TimeModule.TotalTime;
    long Cooldown => core.Params.Ping.PingCooldown;

    public PingAvailability CanPingPlayer(string playerId, Clan? clan)
    {
        if (
            !core.Params.Ping.Enabled
            || playerId == core.Game.PlayerId
            || !core.State.IsUserClan(clan)
            || !core.State.Role.IsClanMember()
        )
            return PingAvailability.Unavailable;
        var timeLeft = state.GetTimeLeftToNextPing(playerId, CurrentTime, Cooldown);
        return new(timeLeft == null, timeLeft);
    }

    public async Task<AsyncResult> PingPlayer(IPlayerProfile profile, Clan clan)
    {
        if (!CanPingPlayer(profile.Id, clan).Available)
            return AsyncResult.Failure(-1, "Ping is not available");
        var ping = new PingToSend(profile.Id, core.Game.PlayerId, clan.Id, profile.Nickname, core.Game.Nickname);
        if (await core.Connection.PingPlayer(ping) is { Success: false } failure)
            return failure;
        state.AddPing(new(profile.Id, CurrentTime));
        core.Analytics.ReportPlayerPing(ping.SenderNick, ping.PlayerId, ping.PlayerNick, clan);
        return default;
    }

    public override JsonNode ToJson()
    {
        state.ClearObsoletePings(CurrentTime, Cooldown);
        return state.ToJson();
    }

    public override void FromJson(JsonNode data) => state = PingState.Read(data);

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.Ping;

        public ClanModule Create(ClanCore core) => new PingManager(core);
    }
}

/// <param name="TimeLeft">Seconds until it is possible again; null where it is so now, or never.</param>
public readonly record struct PingAvailability(bool Available, long? TimeLeft)
{
    public static PingAvailability Unavailable => default;
}

/// <param name="PingTime">In play time.</param>
public sealed record PlayerPing(string PlayerId, long PingTime);

/// <summary>When each player was last pinged.</summary>
public sealed class PingState
{
    List<PlayerPing> playerPings = [];

    public static PingState Read(JsonNode data) =>
        new()
        {
            playerPings =
                data.Get("player_pings").ListOf(ping => new PlayerPing(ping.Text("player_id"), ping.Long("ping_time")))
                ?? [],
        };

    public long? GetTimeLeftToNextPing(string playerId, long actualTime, long timeToLive)
    {
        foreach (var ping in playerPings)
            if (ping.PlayerId == playerId && actualTime < ping.PingTime + timeToLive)
                return ping.PingTime + timeToLive - actualTime;
        return null;
    }

    public void AddPing(PlayerPing ping)
    {
        playerPings.RemoveAll(earlier => earlier.PlayerId == ping.PlayerId);
        playerPings.Add(ping);
    }

    public void ClearObsoletePings(long actualTime, long timeToLive) =>
        playerPings.RemoveAll(ping => ping.PingTime + timeToLive < actualTime);

    public JsonObject ToJson() =>
        new()
        {
            ["player_pings"] = new JsonArray([
                .. playerPings.Select(ping => new JsonObject
                {
                    ["player_id"] = ping.PlayerId,
                    ["ping_time"] = ping.PingTime,
                }),
            ]),
        };
}

public static class PingExtensions
{
    extension(State state)
    {
        public PingManager PingManager => state.ClanModules.Get<PingManager>().Needed();
    }
}
