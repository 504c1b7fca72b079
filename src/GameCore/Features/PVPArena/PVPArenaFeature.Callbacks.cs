/*
 * Offers the arena's awaitable server operations to callers that work with callbacks. Each method
 * starts its Async counterpart and leaves it to ReportTo to pass the outcome on; both callbacks
 * may be null. No state is kept and no rule is checked here, so behaviour is changed in the
 * counterparts.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

// The server's operations for callers who do not await.
public sealed partial class PVPArenaFeature
{
    /// <summary>
    /// Never forces, so a kept state that is still fresh may be the answer. Who needs the server's
    /// word calls SynchronizeStateAsync with force.
    /// </summary>
    public void SynchronizeState(bool isCut, Block<PVPArenaState>? onSuccess, FailBlock? onFail) =>
        SynchronizeStateAsync(isCut, force: false).ReportTo(onSuccess, onFail);

    /// <summary>
    /// Covers only battles outside the clans event; the others need StartBattleAsync itself.
    /// </summary>
    public void StartBattle(Block<PVPArenaEnemySet>? onSuccess, FailBlock? onFail) =>
        StartBattleAsync(isClansVersusEvent: false).ReportTo(onSuccess, onFail);

    public void RollEnemies(Block<PVPArenaEnemySet>? onSuccess, FailBlock? onFail) =>
        RollEnemiesAsync().ReportTo(onSuccess, onFail);

    public void EndBattle(
        string enemyId,
        PVPArenaBattleResult battleResult,
        int points,
        int enemyPoints,
        Block<PVPArenaState>? onSuccess,
        FailBlock? onFail
    ) => EndBattleAsync(enemyId, battleResult, points, enemyPoints).ReportTo(onSuccess, onFail);

    public void EndBattleWithInfiniteEnergy(bool win, int points, Block<PVPArenaState>? onSuccess, FailBlock? onFail) =>
        EndBattleWithInfiniteEnergyAsync(win, points).ReportTo(onSuccess, onFail);

    public void TakeReward(Block? onSuccess, FailBlock? onFail) => TakeRewardAsync().ReportTo(onSuccess, onFail);

    public void PurchaseEnergy(
        int energyPoints,
        PVPArenaEnergyPurchaseSource source,
        Block<PVPArenaEnergyState>? onSuccess,
        FailBlock? onFail
    ) => PurchaseEnergyAsync(energyPoints, source).ReportTo(onSuccess, onFail);

    public void GetPlayers(string[]? enemyPlayerIds, Block<List<IPlayer>>? onSuccess, FailBlock? onFail) =>
        GetPlayersAsync(enemyPlayerIds).ReportTo(onSuccess, onFail);

    /// <summary>
    /// Success carries no players, only the news that the call went well.
    /// </summary>
    public void GetPlayersForLeague(int league, Block? onSuccess, FailBlock? onFail) =>
        GetPlayersForLeagueAsync(league).ReportTo(onSuccess, onFail);
}
