using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests.Clans;

/// <summary>The rules of the clan and referral servers, tried without a game.</summary>
public sealed class ClanRulesTests : IDisposable
{
    readonly ClanHouse house = new();

    public void Dispose() => house.Dispose();

    [Fact]
    public void The_troupe_has_twelve_clans_of_which_a_new_player_can_join_eight_at_once()
    {
        var ann = house.Add("Ann");
        var all = Search("");

        Assert.Equal((12, 130), (all.Count, all.Sum(clan => clan.Int("amount_users"))));
        Assert.Equal(Enumerable.Range(1, 12), all.Select(clan => clan.Int("place")));
        Assert.Equal(8, Search("", ("public", 1), ("score", 100)).Count);
        Assert.Equal("Bog Choir", Search("g cHO").Single().Text("title"));
        Assert.Equal(all[4].Text("id"), Search($"#{all[4].Text("tag").ToLowerInvariant()}").Single().Text("id"));
        Assert.Empty(Search("%"));
        Assert.Equal(10, ann.Try("clan-user/join-clan", ("clan_id", 2)));
        Assert.Equal(10, ann.Try("clan-user/join-clan", ("clan_id", 99)));

        ann.Join("8");
        Assert.Equal(9, ann.Try("clan/get-timeline"));
        house.Pass(minutes: 2);
        Assert.Equal([311, 313], ann.Chat().Take(2).Select(item => item.Int("type")));
        Assert.Empty(ann.Chat(303));

        List<JsonNode> Search(string text, params (string, object)[] more) =>
            ann.Ask("clan/search", [("search", text), ("country", ""), ("score", 9000), .. more]).All("clans");
    }

    [Fact]
    public void A_clan_counts_its_members_and_each_learns_how_he_went()
    {
        var admin = house.Add("Admin", score: 500);
        var clan = admin.Found("Understudies");
        var others = Enumerable.Range(0, 24).Select(i => house.Add($"Extra {i}", clan)).ToList();
        var late = house.Add("Late");

        Assert.Equal(10, late.Try("clan-user/join-clan", ("clan_id", clan)));
        Assert.Equal([3, 2, 1], admin.Chat(323).Select(item => item["info"].Int("level")));
        others[0].Ask("clan-user/leave-clan");
        admin.Ask("clan-user/kick-user", ("player_id", others[1].Id));
        admin.Ask("clan-user/update-score", ("score", 9500), ("spheres_count", 0));
        Assert.Equal((23, 9500 + 22 * 100), (admin.Clan().Int("amount_users"), admin.Clan().Int("score")));
        Assert.True(admin.Clan().Int("place") < admin.Clan().Int("old_place"));
        Assert.Equal((clan, 9000), Best("daily"));
        house.Pass(hours: 7 * 24);
        Assert.NotEqual(9000, Best("weekly").Score);
        admin.Ask("clan-user/leave-clan");

        Assert.Equal(
            [2, 1, 4, 3],
            ((OtherPlayer[])[.. others[..3], late]).Select(p => p.Ask("clan-user/view").Int("state"))
        );
        Assert.Equal(admin.Id, others[1].Ask("clan-user/view").Text("kicked_by"));
        Assert.Equal(
            (1, 0, 0),
            (admin.Clan().Int("is_deleted"), admin.Clan().Int("amount_users"), admin.Clan().Int("place"))
        );

        (string Id, int Score) Best(string period) =>
            admin
                .Ask("top/get-top", ("type", period), ("country", ""))
                .All("top")
                .Select(c => (c.Text("clan_id"), c.Int("score")))
                .First();
    }

    [Fact]
    public void Figures_come_to_a_players_clan_ten_at_most_and_never_after_a_no()
    {
        var admin = house.Add("Admin");
        admin.Found("Understudies", isPublic: false);

        house.Pass(minutes: 1);
        Assert.Empty(Waiting());
        house.Pass(minutes: 1);
        var declined = Waiting().Single();
        admin.Ask("clan-user/kick-user", ("player_id", declined));
        for (var day = 0; day < 2; day++)
        {
            house.Pass(hours: 24);
            Assert.Equal(10 - day, Waiting().Count);
            Assert.Equal(10 - day, admin.Chat(303).Count);
            Assert.DoesNotContain(declined, Waiting());
            Waiting().ForEach(id => admin.Ask("clan-user/promote-user", ("player_id", id)));
        }
        Assert.Equal(20, admin.Clan().Int("amount_users"));

        List<string> Waiting() =>
            [.. admin.Ask("clan/incoming-players")["incoming"].Needed().AsObject().Select(m => m.Key)];
    }

