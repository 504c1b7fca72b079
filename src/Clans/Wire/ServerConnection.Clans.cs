/*
 * Creates, changes, finds and fills clans, and moves players in and out of them. Commands that
 * answer with data go through Send with a reader that gives null for a wrong response; plain
 * yes-or-no changes go through Tell. The two With overloads write the shared fields into the
 * object they are given, and Fill writes an answer into a Clan that the caller already holds.
 * Empty lists and missing ids are settled here or in Send, without a request.
 */
using System.Text.Json.Nodes;
using static Vendral.GameCore.Core.ServerCommand;

namespace Vendral.Clans.Wire;

// Clans, and who is in them.
public sealed partial class ServerConnection
{
    /// <summary>
    /// The reason that Send reports when a signed id is empty, for the commands that name it in
    /// IfMissing; the others report NoRequiredData.
    /// </summary>
    const string IncorrectInput = "Incorrect input data";

    /// <param name="gameData">Further fields, which the game knows.</param>
    public Task<AsyncResult<Clan>> CreateClan(ClanEdit edit, JsonObject gameData)
    {
        // This writes into the caller's object, and With and Send add their fields to the same
        // one, so it should not be shared with another request.
        gameData["clan[player_id]"] = edit.AdminId;
        // Send leaves out null fields, so a missing description is turned into empty text to be
        // sent all the same. UpdateClan does not do this: there a null description is not sent.
        var fields = With(gameData, edit with { Description = edit.Description ?? "" });
        return Send(
            "clan/create",
            fields,
            ByPlayer(edit.AdminId),
            answer => answer.Has("id") ? new Clan(answer) : null,
            changes: true
        );
    }

    /// <summary>Writes the answer into the clan.</summary>
    public Task<AsyncResult<Clan>> UpdateClan(ClanEdit edit, Clan clan) =>
        Send(
            "clan/update",
            With(new() { ["admin_id"] = edit.AdminId, ["clan[id]"] = clan.Id }, edit),
            ByPlayer(clan.Id, edit.AdminId) with
            {
                IfMissing = IncorrectInput,
            },
            answer => answer.Bool("successful") ? Fill(clan, answer.Get("updated_clan")) : null,
            changes: true
        );

    /// <summary>
    /// The signature has the player before the clan, the reverse of UpdateClan; the order counts,
    /// because the ids are joined into one text to be signed.
    /// </summary>
    public Task<AsyncResult> DeleteClan(string clanId, string playerId) =>
        Tell(
            "clan/delete",
            new() { ["clan_id"] = clanId, ["admin_id"] = playerId },
            ByPlayer(playerId, clanId) with
            {
                IfMissing = IncorrectInput,
            }
        );

    /// <summary>Writes the answer into the clan.</summary>
    public Task<AsyncResult<Clan>> GetClan(Clan clan) =>
        Send(
            "clan/view",
            new() { ["id"] = clan.Id },
            BySecret(clan.Id),
            answer => Fill(clan, answer.Get("clan"), answer.Get("badges"))
        );

    /// <summary>
    /// No ids give an empty list at once. The command is unsigned, so Send has no ids to check.
    /// </summary>
    public async Task<AsyncResult<List<Clan>>> GetClans(IReadOnlyCollection<string> clanIds) =>
        clanIds.Count == 0
            ? new([])
            : await Send("clan/get-clans", new() { ["ids"] = JsonLists.ToArray(clanIds) }, Unsigned, ReadClans);

    /// <summary>Those who ask to join. Whom the clan knows already keeps his record.</summary>
    public Task<AsyncResult<List<ClanUser>>> GetIncomingPlayers(string moderatorId, Clan clan) =>
        Send(
            "clan/incoming-players",
            new() { ["admin_id"] = moderatorId, ["clan_id"] = clan.Id },
            BySecret(clan.Id, moderatorId),
            answer => answer.Get("incoming").ListOf(clan.ReadUser)
        );

    /// <summary>
    /// For no players this gives a union made from null, whose list of clans is empty, so a lookup
    /// in it finds null as for a player without a clan.
    /// </summary>
    public async Task<AsyncResult<PlayersClanDataUnion>> GetClanShortDataByPlayerIds(
        IReadOnlyCollection<string> playerIds
    ) =>
        playerIds.Count == 0
            ? new(new PlayersClanDataUnion(null))
            : await Send(
                "clan/get-players-clans",
                new() { ["ids"] = JsonLists.ToArray(playerIds) },
                Unsigned,
                answer => new PlayersClanDataUnion(answer)
            );

    /// <summary>
    /// A player who asks about himself signs with his own key; for anybody else the server's secret
    /// is enough. The asking player's id is not signed in that second case, so it is checked here
    /// first.
    /// </summary>
    public Task<AsyncResult<ClanUserAnswer>> GetClanUser(string playerId, string currentPlayerId) =>
        currentPlayerId.Length == 0
            ? Refuse<ClanUserAnswer>(NoRequiredData)
            : Send(
                "clan-user/view",
                new() { ["player_id"] = playerId, ["cur_player_id"] = currentPlayerId },
                playerId == currentPlayerId ? ByPlayer(playerId) : BySecret(playerId),
                ClanUserAnswer.Read
            );

    /// <summary>
    /// The player, clan and score are added to the caller's gameData, over fields of the same
    /// names.
    /// </summary>
    public Task<AsyncResult> JoinToClan(string playerId, string clanId, double score, JsonObject gameData) =>
        Tell("clan-user/join-clan", With(gameData, playerId, clanId, score), ByPlayer(playerId, clanId));

