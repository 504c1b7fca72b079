/*
 * Measures the processor time that a local server spends on clan, chat, battle and referral
 * commands, and reports a low quartile for each. Run lets an admin found a clan, fills the
 * database file around it, and then plays rounds that begin four days apart on a clock that the
 * code moves itself. AskAll goes through the commands in an order in which each prepares the next,
 * with a guest who joins the admin's clan and is kicked from it again. Ask, Cost and Measure
 * gather the times in one dictionary by label, which Run turns into the report at the end.
 */
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using Vendral.Desktop;
using Vendral.Desktop.Tours;
using Vendral.Server;
using Vendral.Server.Clans;

namespace Vendral.Benchmarks;

/// <summary>
/// The processor time of each command of the clan and referral servers, on a file with 1,000 clans of 10 players and
/// 100,000 messages: half of them in the asker's clan and half in the global chat.
/// </summary>
sealed class ClanCommands : IMeasurement
{
    const int Clans = 1000;
    const int Messages = 100_000;
    /// <summary>
    /// A multiple of the four opening commands, so each of them comes first in nine rounds. A
    /// command timed once a round is judged by ElementAt(9), the tenth smallest of 36 times.
    /// </summary>
    const int Rounds = 36;
    const double Aim = 10;

    readonly string secret = RandomNumberGenerator.GetHexString(16);
    readonly VisitClock clock = new() { Seconds = 36 * 3600 };
    /// <summary>
    /// The key is the command plus a remark; calls with the same label share one list, whatever
    /// their fields.
    /// </summary>
    readonly Dictionary<string, List<double>> costs = [];