    [Theory]
    [InlineData("'); drop table feed; --", null)]
    [InlineData("\"$1\" {0} %_\\&key=1+1", null)]
    [InlineData("<b>\u202eשלום\u202c</b>", null)]
    [InlineData("a\0b\u001b[31mc\u007f", "ab[31mc")]
    [InlineData("half SURROGATE", "half \ufffd")]
    public void Text_from_others_comes_back_as_text(string sent, string? kept)
    {
        // an attribute cannot hold one that is unpaired
        sent = sent.Replace("SURROGATE", "\ud83d");
        kept ??= sent;
        var ann = house.Add("Ann");
        ann.ClanId = ann.Ask("clan/create", ("clan[title]", sent), ("clan[description]", sent), ("clan[is_public]", 1))
            .Text("id");
        house.Pass(minutes: 2);
        ann.Say(sent);
        // a figure replies and quotes it
        house.Pass(minutes: 1);
        ann.Ask("clan-user/send-sticker", ("sticker_id", sent));
        ann.Ask("clan-user/send-badge", ("badge_id", sent), ("level", 1));
        ann.Ask("chat/send-clan", ("message", sent));
        var (chat, global) = (ann.Chat(), ann.Ask("chat/read-region").All("messages")[0]);

        Assert.All(
            [
                ann.Clan().Text("title"),
                ann.Clan().Text("description"),
                ann.Ask("clan/search", ("search", sent)).All("clans").Single().Text("title"),
                chat[0]["info"].Text("badge_id"),
                chat[1]["info"].Text("sticker_id"),
                chat[2]["info"].Text("mentioned_message"),
                chat[3]["info"].Text("message"),
                global["message"].Text("text"),
                global.Text("clan_title"),
            ],
            text => Assert.Equal(kept, text)
        );
        Assert.Equal(
            1,
            ann.Try("clan/update", ("clan[id]", ann.ClanId), ("clan[title]", "Fine"), ("clan[icon]", sent))
        );
    }

    [Fact]
    public void A_chat_is_read_in_pages_filtered_pinned_and_only_by_its_own_clan()
    {
        var (ann, bob) = (house.Add("Ann", "1"), house.Add("Bob"));
        var longest = new string('я', 10_000);
        var past = ann.Chat();
        ann.Say(longest);
        ann.Say("Second");
        ann.Ask("clan-user/request-resource", Card(1));
        var own = ann.Chat(311)[1];

        Assert.Equal(1, ann.Try("clan-user/send-message", ("message", longest + "!")));
        Assert.Equal(longest, own["info"].Text("message"));
        Assert.Equal(past.Count + 3, ann.Chat().DistinctBy(item => item.Long("id")).Count());
        Assert.Equal(60 + 1, past.Count(item => item.Int("type") is 311 or 319));
        Assert.Equal([0, 1], ((int[])[0, 1]).Select(Requests));
        Assert.True(Requests(2) > 1);
        Assert.Equal(0, Unread());
        ann.Ask("clan-user/ping", ("receiver_id", past[0].Text("player_id")));
        ann.Ask("clan/get-timeline", ("page", 2));
        Assert.Equal(1, Unread());

        bob.Found("Eavesdroppers");
        bob.Ask(
            "clan-user/send-message",
            ("message", "Pardon?"),
            ("mentioned_player", ann.Id),
            ("mentioned_message_id", own.Text("id"))
        );
        var answer = bob.Chat().Single();
        Assert.Equal(
            (0, ""),
            (answer["info"].Int("mentioned_message_id", -1), answer["info"].Text("mentioned_message"))
        );
        Assert.Equal(1, bob.Try("clan/stick-timeline", ("timeline_id", own.Text("id"))));
        bob.Ask("clan/stick-timeline", ("timeline_id", answer.Text("id")));
        Assert.Equal("Pardon?", bob.Ask("clan/get-timeline")["sticked"]?["info"].Text("message"));
        bob.Ask("clan/unstick-timeline");
        Assert.Null(bob.Ask("clan/get-timeline")["sticked"]);

        int Unread() => ann.Ask("clan-user/main-info").Int("unread");
        int Requests(int state) =>
            ann.Ask("clan/get-timeline", ("filter[0][type]", 305), ("filter[0][state]", state))
                .All("timeline")
                .Count(item => item.Int("type") == 305);
    }

