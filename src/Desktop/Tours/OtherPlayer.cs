using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Clans.Stickers;
using Vendral.Game.Clans;
using Vendral.GameCore.Core;

namespace Vendral.Desktop.Tours;

/// <summary>A player without a game, who sends signed requests to the local server and has its answers at once.</summary>
sealed class OtherPlayer
{
    /// <summary>The fields that a command signs, where that is not just the player's id. Null for no signature.</summary>
    static readonly Dictionary<string, string?> signedFields = new()
    {
        ["clan/update"] = "clan[id] admin_id",
        ["clan/delete"] = "admin_id clan_id",
        ["clan/view"] = "id",
        ["clan/incoming-players"] = "clan_id admin_id",
        ["clan/get-timeline"] = "player_id clan_id",
        ["clan/spend-perk"] = "player_id perk_id",
        ["clan-user/join-clan"] = "player_id clan_id",
        ["clan-user/leave-clan"] = "player_id clan_id",
        ["clan-user/kick-user"] = "clan_id admin_id",
        ["clan-user/promote-user"] = "clan_id admin_id",
        ["clan-user/demote-user"] = "clan_id admin_id",
        ["clan-user/update-score"] = "player_id clan_id score",
        ["clan-user/give-resource"] = "player_id request_id",
        ["clan-user/ping"] = "player_id receiver_id",
        ["clan-user/battle-info"] = "battle_id",
        ["clan-user/battle-top-users"] = "battle_id",
        ["clan-user/grab-battle-reward"] = "player_id battle_id",
        ["chat/send"] = "player_id country",
        ["chat/read-region"] = "player_id country",
        ["player/take-reward-for-list"] = "ids[0] player_id",
        ["player/get-link"] = null,
        ["clan/get-clans"] = null,
        ["clan/get-players-clans"] = null,
        ["clan/search"] = null,
        ["clan/search-recommend"] = null,
        ["clan-user/perk-list"] = null,
        ["top/get-top"] = null,
    };

    /// <summary>Signed without his key.</summary>
    static readonly string[] plain =
    [
        "clan/view",
        "clan/incoming-players",
        "clan/get-timeline",
        "clan-user/main-info",
        "clan-user/ping",
        "clan-user/battle-info",
        "clan-user/battle-top-users",
    ];

    readonly HttpMessageInvoker server;
    readonly Func<string, string> secretOf;

    /// <summary>He is made and registered.</summary>
    /// <param name="secretOf">A server, by its name.</param>
    public OtherPlayer(HttpMessageInvoker server, Func<string, string> secretOf, string nick, int score = 100)
    {
        (this.server, this.secretOf, Score) = (server, secretOf, score);
        var created = Response(Post("game", "player/create", [], randKey => randKey + secretOf("game")));
        (Id, Key) = (created.Text("player_id"), created.Text("privk"));
        Dictionary<string, string> profile = new()
        {
            ["Player[player_id]"] = Id,
            ["Player[nick]"] = nick,
            ["Player[country]"] = "gb",
            ["Player[icon]"] = """{"t":0,"id":3}""",
            ["Player[score]"] = $"{score}",
        };
        Response(Post("game", "player/update", profile, randKey => randKey + Id + score + Key + secretOf("game")));
    }

    public string Id { get; }
    public string Key { get; set; }
    public int Score { get; }

    /// <summary>The last that he founded or joined.</summary>
    public string ClanId { get; set; } = "0";

    /// <summary>In place of one that is drawn for each command.</summary>
    public string? RandomKey { get; set; }

    /// <summary>Spoils the signature of what he sends to the clan and referral servers.</summary>
    public bool HasWrongSecret { get; set; }

    public static bool IsSigned(string command) => signedFields.GetValueOrDefault(command, "") != null;

    public static bool IsSignedByPlayer(string command) =>
        IsSigned(command) && !plain.Contains(command) && !IsReferral(command);

    /// <summary>Answers the clan's id.</summary>
    public string Found(string title, bool isPublic = true) =>
        ClanId = Ask("clan/create", ("clan[title]", title), ("clan[is_public]", isPublic ? 1 : 0)).Text("id");