    long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory();
        var file = Path.Combine(folder.FullName, "server.db");
        ClanRules rules;
        // The rules are read while the stage stands and kept in a variable, so ReadClans can still
        // give them after it is disposed.
        using (new Stage(Stage.SetupOf(1, null, null, null, Profiles.Everything)))
            rules = Servers.ClanRulesReader()();
        var setup = new ServerSetup(
            _ => secret,
            file,
            () => [.. Enumerable.Range(1, 10).Select(n => new League(n * n * 60, 30, 20))]
        )
        {
            ReadClans = () => rules,
            Clock = clock,
            Failed = fault => report.Fail($"{fault}"),
        };
        using (var server = new HttpMessageInvoker(new LocalServer(setup, new SocketsHttpHandler())))
        {
            var (admin, guest) = (
                new OtherPlayer(server, _ => secret, "Admin"),
                new OtherPlayer(server, _ => secret, "Guest")
            );
            // The clan must exist before AddCrowd, which writes half of the messages under its id.
            admin.Found("Understudies");
            AddCrowd(file, admin.ClanId);
            for (var round = 0; round < Rounds; round++)
            {
                // four days each, so every one begins as a clan battle does
                var begun = clock.Seconds;
                // the game begins with the first of these; whichever comes first pays for the troupe's days
                string[] opening = ["clan-user/view", "clan/view", "clan-user/main-info", "chat/read-all"];
                // Rounds 0, 4, 8 and so on begin with clan-user/view, rounds 1, 5, 9 with
                // clan/view, and so forth.
                var first = opening[round % opening.Length];
                Cost(admin, first, ", first after days away", []);
                // Asked directly, so not timed: here they only complete the start of the game, and
                // AskAll times them later under their plain names.
                foreach (var command in opening.Where(command => command != first))
                    admin.Ask(command);
                // The rows hold day numbers, so they are replaced in each round to end at the
                // clock's present day. A gain is clan id * days back % 90: clan 103 has 309 % 90 =
                // 39 for three days ago, and 0 for today.
                AddGains(file);
                AskAll(admin, guest, round);
                // Set from begun, not added to the present value, since every Ask has moved the
                // clock by five minutes; the rounds thus begin exactly four days apart.
                clock.Seconds = begun + 4 * 24 * 3600;
            }
        }
        for (var round = 0; round < Rounds; round++)
        {
            // The server is built outside the measure; only the making of its first player is
            // timed. The other settings are those of the server above.
            using var fresh = new HttpMessageInvoker(
                new LocalServer(setup with { File = null }, new SocketsHttpHandler())
            );
            Measure(
                "a new store in memory, with its first player",
                () => _ = new OtherPlayer(fresh, _ => secret, "First")
            );
        }
        // the time is the whole program's, and the compiler works beside more than half of these
        foreach (var (command, times) in costs)
            report.AtMost(command, times.Order().ElementAt(times.Count / 4), Aim, "ms");
        folder.Delete(recursive: true);
    }

    void AskAll(OtherPlayer admin, OtherPlayer guest, int round)
    {
        (string, object)[] card = [("resource_type", 0), ("resource_id", 1), ("value", 6)];
        (string, object)[] twenty = [.. Enumerable.Range(0, 20).Select(i => ($"ids[{i}]", (object)(200 + i * 31)))];
        (string, object) battle = ("battle_id", Now / (4 * 24 * 3600) * 10_000 + int.Parse(admin.ClanId));
        (string, object) target = ("player_id", guest.Id);
        guest.Found("One Night Only");
        Ask(guest, "clan/delete");
        Ask(guest, "clan/create", ("clan[title]", "Two Nights Only"));
        // clan/create was asked directly, so the guest's ClanId is read back from the server
        // before the next command.
        guest.ClanId = guest.Ask("clan-user/view")["clan_user"].Text("clan_id");
        Ask(guest, "clan-user/leave-clan");
        // The join names no clan in its fields, so ClanId is set first.
        guest.ClanId = admin.ClanId;
        Ask(guest, "clan-user/join-clan");
        Ask(guest, "clan-user/request-resource", card);
        // A request's id is its property name in the object, not a value inside; the last is taken
        // as the one just made.
        var request = guest.Ask("clan-user/check-resource")["requests"].Needed().AsObject().Last().Key;
        Ask(admin, "clan-user/give-resource", [.. card, ("request_id", request)]);
        Ask(guest, "clan-user/check-resource");
        Ask(
            guest,
            "clan-user/grab-resources",
            [.. Enumerable.Range(0, 90).Select(i => ($"donations[{i}]", (object)i))]
        );
        Ask(admin, "clan-user/ping", ("receiver_id", guest.Id));
        Ask(admin, "clan-user/promote-user", target);
        Ask(admin, "clan-user/demote-user", target);
        // Must stay after the commands that need the guest in the clan, and leaves the guest
        // without one for the founding in the next round.
        Ask(admin, "clan-user/kick-user", target);
        Ask(admin, "clan/update", ("clan[id]", admin.ClanId), ("clan[title]", "Understudies"), ("clan[is_public]", 1));
        Ask(admin, "clan-user/update-score", ("score", 100 + round), ("spheres_count", 100 * round));
        Ask(admin, "clan-user/accept-pushes", ("accept", 1));
        Ask(admin, "clan/get-clans", twenty);
        Ask(admin, "clan/get-players-clans", twenty);
        // Puts a prefix on the names: ("ids[3]", 293) becomes ("player_ids[3]", 293).
        Ask(admin, "clan-user/perk-list", [.. twenty.Select(id => ($"player_{id.Item1}", id.Item2))]);
        Ask(admin, "top/get-top", ("type", "weekly"), ("country", ""), ("page", 50));
        Ask(admin, "clan/search", ("search", "clan"), ("country", ""), ("page", 40));
        Ask(admin, "clan-user/send-message", ("message", new string('m', 200)));
        Ask(admin, "clan-user/send-sticker", ("sticker_id", "bow"));
        Ask(admin, "clan-user/send-badge", ("badge_id", "player_patron"), ("level", round + 1));
        // The inner request is not timed; it only finds a message to stick, and gives an empty id
        // if that page has none. The clan/unstick-timeline further down takes it off again.
        Ask(
            admin,
            "clan/stick-timeline",
            ("timeline_id", admin.Ask("clan/get-timeline", ("page", 1000))["timeline"]?[0].Text("id") ?? "")
        );
        // Cost instead of Ask, for a label apart from the plain clan/get-timeline below; the clock
        // does not move for it.
        Cost(
            admin,
            "clan/get-timeline",
            ", the last page, filtered",
            [("page", 2500), ("filter[0][type]", 305), ("filter[0][state]", 1)]
        );
        Ask(admin, "chat/send", ("message", "Good evening"));
        Cost(admin, "chat/read-all", ", the last page", [("page", 2500)]);
        Cost(admin, "chat/read-region", ", the last page", [("page", 2500)]);
        Ask(admin, "clan/reset-perks");
        // Left out in round 0, so it has 35 times and is judged by ElementAt(8).
        if (round > 0)
            Ask(admin, "clan/spend-perk", ("perk_id", 1));
        Ask(admin, "battle/start", ("can_decrease_energy", 1));
        Ask(admin, "battle/finish", ("point_id", 8), ("result", 1), ("score", 100));
        // The battle_id joins the number of the four-day period and the clan's id: period 5000 and
        // clan 7 give 50,000,007. It was worked out at the top of the method, before the clock
        // moved on.
        foreach (
            var command in (string[])
                ["clan-user/battle-info", "clan-user/battle-top-users", "clan-user/grab-battle-reward"]
        )
            Ask(admin, command, battle);
        Ask(admin, "player/take-reward-for-list", ("ids[0]", $"{admin.Id}-1"));
        const string WithoutFields = """
            battle/buy-energy battle/grab-reward battle/get-info clan/view clan/incoming-players clan/search-recommend
            clan/get-timeline clan/unstick-timeline clan/get-perks clan-user/view clan-user/main-info chat/send-clan
            chat/read-all chat/read-region player/get-link player/get-reward-list
            """;
        // The text is cut at every single space and line feed, so a double space would send an
        // empty command, and a carriage return would stick to the last command of its line.
        foreach (var command in WithoutFields.Split(' ', '\n'))
            Ask(admin, command);
    }

    /// <summary>The troupe has a little to catch up on before each.</summary>
    void Ask(OtherPlayer player, string command, params (string, object)[] fields)
    {
        clock.Seconds += 5 * 60;
        Cost(player, command, "", fields);
    }

    void Cost(OtherPlayer player, string command, string remark, (string, object)[] fields) =>
        Measure(command + remark, () => player.Ask(command, fields));

    void Measure(string what, Action work)
    {
        // Counts all threads of the process, so the server's work is included wherever it runs.
        var before = Environment.CpuUsage.TotalTime;
        work();
        var cost = Environment.CpuUsage.TotalTime - before;
        costs.TryAdd(what, []);
        costs[what].Add(cost.TotalMilliseconds);
    }

    /// <summary>Each clan has gained on each of the last seven days.</summary>
    void AddGains(string file) =>
        Write(
            file,
            $"""
            delete from clan_gains;
            insert into clan_gains select clans.id, {Now
                / (24 * 3600)} - value, clans.id * value % 90 from clans, json_each('[0,1,2,3,4,5,6]')
            """
        );

    /// <summary>
    /// Clans get the ids 101 to 1100 and players 201 to 10200. Players n and n + 1000 fall into the
    /// same clan, which gives each ten members, and only the first thousand get role 3, one per
    /// clan. Odd messages go to the given clan and even ones to clan 0. The doubled braces mark the
    /// inserted values, so the single ones of the icon's JSON stay text.
    /// </summary>
    static void AddCrowd(string file, string clan) =>
        Write(
            file,
            $$"""
            create temp table counted as
            with recursive up(n) as (select 1 union all select n + 1 from up where n < {{Messages}}) select n from up;
            insert into clans (id, title, searched, tag, description, is_public, icon, country, requirement, created)
            select 100 + n, 'Clan ' || n, 'CLAN ' || n, 'TAG', '', 1, '{"t":0,"id":1}', char(97 + n % 26, 97), 0, 0
            from counted where n <= {{Clans}};
            insert into players (id, key, nick, time) select 200 + n, hex(randomblob(16)), 'Player ' || n, 0
            from counted where n <= {{Clans}} * 10;
            insert into members (player, clan, role, score, joined, is_figure)
            select 200 + n, 101 + n % {{Clans}}, iif(n <= {{Clans}}, 3, 1), n * 7 % 6200, 0, 0 from counted where n <= {{Clans}} * 10;
            insert into feed (clan, type, player, time, country, text, line, about)
            select iif(n % 2, {{clan}}, 0), iif(n % 2, 311, 301), 201 + n % 999, 0, iif(n % 2, '', 'gb'), hex(randomblob(40)), 0,
                iif(n % 2, 0, 101 + n % {{Clans}})
            from counted
            """
        );

    static void Write(string file, string sql)
    {
        // Without pooling the connection really closes at the end, which drops the temporary table
        // of AddCrowd and lets go of the file before the folder is deleted.
        using var store = new SqliteConnection($"Data Source={file};Pooling=false");
        store.Open();
        using var command = new SqliteCommand(sql, store);
        command.ExecuteNonQuery();
    }
}
