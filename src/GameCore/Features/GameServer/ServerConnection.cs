/*
 * Builds the requests about players, leagues and top lists, and turns the answers into typed
 * results. A method checks what it must have, fills a JsonObject, puts together the text to be
 * signed and passes both to the runner with a reader for the answer. The runner in turn takes the
 * session, address and secret from this object through IConnectionDataProvider. Inject has to
 * supply a PlayersManager before players are read or an update is sent. Calls that alter data on
 * the server pass changes: true, except CreatePlayer.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The commands of the game server; this file has those about players.</summary>
public sealed partial class ServerConnection : IConnectionDataProvider
{
    /// <summary>The code with which the server refuses a signature, also that of a player whom it has forgotten.</summary>
    public const long UnknownPlayer = 2;

    readonly ISessionInfoProvider sessionInfo;
    readonly ConnectionBehaviour runner;
    /// <summary>
    /// Null until Inject; both GenerateGameData and the reading of players depend on it.
    /// </summary>
    PlayersManager? playersManager;

    public ServerConnection(ISessionInfoProvider sessionInfo)
    {
        // Set before the runner is made, because the runner receives this object and SessionId
        // reads from the field.
        this.sessionInfo = sessionInfo;
        runner = new(this);
    }

    public string SessionId => sessionInfo.SessionId;
    /// <summary>
    /// These three look the settings up at each access, so no copy of them is kept here.
    /// </summary>
    string IConnectionDataProvider.Server => ServerSettings.Of("game").Address;
    string IConnectionDataProvider.Secret => ServerSettings.Of("game").Secret;
    bool IConnectionDataProvider.RemembersKeys => ServerSettings.Of("game").RemembersKeys;

    public void Inject(PlayersManager playersManager) => this.playersManager = playersManager;

    /// <summary>Writes the id and the private key that the server gives him into the player. A failure leaves him as he is.</summary>
    public Task<AsyncResult<LocalPlayer>> CreatePlayer(LocalPlayer player) =>
        runner.Send("player/create", [], signed: "", answer => player.ParseServerData(answer) ? player : null);

    /// <param name="updateId">An empty one is made up.</param>
    public Task<AsyncResult<UpdatePlayerData>> UpdatePlayer(
        LocalPlayer player,
        string recalcId,
        string updateId,
        int battlePoints
    )
    {
        // An empty id means the server has not yet given him one, so there is nobody to update and
        // the call ends without a request.
        if (player.Id.Length == 0)
            return Refuse<UpdatePlayerData>("Player is 'null'");
        // Empty texts go in as null through IfAny. An empty update_id is replaced by a new GUID in
        // each call, so a caller who wants to repeat the same update must pass his own id.
        var fields = new JsonObject
        {
            ["Player[player_id]"] = player.Id,
            ["Player[nick]"] = IfAny(player.Nick),
            ["Player[and_token]"] = IfAny(player.Token),
            ["Player[icon]"] = IfAny(player.Icon),
            ["Player[country]"] = IfAny(player.Country),
            ["Player[crystals]"] = TextOf(player.HardCurrency),
            ["Player[score]"] = TextOf(player.Score),
            ["Player[data]"] = playersManager.Needed().GenerateGameData(player),
            ["recalc_id"] = IfAny(recalcId),
            ["update_id"] = IfAny(updateId) ?? $"{Guid.NewGuid()}",
            ["battle_points"] = battlePoints,
        };
        // The accounts are numbered from 0: the first one fills Player[soc][0][network] and
        // Player[soc][0][soc_id].
        foreach (var (i, account) in player.Networks.Index())
        {
            fields[$"Player[soc][{i}][network]"] = account.Network;
            fields[$"Player[soc][{i}][soc_id]"] = account.Id;
        }
        // The score is signed as the same text that is sent in Player[score]; formatting one of
        // them differently would break the match. The order is id, score, key.
        var signed = player.Id + TextOf(player.Score) + player.PrivateKey;
        return runner.Send("player/update", fields, signed, UpdatePlayerData.Read, changes: true);
    }

    public Task<AsyncResult<List<IPlayer>>> GetPlayersBySocialIds(string network, IEnumerable<string> socialIds) =>
        GetPlayers("player/getBySoc", new() { ["network"] = network }, "soc_id", socialIds);

    /// <summary>Those whom the server does not know are missing from the answer.</summary>
    public Task<AsyncResult<List<IPlayer>>> GetPlayersByIds(
        IEnumerable<string> playerIds,
        string? currentUserId = null
    ) => GetPlayers("player/getByIds", new() { ["curuser_id"] = IfAny(currentUserId) }, "player_ids", playerIds);

    /// <summary>A success without a player when the server does not know him.</summary>
    public async Task<AsyncResult<IPlayer?>> GetPlayerById(string? playerId, string? currentUserId = null)
    {
        // No id becomes an empty list, which GetPlayers answers without a request. The result is
        // then a success with a null player, the same as for an id the server does not know.
        var answer = await GetPlayersByIds(string.IsNullOrEmpty(playerId) ? [] : [playerId], currentUserId);
        return answer.Success
            ? new(answer.Result.FirstOrDefault())
            : new(answer.ErrorCodeOrDefault, answer.ErrorMessage);
    }

    /// <summary>
    /// As in UpdatePlayer, the score stands in the signed text between id and key, in the form in
    /// which it is sent.
    /// </summary>
    public Task<AsyncResult<NetworkSuccessAnswer>> ActivateLeagues(string playerId, double score, string privateKey) =>
        runner.Send(
            "player/activate-leagues",
            new() { ["player_id"] = playerId, ["score"] = TextOf(score) },
            playerId + TextOf(score) + privateKey,
            answer => NetworkSuccessAnswer.Read(answer, "success"),
            changes: true
        );

    /// <summary>
    /// The list of players decides: without it the whole answer is a failure, while other missing
    /// members only fall back to defaults in LeagueResponse.Read.
    /// </summary>
    public Task<AsyncResult<LeagueResponse>> GetLeague(string? currentUserId) =>
        runner.Send(
            "player/get-league",
            new() { ["player_id"] = IfAny(currentUserId) },
            signed: null,
            answer => ReadPlayers(answer) is { } players ? LeagueResponse.Read(answer, players) : null
        );

    /// <param name="page">From 1; -1 asks only for the player's own place.</param>
    /// <param name="timeType">"all_time", "weekly" or "daily".</param>
    /// <param name="country">None for the whole world.</param>
    public Task<AsyncResult<UserTopResponse>> GetUsersTop(
        string playerId,
        string playerPrivateKey,
        int page,
        string timeType,
        string? country
    )
    {
        // Id, key and time type are all required; one empty text is enough to refuse the call
        // before anything is sent. The country may be missing.
        if (playerId.Length == 0 || playerPrivateKey.Length == 0 || timeType.Length == 0)
            return Refuse<UserTopResponse>("No required data");
        // Any negative page is sent as null, so -1 gives null while 3 goes out as 3.
        var fields = new JsonObject
        {
            ["player_id"] = playerId,
            ["type"] = timeType,
            ["page"] = page < 0 ? null : page,
            ["country"] = IfAny(country),
        };
        return runner.Send("top/get-timed-top", fields, playerId + playerPrivateKey, UserTopResponse.Read);
    }

    /// <summary>
    /// Shared by the lookups by id and by social id, which differ only in the command, the name of
    /// the ids field and one extra field.
    /// </summary>
    async Task<AsyncResult<List<IPlayer>>> GetPlayers(
        string command,
        JsonObject fields,
        string idsField,
        IEnumerable<string> ids
    )
    {
        // Runs the sequence once and keeps the outcome, so the count and the request see the same
        // ids. PlayerProfileCache passes a lazy query that looks up profiles while it runs.
        JsonArray asked = [.. ids.Select(id => JsonValue.Create(id))];
        // Nobody to ask for is a success with an empty list, not a failure, and costs no request.
        if (asked.Count == 0)
            return new([]);
        fields[idsField] = asked;
        // ToList<IPlayer> makes a new list, since a List<ServerPlayer> cannot stand in for a
        // List<IPlayer>; a null from ReadPlayers stays null.
        return await runner.Send(command, fields, signed: null, answer => ReadPlayers(answer)?.ToList<IPlayer>());
    }

    /// <summary>
    /// Null when "players" is missing or no array, but an empty list for an empty array: the first
    /// is a failure, the second means that nobody was found.
    /// </summary>
    List<ServerPlayer>? ReadPlayers(JsonNode answer) =>
        (answer.Get("players") as JsonArray)?.Select(playersManager.Needed().CreateServerPlayer).ToList();

    static Task<AsyncResult<T>> Refuse<T>(string reason) => ServerCommand.Refuse<T>(reason);

    static string TextOf(double number) => ServerCommand.TextOf(number);

    static string? IfAny(string? text) => ServerCommand.IfAny(text);
}
