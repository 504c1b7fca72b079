using Vendral.Desktop.Tours;
using Vendral.Server;

namespace Vendral.Desktop.Tests.Clans;

public sealed class ClanRightsTests
{
    [Fact]
    public void Each_command_needs_its_role_and_its_signature_and_a_refused_one_changes_nothing()
    {
        using var folder = new TempFolder();
        var file = Path.Combine(folder, "server.db");
        using var house = new ClanHouse(file: file);
        var admin = house.Add("Admin");
        var clan = admin.Found("Understudies", isPublic: false);
        // a stranger with a rank elsewhere, and one without any clan
        var (outsider, stranger) = (house.Add("Outsider"), house.Add("Stranger"));
        outsider.Found("Rivals");
        outsider.ClanId = stranger.ClanId = clan;
        var (applicant, waiting) = (house.Add("Applicant", clan), house.Add("Waiting", clan));
        var (member, moderator, mate, peer) = (
            Enlist("Member", 1),
            Enlist("Moderator", 2),
            Enlist("Mate", 1),
            Enlist("Peer", 2)
        );
        mate.Say("Pin me.");
        mate.Ask("clan-user/request-resource", Card);
        mate.Report(0);
        mate.Report(50);
        foreach (var fighter in (OtherPlayer[])[member, moderator, admin])
            fighter.Ask("battle/start", ("can_decrease_energy", 1));
        var (message, request) = (mate.Chat(311).Single().Text("id"), mate.Chat(305).Single().Text("id"));
        (string, object) battle = ("battle_id", ClanHouse.Round * 10_000 + int.Parse(clan));
        // the codes for stranger, applicant, member, moderator and administrator
        int[] all = [0, 0, 0, 0, 0],
            inClan = [3, 0, 0, 0, 0],
            members = [3, 3, 0, 0, 0],
            chat = [9, 9, 0, 0, 0];
        int[] moderators = [3, 3, 3, 0, 0],
            onlyAdmin = [3, 3, 3, 3, 0],
            clanless = [0, 3, 3, 3, 3];
        Row[] rows =
        [
            new("clan/create", clanless, ("clan[title]", "Fresh Paint")),
            new("clan/update", moderators, ("clan[id]", clan), ("clan[title]", "Fresh Paint")) { NamesClan = true },
            new("clan/delete", onlyAdmin) { NamesClan = true },
            new("clan/view", all),
            new("clan/get-clans", all, ("ids[0]", clan)),
            new("clan/get-players-clans", all, ("ids[0]", mate.Id)),
            new("clan/incoming-players", moderators) { NamesClan = true },
            new("clan/search", all, ("search", "under")),
            new("clan/search-recommend", all),
            new("top/get-top", all, ("type", "weekly")),
            new("clan-user/view", all),
            new("clan-user/main-info", all),
            new("clan-user/join-clan", clanless, ("clan_id", 1)),
            new("clan-user/leave-clan", inClan) { NamesClan = true },
            new("clan-user/accept-pushes", inClan, ("accept", 2)),
            new("clan-user/update-score", members, ("spheres_count", 3)) { NamesClan = true },
            new("clan-user/kick-user", moderators, ("player_id", waiting.Id)) { NamesClan = true },
            new("clan-user/kick-user", moderators, ("player_id", mate.Id)) { NamesClan = true },
            new("clan-user/kick-user", onlyAdmin, ("player_id", peer.Id)),
            new("clan-user/kick-user", [3, 3, 3, 3, 3], ("player_id", admin.Id)),
            new("clan-user/kick-user", [3, 3, 3, 3, 3], ("player_id", 1)),
            new("clan-user/promote-user", moderators, ("player_id", waiting.Id)) { NamesClan = true },
            new("clan-user/promote-user", onlyAdmin, ("player_id", mate.Id)) { NamesClan = true },
            new("clan-user/promote-user", [3, 3, 3, 3, 3], ("player_id", peer.Id)),
            new("clan-user/demote-user", onlyAdmin, ("player_id", peer.Id)) { NamesClan = true },
            new("clan-user/demote-user", [3, 3, 3, 3, 3], ("player_id", mate.Id)),
            new("clan-user/demote-user", [3, 3, 3, 3, 3], ("player_id", admin.Id)),
            new("clan/get-timeline", chat) { NamesClan = true },
            new("clan/stick-timeline", [9, 9, 3, 0, 0], ("timeline_id", message)) { NamesClan = true },
            new("clan/unstick-timeline", [9, 9, 3, 0, 0]) { NamesClan = true },
            new("clan-user/send-message", chat, ("message", "Hello")),
            new("clan-user/send-sticker", chat, ("sticker_id", "bow")),
            new("clan-user/ping", members, ("receiver_id", mate.Id)) { NamesClan = true },
            new("chat/send", all, ("message", "Hello")),
            new("chat/send-clan", chat),
            new("chat/read-all", all),
            new("chat/read-region", all),
            new("clan-user/request-resource", members, Card),
            new("clan-user/give-resource", members, [.. Card, ("request_id", request)]),
            new("clan-user/check-resource", all),
            new("clan-user/grab-resources", all, ("donations[0]", 1)),
            new("clan/get-perks", members),
            new("clan/spend-perk", moderators, ("perk_id", 0)),
            new("clan/reset-perks", moderators),
            new("clan-user/perk-list", all, ("player_ids[0]", mate.Id)),
            new("clan-user/send-badge", members, ("badge_id", "player_patron"), ("level", 1)),
            new("clan-user/battle-info", all, battle),
            new("clan-user/battle-top-users", all, battle),
            new("clan-user/grab-battle-reward", members, battle),
            new("battle/start", members, ("can_decrease_energy", 1)),
            new("battle/finish", members, ("point_id", 0), ("result", 1)),
            new("battle/buy-energy", members),
            new("battle/grab-reward", members),
            new("battle/get-info", members),
            new("player/get-link", all),
            new("player/get-reward-list", all),
            new("player/take-reward-for-list", all, ("ids[0]", "1")),
        ];
        OtherPlayer[] callers = [stranger, applicant, member, moderator, admin];
        // so that each command has something of the troupe's to write before it is refused
        house.Pass(minutes: 10);
        var before = File.ReadAllBytes(file);

        Assert.Equal(ServedCommands(), rows.Select(row => row.Command).Distinct().Order());
        foreach (var row in rows)
        {
            foreach (var (caller, code) in callers.Zip(row.Codes))
                Expect(code, caller, row);
            if (row.NamesClan)
                Expect(row.Codes[0], outsider, row);
            if (!OtherPlayer.IsSigned(row.Command))
                continue;
            admin.HasWrongSecret = true;
            Expect(2, admin, row);
            admin.HasWrongSecret = false;
            if (!OtherPlayer.IsSignedByPlayer(row.Command))
                continue;
            (admin.Key, member.Key) = (member.Key, admin.Key);
            Expect(2, admin, row);
            (admin.Key, member.Key) = (member.Key, admin.Key);
        }
        Assert.Equal(before, File.ReadAllBytes(file));

        void Expect(int code, OtherPlayer caller, Row row)
        {
            var answer = code == 0 ? house.OnACopy(Send) : Send();
            Assert.Equal(
                (row.Command, Array.IndexOf(callers, caller), code),
                (row.Command, Array.IndexOf(callers, caller), answer)
            );

            int Send() => caller.Try(row.Command, row.Fields);
        }

        OtherPlayer Enlist(string nick, int role)
        {
            var player = house.Add(nick, clan);
            for (var i = 0; i < role; i++)
                admin.Ask("clan-user/promote-user", ("player_id", player.Id));
            return player;
        }
    }

    static (string, object)[] Card => [("resource_type", 0), ("resource_id", 1), ("value", 6)];

    static IEnumerable<string> ServedCommands() =>
        Subject
            .All(new(null), new(ClanHouse.Secret, null, () => []) { Failed = _ => { } })
            .SelectMany(subject => subject.Commands.Keys)
            .Select(command => command.Split('/', 2))
            .Where(parts => parts[0] is "clan" or "referral")
            .Select(parts => parts[1])
            .Order();

    sealed record Row(string Command, int[] Codes, params (string, object)[] Fields)
    {
        /// <summary>Then the administrator of another clan is a stranger to it.</summary>
        public bool NamesClan { get; init; }
    }
}
