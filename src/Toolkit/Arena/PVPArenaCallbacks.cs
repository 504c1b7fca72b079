/*
 * Forwards each call to the Async method of the same name on the arena and hands the returned task
 * to ReportTo with the two callbacks. No task comes back to the caller, so onSuccess and onFail
 * are the only way to learn the outcome, and either may be null. No state is kept here.
 */
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.Toolkit.Arena;

/// <summary>The arena's operations for callers who do not await.</summary>
public static class PVPArenaCallbacks
{
    extension(PVPArenaFeature arena)
    {
        // Passes force: false; a caller who needs a forced synchronization has to use
        // SynchronizeStateAsync.
        public void SynchronizeState(bool isCut, Block<PVPArenaState>? onSuccess, FailBlock? onFail) =>
            arena.SynchronizeStateAsync(isCut, force: false).ReportTo(onSuccess, onFail);

        // Starts only battles outside the clans versus event, since that flag is fixed to false.
        public void StartBattle(Block<PVPArenaEnemySet>? onSuccess, FailBlock? onFail) =>
            arena.StartBattleAsync(isClansVersusEvent: false).ReportTo(onSuccess, onFail);

        public void RollEnemies(Block<PVPArenaEnemySet>? onSuccess, FailBlock? onFail) =>
            arena.RollEnemiesAsync().ReportTo(onSuccess, onFail);

        public void EndBattle(
            string enemyId,
            PVPArenaBattleResult battleResult,
            int points,
            int enemyPoints,
            Block<PVPArenaState>? onSuccess,
            FailBlock? onFail
        ) => arena.EndBattleAsync(enemyId, battleResult, points, enemyPoints).ReportTo(onSuccess, onFail);

        // Takes a plain win or loss and no enemy id, unlike EndBattle.
        public void EndBattleWithInfiniteEnergy(
            bool win,
            int points,
            Block<PVPArenaState>? onSuccess,
            FailBlock? onFail
        ) => arena.EndBattleWithInfiniteEnergyAsync(win, points).ReportTo(onSuccess, onFail);

        public void TakeReward(Block? onSuccess, FailBlock? onFail) =>
            arena.TakeRewardAsync().ReportTo(onSuccess, onFail);

        public void PurchaseEnergy(
            int energyPoints,
            PVPArenaEnergyPurchaseSource source,
            Block<PVPArenaEnergyState>? onSuccess,
            FailBlock? onFail
        ) => arena.PurchaseEnergyAsync(energyPoints, source).ReportTo(onSuccess, onFail);

        public void GetPlayers(string[]? enemyPlayerIds, Block<List<IPlayer>>? onSuccess, FailBlock? onFail) =>
            arena.GetPlayersAsync(enemyPlayerIds).ReportTo(onSuccess, onFail);

        // Success brings no players along, unlike GetPlayers; onSuccess only signals that the call
        // is done.
        public void GetPlayersForLeague(int league, Block? onSuccess, FailBlock? onFail) =>
            arena.GetPlayersForLeagueAsync(league).ReportTo(onSuccess, onFail);
    }
}
