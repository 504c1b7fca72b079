/*
 * Sends the arena commands and reads their answers into states, enemies, energy or a plain yes or
 * no. Each public method only gathers its own fields and picks a reader; AskArena adds the player,
 * signs the request and hands it to the runner shared with the rest of the class. Commands that
 * alter something on the server go through ChangeArena, which marks them so, while GetPVPArenaInfo
 * asks directly. A reader that returns null marks the answer as unusable.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

// The commands of the arena.
public sealed partial class ServerConnection
{
    /// <summary>
    /// Used by GetPVPArenaInfo alone; the other arena commands pass null and set no limit of their
    /// own.
    /// </summary>
    const int ArenaInfoTimeout = 5;

    readonly PVPArenaStateConverter arenaReader = new(delay: 10);

    /// <param name="isCut">Without the top.</param>
    public Task<AsyncResult<PVPArenaState>> GetPVPArenaInfo(string playerId, string privateKey, bool isCut) =>
        AskArena("info", playerId, privateKey, new() { ["is_cut"] = isCut ? 1 : null }, ReadArena, ArenaInfoTimeout);

    /// <summary>
    /// An answer that lacks "got_reward" is a failure, which differs from a readable "no reward".
    /// </summary>
    public Task<AsyncResult<NetworkSuccessAnswer>> PVPArenaTakeReward(string playerId, string privateKey) =>
        ChangeArena("take-reward", playerId, privateKey, [], answer => NetworkSuccessAnswer.Read(answer, "got_reward"));

    /// <param name="purchaseId">Lets the server count once what is sent again.</param>
    public Task<AsyncResult<PVPArenaEnergyState>> PVPArenaBuyEnergy(
        string playerId,
        string privateKey,
        int energyPoints,
        PVPArenaEnergyPurchaseSource source,
        string? purchaseId = null
    )
    {
        var fields = new JsonObject
        {
            ["energy_count"] = energyPoints,
            ["buy_type"] = (int)source,
            ["purchase_id"] = purchaseId,
        };
        // Here the state is nested under "energy", so the reader gets that member and not the
        // whole answer.
        return ChangeArena("buy-energy", playerId, privateKey, fields, a => arenaReader.ReadEnergy(a.Get("energy")));
    }

    public Task<AsyncResult<PVPArenaEnemyCollection>> PVPArenaBattleStart(
        string playerId,
        string privateKey,
        bool isClansVersusEvent
    ) => ChangeArena("start", playerId, privateKey, new() { ["pvp_type"] = isClansVersusEvent ? 1 : 0 }, ReadEnemies);

    /// <summary>
    /// Answers in the same form as the start of a battle, hence the same reader.
    /// </summary>
    public Task<AsyncResult<PVPArenaEnemyCollection>> PVPArenaRollEnemies(string playerId, string privateKey) =>
        ChangeArena("roll", playerId, privateKey, [], ReadEnemies);

    public Task<AsyncResult<PVPArenaState>> PVPArenaBattleFinish(
        string playerId,
        string privateKey,
        string enemyPlayerId,
        bool win,
        int points,
        int enemyPoints
    )
    {
        // A battle won by 3 to 1 sends result 1, score 3 and enemy_score 1; a lost one sends
        // result 0.
        var fields = new JsonObject
        {
            ["enemy_id"] = enemyPlayerId,
            ["result"] = win ? 1 : 0,
            ["score"] = points,
            ["enemy_score"] = enemyPoints,
        };
        return ChangeArena("finish", playerId, privateKey, fields, ReadArena);
    }

    /// <param name="points">The player's new total.</param>
    public Task<AsyncResult<PVPArenaState>> PVPArenaInfiniteEnergyBattleFinish(
        string playerId,
        string privateKey,
        int points
    ) => ChangeArena("finish", playerId, privateKey, new() { ["result"] = points }, ReadArena);

    /// <summary>
    /// Writes the id into the fields object it is given, so each call needs an object of its own.
    /// The signed text is the id followed by the private key; the other fields are not part of it.
    /// </summary>
    Task<AsyncResult<T>> AskArena<T>(
        string command,
        string playerId,
        string privateKey,
        JsonObject fields,
        Func<JsonNode, T?> read,
        int? timeout = null,
        bool changes = false
    )
        where T : class
    {
        // Without an id nothing is sent, and the caller gets the refusal as an ordinary failed
        // result.
        if (playerId.Length == 0)
            return Refuse<T>("Player's ID is 'null'");
        fields["player_id"] = playerId;
        return runner.Send($"pvp-arena/{command}", fields, playerId + privateKey, read, timeout, changes);
    }

    Task<AsyncResult<T>> ChangeArena<T>(
        string command,
        string playerId,
        string privateKey,
        JsonObject fields,
        Func<JsonNode, T?> read
    )
        where T : class => AskArena(command, playerId, privateKey, fields, read, changes: true);

    /// <summary>An answer without points is no state: taken for one, it would cost the player all of his.</summary>
    PVPArenaState? ReadArena(JsonNode answer) =>
        answer.Get("player_points").AsInt() == null ? null : arenaReader.ReadState(answer);

    /// <summary>
    /// Tells an answer without the list of enemies, which is a failure, from one that has it.
    /// </summary>
    static PVPArenaEnemyCollection? ReadEnemies(JsonNode answer) =>
        answer.Get("enemy_player_ids") == null ? null : PVPArenaStateConverter.ReadEnemies(answer);
}