    [Fact]
    public void A_figure_takes_its_time_to_reply_and_does_so_once()
    {
        var ann = house.Add("Ann", "1");
        ann.Say("Who goes well with Brann?");
        Assert.Empty(Replies());
        for (var looks = 0; looks < 6; looks++)
        {
            house.Pass(minutes: .25);
            ann.Ask("clan-user/main-info");
        }
        Assert.Equal(["Who goes well with Brann?"], Replies());

        IEnumerable<string> Replies() =>
            ann.Chat(311).Select(item => item["info"].Text("mentioned_message")).Where(quoted => quoted != "");
    }

    [Fact]
    public void Whoever_writes_or_asks_is_there()
    {
        var ann = house.Add("Ann", "1");
        house.Pass(hours: 6);
        var chat = ann.Chat();
        var seen = ann.Clan()
            .All("clan_members")
            .ToDictionary(member => member.Text("player_id"), member => member.Long("last_online_date"));

        var deeds = chat.Where(item => item.Int("type") is 305 or 311 && seen.ContainsKey(item.Text("player_id")));
        Assert.NotEmpty(deeds);
        Assert.All(deeds, deed => Assert.InRange(seen[deed.Text("player_id")], deed.Long("date"), house.Now));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_same_clock_gives_the_same_world_however_often_it_is_looked_at(bool isOwnClan)
    {
        using var other = new ClanHouse();

        Assert.Equal(World(house, looks: 1), World(other, looks: 37));

        string[] World(ClanHouse where, int looks)
        {
            var ann = where.Add("Ann", isOwnClan ? null : "3");
            if (isOwnClan)
                ann.Found("Understudies");
            ann.Ask("clan-user/request-resource", Card(6));
            ann.Ask("clan-user/main-info");
            for (var i = 0; i < looks; i++)
            {
                where.Pass(minutes: 37 * 111 / looks);
                ann.Ask("clan-user/main-info");
            }
            // the one counter serves the chats in the order in which they are looked at
            var items = ann.Chat().Concat(ann.Pages("chat/read-all", "messages")).ToList();
            items.ForEach(item => item["id"] = 0);
            items.ForEach(item => item["info"]?.AsObject().Remove("request_id"));
            return [.. items.Append(ann.Clan()).Append(ann.Ask("battle/get-info")).Select(item => item.ToJsonString())];
        }
    }

    [Fact]
    public void A_clock_that_is_put_back_silences_nobody()
    {
        var (ann, founder, applicant) = (house.Add("Ann", "1"), house.Add("Admin"), house.Add("Late"));
        house.Pass(hours: 9000);
        founder.Found("Understudies");
        founder.Chat();
        applicant.Join("8");
        ann.Ask("clan-user/request-resource", Card(1));
        var past = Newest();
        house.Pass(hours: -9000);
        Newest();
        founder.Chat();
        applicant.Ask("clan-user/view");
        house.Pass(hours: 1);

        Assert.All(past.Zip(Newest()), chat => Assert.True(chat.Second > chat.First));
        ann.Ask("clan-user/request-resource", Card(1));
        Assert.NotEmpty(applicant.Chat());
        Assert.NotEqual(1, founder.Clan().Int("amount_users"));

        long[] Newest() => [Id(ann.Chat()), Id(ann.Ask("chat/read-all").All("messages"))];
        static long Id(List<JsonNode> items) => items[0].Long("id");
    }

    [Fact]
    public void Gifts_are_limited_and_wait_for_who_asked()
    {
        var ann = house.Add("Ann");
        ann.Ask(
            "clan/create",
            ("clan[title]", "No Figures"),
            ("clan[is_public]", 1),
            ("clan[join_requirement]", 99_000)
        );
        ann.ClanId = "13";
        var (bob, cat, dan) = (house.Add("Bob", "13", 99_000), house.Add("Cat", "13", 99_000), house.Add("Dan", "1"));
        Assert.Equal(
            [1, 1, 0, 1],
            ((int[])[0, 7, 6, 6]).Select(value => ann.Try("clan-user/request-resource", Card(value)))
        );
        var id = ann.Chat(305).Single().Text("id");

        Assert.Equal([3, 9, 0, 0, 0, 13], ((OtherPlayer[])[ann, dan, bob, bob, bob, bob]).Select(Give));
        Assert.Equal(1, cat.Try("clan-user/give-resource", [.. Card(1), ("request_id", id), ("resource_id", 2)]));
        Assert.Equal(
            """{"resource_collected":6,"part":1}""",
            cat.Ask("clan-user/give-resource", [.. Card(5), ("request_id", id)]).ToJsonString()
        );
        Assert.Equal(12, Give(cat));
        Assert.Equal(6, bob.Chat(305).Single()["info"].Int("cur_value"));
        ann.Ask("clan-user/leave-clan");
        var gifts = Gifts(ann);
        Assert.Equal([1, 1, 1, 3], gifts.Select(gift => gift.Int("value")));
        bob.Ask("clan-user/grab-resources", ("donations[0]", gifts[0].Text("donation_id")));
        ann.Ask("clan-user/grab-resources", ("donations[0]", gifts[3].Text("donation_id")));
        Assert.Equal([1, 1, 1], Gifts(ann).Select(gift => gift.Int("value")));

        dan.Ask("clan-user/request-resource", Card(6));
        house.Pass(minutes: 5);
        Assert.Equal(2, Gifts(dan).Count);
        house.Pass(hours: 10 * 24);
        Assert.Equal(6, Gifts(dan).Count);
        id = dan.Chat(305)
            .First(item => item.Long("date") < house.Now - 8 * 3600 && item["info"].Int("resource_id") == 1)
            .Text("id");
        Assert.Equal(12, Give(dan));

        int Give(OtherPlayer giver) => giver.Try("clan-user/give-resource", [.. Card(1), ("request_id", id)]);
        static List<JsonNode> Gifts(OtherPlayer asker) =>
            [
                .. asker
                    .Ask("clan-user/check-resource")["requests"]
                    .Needed()
                    .AsObject()
                    .SelectMany(r => r.Value.All("donations")),
            ];
    }

    [Fact]
    public void Wins_give_points_for_perks_and_a_reset_gives_them_back()
    {
        var ann = house.Add("Ann");
        ann.Found("Understudies");
        ann.Report(1000);
        ann.Report(1160);

        Assert.Equal((3, 10), (Points(), ann.Ask("clan/get-perks").Int("spheres_count")));
        Assert.Equal([3, 0, 0, 3], ((int[])[3, 2, 2, 0]).Select(perk => ann.Try("clan/spend-perk", ("perk_id", perk))));
        Assert.Equal("""[{"perk_id":2,"level":2}]""", ann.Ask("clan-user/main-info")["perks"]?.ToJsonString());
        Assert.Equal([321, 321, 320], ann.Chat().Select(item => item.Int("type")));
        ann.Ask("clan/reset-perks");
        Assert.Equal(3, Points());

        var bob = house.Add("Bob", "1");
        house.Pass(hours: 72);
        Assert.Equal([0, 1, 2], bob.Chat(321).TakeLast(3).Reverse().Select(item => item["info"].Int("perk_id")));

        int Points() => ann.Ask("clan/get-perks").Int("available_perks");
    }

    [Fact]
    public void The_chat_hears_of_a_badge_once_for_each_higher_level()
    {
        var ann = house.Add("Ann", "1");
        (string Id, int Level)[] sent = [("old", 2), ("old", 2), ("old", 1), ("old", 3), ("old", 0), (new('x', 65), 1)];

        Assert.Equal(
            [0, 0, 0, 0, 99, 99],
            sent.Select(b => ann.Try("clan-user/send-badge", ("badge_id", b.Id), ("level", b.Level)))
        );
        Assert.Equal([3, 2], ann.Chat(322).Select(item => item["info"].Int("level")));
    }

    [Theory]
    [InlineData(4, 4, false)]
    [InlineData(5, 3, false)]
    [InlineData(13, 2, true)]
    [InlineData(22, 2, true)]
    [InlineData(23, 1, true)]
    public void His_own_wins_decide_the_place_of_his_clan(int wins, int place, bool hasPrize)
    {
        house.Pass(hours: 5);
        var ann = house.Add("Ann", "1");
        ann.Report(70);
        ann.Report(70 + wins);
        (string, object) battle = ("battle_id", BattleId());
        Assert.Equal(ClanHouse.Round * 10_000 + 1, battle.Item2);
        Assert.True(ann.Ask("clan-user/main-info").Bool("have_battle"));
        Assert.False(Grab());
        house.Pass(hours: 43);
        ann.Report(500);

        var clans = ann.Ask("clan-user/battle-info", battle)["battle"].All("clans");
        var order = clans.OrderByDescending(clan => clan.Int("score")).ThenBy(clan => clan.Long("time_upd")).ToList();
        Assert.Equal((5, place), (clans.Count, 1 + order.FindIndex(clan => clan.Int("id") == 1)));
        Assert.Equal(
            order[place - 1].Int("score"),
            ann.Ask("clan-user/battle-top-users", battle).All("users").Sum(u => u.Int("battle_score"))
        );
        Assert.Equal((hasPrize, hasPrize), (Grab(), Grab()));
        Assert.Equal(3, ann.Chat(315).Single()["info"].All("player_top").Count);
        Assert.Equal(
            place == 1,
            ann.Ask("clan/view").All("badges").Any(badge => badge.Text("badge_id") == "clan_encore")
        );
        Assert.False(ann.Ask("clan-user/main-info").Bool("have_battle"));
        Assert.Equal(battle.Item2, BattleId());
        house.Pass(hours: 48);
        Assert.Equal((ClanHouse.Round + 1) * 10_000 + 1, BattleId());
        ann.Ask("clan-user/leave-clan");
        ann.Join("3");
        Assert.Equal(-1, BattleId());
        Assert.Equal(
            """{"id":-1,"start_date":0,"end_date":0,"clans":[]}""",
            ann.Ask("clan-user/battle-info", ("battle_id", -1))["battle"]?.ToJsonString()
        );

        long BattleId() => ann.Ask("clan-user/view")["clan_user"].Long("battle_id");
        bool Grab() => ann.Ask("clan-user/grab-battle-reward", battle).Bool("success");
    }

    [Fact]
    public void Members_who_come_to_a_running_battle_lift_no_rival()
    {
        var admin = house.Add("Admin");
        admin.Found("Understudies", isPublic: false);
        house.Pass(hours: 24);
        var before = Scores();
        foreach (var (id, _) in admin.Ask("clan/incoming-players")["incoming"].Needed().AsObject())
            admin.Ask("clan-user/promote-user", ("player_id", id));
        Assert.Equal(11, admin.Clan().Int("amount_users"));
        Assert.Equal(before, Scores());

        List<int> Scores()
        {
            var battle = admin.Ask("clan-user/view")["clan_user"].Long("battle_id");
            return
            [
                .. admin
                    .Ask("clan-user/battle-info", ("battle_id", battle))["battle"]
                    .All("clans")
                    .Select(c => c.Int("score")),
            ];
        }
    }

    [Fact]
    public void Fights_on_the_map_cost_energy_and_three_stars_earn_the_chest()
    {
        var (ann, idle) = (house.Add("Ann", "12"), house.Add("Idle", "12"));
        Assert.Equal(3, ann.Try("battle/buy-energy"));
        Assert.Equal([0, 0, 0, 0, 0, 3], Enumerable.Range(0, 6).Select(i => Fight(won: i < 2)));
        Assert.Equal(3, ann.Try("battle/finish", ("point_id", 0), ("result", 1)));
        var info = Info(ann);
        Assert.Equal(6, info["players_points_total"].Int(ann.Id));
        Assert.Equal(
            (200, "[8]"),
            (info["boss_damage"].Int("12"), info["results"]?["player_clan_points"]?.ToJsonString())
        );
        Assert.Equal((6 + 15, 1), (info["results"]?["clans_total"].Int("12"), info["results"]?["places"].Int("12")));
        house.Pass(minutes: 90);
        var energy = Info(ann)["energy"];
        Assert.Equal(
            (1, 1800, 12_600),
            (energy.Int("energy"), energy.Long("regen") - house.Now, energy.Long("full_regen_time") - house.Now)
        );
        Assert.Equal(
            """{"energy":5,"max_energy":5,"regen":-1,"buys_left":2,"full_regen_time":-1}""",
            ann.Ask("battle/buy-energy")["energy"]?.ToJsonString()
        );
        Assert.False(Grab(ann));
        house.Pass(hours: 71);

        Assert.Equal(3, Fight(won: true));
        Assert.Equal([0, 2], ((OtherPlayer[])[ann, idle]).Select(p => Info(p).Int("reward_available")));
        Assert.Equal((true, true, false, 1), (Grab(ann), Grab(ann), Grab(idle), Info(ann).Int("reward_available")));
        Assert.Equal([48 + 2, 48 + 3, 48 + 8], CountFights());

        // a chest waits for who comes late, and the standings are as they were at the end
        house.Pass(hours: 24);
        Assert.Equal(0, Fight(won: true));
        house.Pass(hours: 9 * 24);
        Assert.Equal([48 + 1, 48 + 3, 48 + 8], CountFights());
        Assert.Equal((true, 2), (Grab(ann), Info(ann).Int("reward_available")));

        // each of its 8 figures wins 6
        IEnumerable<int?>? CountFights()
        {
            var stars = house.Rules.Versus.Needed().Points.Select(point => point.Stars).ToList();
            return Info(ann)["points"]
                ?["clans_points"].Needed()
                .AsObject()
                .Select(clan => clan.Value.Needed().AsArray().Zip(stars, (sum, one) => sum.AsInt() / one).Sum());
        }

        int Fight(bool won) =>
            ann.Try("battle/start", ("can_decrease_energy", 1)) is > 0 and var code
                ? code
                : ann.Try("battle/finish", ("point_id", 8), ("result", won ? 1 : 0), ("score", 100));
        static JsonNode Info(OtherPlayer player) => player.Ask("battle/get-info")["info"].Needed();
        static bool Grab(OtherPlayer player) => player.Ask("battle/grab-reward").Bool("successful");
    }

    [Fact]
    public void Five_figures_follow_a_link_and_a_repeated_claim_is_answered_alike()
    {
        var (ann, bob) = (house.Add("Ann"), house.Add("Bob"));
        house.Pass(hours: 1);
        Assert.Empty(Friends());
        ann.Ask("player/get-link");
        house.Pass(minutes: 9);
        Assert.Empty(Friends());
        house.Pass(minutes: 1);
        ann.Ask("player/get-link");
        (string, object) first = ("ids[0]", Friends().Single().Text("installation_id"));

        Assert.Equal(0, bob.Ask("player/take-reward-for-list", first).Int("reward_count"));
        ann.RandomKey = "c0ffee";
        var taken = ann.Ask("player/take-reward-for-list", first);
        var signed = Encoding.UTF8.GetBytes($"c0ffeeencore{ann.Id}1{ClanHouse.Secret("referral")}");
        Assert.Equal(Convert.ToHexStringLower(MD5.HashData(signed)), taken.Text("out_key"));
        ann.RandomKey = null;
        Assert.Equal(taken.Int("reward_count"), ann.Ask("player/take-reward-for-list", first).Int("reward_count"));
        house.Pass(hours: 30 * 24);
        Assert.Equal([true, false, false, false, false], Friends().Select(friend => friend.Bool("status")));

        List<JsonNode> Friends() => ann.Ask("player/get-reward-list").All("rewarded_list");
    }

    static (string, object)[] Card(int value) => [("resource_type", 0), ("resource_id", 1), ("value", value)];
}