    /// <summary>Or asks to, where the clan is not public.</summary>
    public void Join(string clanId)
    {
        ClanId = clanId;
        Ask("clan-user/join-clan");
    }

    public void Say(string text) => Ask("clan-user/send-message", ("message", text));

    /// <summary>The response to a command of the clan or referral server. A refusal throws.</summary>
    /// <param name="fields">Besides his id, clan, score and country and the first page, or in their place.</param>
    public JsonNode Ask(string command, params (string Name, object Value)[] fields) => Response(Send(command, fields));

    /// <summary>The code of the refusal; 0 for none.</summary>
    public int Try(string command, params (string Name, object Value)[] fields) =>
        Send(command, fields).Int("error_code");

    JsonNode Send(string command, (string Name, object Value)[] fields)
    {
        var form = new Dictionary<string, string>
        {
            ["player_id"] = Id,
            ["cur_player_id"] = Id,
            ["admin_id"] = Id,
            ["clan_id"] = ClanId,
            ["id"] = ClanId,
            ["score"] = $"{Score}",
            ["country"] = "gb",
            ["page"] = "1",
            ["clan[player_id]"] = Id,
            ["clan[icon]"] = """{"t":0,"id":4}""",
            ["clan[country]"] = "gb",
            ["clan[join_requirement]"] = "0",
            ["player[score]"] = $"{Score}",
        };
        foreach (var (name, value) in fields)
            form[name] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        var names = signedFields.GetValueOrDefault(command, "player_id")?.Split(' ') ?? [];
        var signed = string.Concat(names.Select(name => form.GetValueOrDefault(name)));
        var host = IsReferral(command) ? "referral" : "clan";
        var secret = HasWrongSecret ? "wrong" : secretOf(host);
        var isAboutAnother = command == "clan-user/view" && form["player_id"] != Id;
        var key = IsSignedByPlayer(command) && !isAboutAnother ? Key : "";
        return Post(
            host,
            command,
            form,
            randKey => IsReferral(command) ? randKey + signed + secret : signed + randKey + key + secret
        );
    }

    JsonNode Post(string host, string command, Dictionary<string, string> form, Func<string, string> signed)
    {
        var randKey = form["rand_key"] = RandomKey ?? $"{Guid.NewGuid():N}";
        form["key"] = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(signed(randKey))));
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://{host}.local/{command}");
        request.Content = new FormUrlEncodedContent(form);
        using var answer = server.SendAsync(request, default).Result.EnsureSuccessStatusCode();
        return JsonNode.Parse(answer.Content.ReadAsStream()).Needed();
    }

    static bool IsReferral(string command) => command.StartsWith("player/", StringComparison.Ordinal);

    static JsonNode Response(JsonNode answer) =>
        answer["response"] ?? throw new InvalidOperationException($"The server refuses: {answer.ToJsonString()}");
}

static class ClanVisits
{
    /// <summary>Into the store of the visit's server.</summary>
    public static OtherPlayer AddPlayer(this Visit visit, string nick, int score = 100) =>
        new(visit.Server.Direct, name => ServerSettings.Of(name).Secret, nick, score);

    /// <summary>
    /// Without a click, for a player in the hub, and without the sticker that a new member is shown. The first clan is a
    /// public one of the troupe.
    /// </summary>
    public static void JoinClan(this Visit visit, string clanId = "1")
    {
        var core = ClanCore.Current;
        core.State.StickersStorage?.SetStickerBought(ClanStickers.Welcome);
        visit.Stage.Until(() => core.Game.PlayerId != "", what: "The player's id");
        if (!core.State.Initialized)
            Await(core.Validate());
        Await(core.JoinClan(core.ClanCache.GetClan(clanId)));

        void Await(Task<AsyncResult> step)
        {
            visit.Stage.Until(() => step.IsCompleted, what: "The joining of a clan");
            if (!step.Result.Success)
                throw new InvalidOperationException(
                    $"He cannot join: {step.Result.ErrorCode} {step.Result.ErrorMessage}"
                );
        }
    }
}