    public Task<AsyncResult> LeaveClan(string playerId, string clanId) =>
        Tell(
            "clan-user/leave-clan",
            new() { ["player_id"] = playerId, ["clan_id"] = clanId },
            ByPlayer(playerId, clanId)
        );

    /// <summary>Also declines who asks to join.</summary>
    public Task<AsyncResult> KickFromClan(string playerId, string moderatorId, string clanId) =>
        Moderate("clan-user/kick-user", playerId, moderatorId, clanId);

    /// <summary>Also accepts who asks to join.</summary>
    public Task<AsyncResult> PromoteUser(string playerId, string moderatorId, string clanId) =>
        Moderate("clan-user/promote-user", playerId, moderatorId, clanId);

    public Task<AsyncResult> DemoteUser(string playerId, string moderatorId, string clanId) =>
        Moderate("clan-user/demote-user", playerId, moderatorId, clanId);

    /// <summary>
    /// The setting goes out as the number of the enum's value, so renumbering PushType would change
    /// what the server is told.
    /// </summary>
    public Task<AsyncResult> SwitchPushes(string playerId, PushType pushStatus) =>
        Tell(
            "clan-user/accept-pushes",
            new() { ["player_id"] = playerId, ["accept"] = (int)pushStatus },
            ByPlayer(playerId) with
            {
                IfMissing = IncorrectInput,
            },
            "sent_successful"
        );

    /// <summary>
    /// PlayerMainInfo fills in defaults for what it does not find, so an answer that is not an
    /// object would pass for a player without news. The reader gives null for it instead, which
    /// makes it a failure.
    /// </summary>
    public Task<AsyncResult<PlayerMainInfo>> GetUserMainInfo(
        string playerId,
        bool needTopReward,
        long globalChatLastMessageId
    ) =>
        Send(
            "clan-user/main-info",
            new()
            {
                ["player_id"] = playerId,
                ["with_top_reward"] = needTopReward ? "1" : "0",
                ["last_chat_id"] = globalChatLastMessageId,
            },
            BySecret(playerId),
            answer => answer is JsonObject ? new PlayerMainInfo(answer) : null
        );

    /// <summary>
    /// Three ids are signed: player, clan and score. The score is turned into text by TextOf both
    /// here and in With, so that the signed text is the same as the sent one; change both together.
    /// </summary>
    public Task<AsyncResult<UpdateScoreAnswer>> UpdateScore(
        string playerId,
        string clanId,
        double score,
        long spheres,
        long weeklySpheres,
        JsonObject gameData
    )
    {
        var fields = With(gameData, playerId, clanId, score);
        fields["spheres_count"] = spheres;
        fields["spheres_weekly_count"] = weeklySpheres;
        return Send(
            "clan-user/update-score",
            fields,
            ByPlayer(playerId, clanId, TextOf(score)),
            UpdateScoreAnswer.Read
        );
    }

    /// <summary>
    /// Shared by kicking, promoting and demoting, which differ only in the path. The signature has
    /// the clan and the moderator but not the player concerned, so his id is checked here.
    /// </summary>
    Task<AsyncResult> Moderate(string path, string playerId, string moderatorId, string clanId) =>
        playerId.Length == 0
            ? Refuse()
            : Tell(
                path,
                new()
                {
                    ["player_id"] = playerId,
                    ["admin_id"] = moderatorId,
                    ["clan_id"] = clanId,
                },
                ByPlayer(clanId, moderatorId)
            );

    /// <summary>All that the server is told of a clan, to tell whether it looks like this already.</summary>
    internal static string LookOf(ClanEdit edit) => With([], edit).ToJsonString();

    /// <summary>
    /// Returns the same object that it fills. LookOf compares clans by the text of these fields, so
    /// a field added here counts there too, and the order of the lines shapes that text.
    /// </summary>
    static JsonObject With(JsonObject fields, ClanEdit edit)
    {
        fields["clan[title]"] = edit.Title;
        fields["clan[description]"] = edit.Description;
        fields["clan[is_public]"] = edit.IsPublic ? 1 : 0;
        fields["clan[icon]"] = edit.Icon.ToJson();
        fields["clan[country]"] = edit.Country;
        fields["clan[join_requirement]"] = TextOf(edit.JoinRequirement);
        return fields;
    }

    /// <summary>
    /// Shared by joining and updating the score; like the other overload, it fills and returns the
    /// object it is given.
    /// </summary>
    static JsonObject With(JsonObject fields, string playerId, string clanId, double score)
    {
        fields["player_id"] = playerId;
        fields["clan_id"] = clanId;
        fields["score"] = TextOf(score);
        return fields;
    }

    /// <summary>
    /// Keeps the caller's instance, so whoever holds this clan sees the new values.
    /// </summary>
    static Clan? Fill(Clan clan, JsonNode? data, JsonNode? badges = null)
    {
        // The check comes before FromJson, so a wrong response leaves the clan as it was and
        // becomes a failure through the null.
        if (data is not JsonObject)
            return null;
        clan.FromJson(data, badges);
        return clan;
    }

    /// <summary>
    /// Null when "clans" is neither an array nor an object; an empty list is a valid answer.
    /// SearchClan reads with it, too.
    /// </summary>
    static List<Clan>? ReadClans(JsonNode answer) => answer.Get("clans").ListOf(data => new Clan(data));
}
