using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.Game.Arena;

/// <summary>
/// Keeps the points in the save and those on the server the same. A result counts in the save at once and is owed until
/// the server has confirmed it. The server's points count only while nothing is owed, and only after it has had the
/// chance to take the player's own, for it may be new or have lost its file.
/// </summary>
sealed class ArenaStanding
{
    readonly PVPArenaFeature arena;
    readonly ArenaConfig config;
    readonly PlayerManager players = DI.Need<PlayerManager>();
    readonly ISaveManager saves = DI.Need<ISaveManager>();
    readonly Subject onChanged = new();
    Task<AsyncResult>? settling;

    /// <summary>Of the account whose points the server was offered.</summary>
    string? activatedKey;

    public ArenaStanding(PVPArenaFeature arena, ArenaConfig config)
    {
        (this.arena, this.config) = (arena, config);
        arena.ArenaSynchronized += (_, args) => OnSynchronized(args.State);
    }

    public Observable<Unit> OnChanged => onChanged;

    /// <summary>A season runs, and the server knows where the player stands in it.</summary>
    public bool IsInSeason => IsActivated && arena.Active;

    PlayerState Player => players.Player;
    bool IsActivated => activatedKey == Player.PrivateKey;

    /// <param name="enemy">Empty for a battle that the server did not begin.</param>
    public void Count(bool isWin, int change, string enemy)
    {
        SetPoints(Within(Player.ArenaPoints + change));
        Player.ArenaOwed.Add(new(isWin, Player.ArenaPoints, enemy));
    }

    /// <summary>Succeeds when a season runs and nothing is owed. All who ask meanwhile wait for the same try.</summary>
    public Task<AsyncResult> Settle() => settling is { IsCompleted: false } ? settling : settling = SettleOrRenew();

    /// <summary>The server did not know the player; the next try begins with that.</summary>
    public void Doubt() => activatedKey = null;

    async Task<AsyncResult> SettleOrRenew()
    {
        var key = Player.PrivateKey;
        var result = await TrySettle();
        if (result.ErrorCode != ServerConnection.UnknownPlayer)
            return result;
        Doubt();
        result = await players.RenewAccount(key);
        return result.Success ? await TrySettle() : result;
    }

    async Task<AsyncResult> TrySettle()
    {
        var result = await players.EnsureAccount();
        if (result.Success && !IsActivated)
            result = await Activate();
        if (result.Success && !arena.Active)
            result = (await arena.SynchronizeStateAsync(isCut: false, force: true)).Outcome;
        // where the server's clock was put back, its season is over only by the time that the game still counts on from
        if (result.Success && !arena.Active)
            await VNGC.Features.Need<ChronometerFeature>().Validate();
        if (result.Success && !arena.Active)
            result = AsyncResult.Failure(-1, "Season ended");
        while (result.Success && Player.ArenaOwed.Count > 0)
            result = await Report(Player.ArenaOwed[0]);
        return result;
    }

    async Task<AsyncResult> Activate()
    {
        var (key, included) = (Player.PrivateKey, Player.ArenaOwed.Count);
        var answer = await arena.ActivateLeaguesAsync(Player.ArenaPoints);
        if (!answer.Success)
            return answer.Outcome;
        activatedKey = key;
        if (!answer.Result.IsSuccess)
            return default;
        // a server that is new to him has begun no battle, so one that goes on will tell its total
        Player.ArenaEnemy = "";
        Confirm(included);
        return default;
    }

    async Task<AsyncResult> Report(OwedResult owed)
    {
        // the server must never know of a battle that the save could forget
        await saves.ForceSaveAsync();
        var answer = await (
            owed.Enemy.Length == 0
                ? arena.EndBattleWithInfiniteEnergyAsync(owed.Win, owed.Total)
                : arena.EndBattleAsync(
                    owed.Enemy,
                    owed.Win ? PVPArenaBattleResult.Win : PVPArenaBattleResult.Lose,
                    owed.Total,
                    arena.EnemyCollection?.GetPlayer(owed.Enemy)?.Points ?? 0
                )
        );
        if (!answer.Success)
            return answer.Outcome;
        Confirm(1);
        if (Player.ArenaOwed.Count == 0)
        {
            Adopt(answer.Result);
            players.UpdatePlayer().Forget();
        }
        return default;
    }

    void Confirm(int oldest)
    {
        Player.ArenaOwed.RemoveRange(0, oldest);
        saves.ForceSave();
    }

    void OnSynchronized(PVPArenaState state)
    {
        if (IsActivated && Player.ArenaOwed.Count == 0)
            Adopt(state);
        else if (arena.Active)
            Settle().Forget();
    }

    void Adopt(PVPArenaState state)
    {
        var points = Within(state.PlayerPoints);
        if (points == Player.ArenaPoints)
            return;
        SetPoints(points);
        saves.ForceSave();
    }

    /// <summary>Nobody falls below the first league or rises beyond the last.</summary>
    int Within(int points) => Math.Clamp(points, 0, config.LeaguesData[^1].Points);

    void SetPoints(int points)
    {
        (Player.ArenaPoints, Player.League) = (points, config.GetLeagueOf(points).League);
        Player.UpdateScore(points);
        onChanged.OnNext();
    }
}
